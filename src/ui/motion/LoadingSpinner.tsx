import css from './LoadingSpinner.module.css'

export type SpinnerKind = 'page' | 'dialog' | 'inline' | 'button' | 'footer' | 'micro'

/** The sizes of the ring, and of the label that may stand with it. */
export const spinnerSizes: Readonly<
  Record<SpinnerKind, { diameter: number; stroke: number; gap: number; label: number }>
> = {
  page: { diameter: 28, stroke: 3, gap: 15, label: 16 },
  dialog: { diameter: 24, stroke: 2.5, gap: 12, label: 14 },
  inline: { diameter: 24, stroke: 2.4, gap: 10, label: 14 },
  button: { diameter: 18, stroke: 2, gap: 0, label: 14 },
  footer: { diameter: 20, stroke: 2, gap: 8, label: 13 },
  micro: { diameter: 16, stroke: 2, gap: 0, label: 12 },
}

interface Props {
  kind?: SpinnerKind
  size?: number
  stroke?: number
  /** The colour at the end of the ring's sweep; the edition's colour when it is missing. */
  color?: string
}

export function LoadingSpinner({ kind = 'inline', size, stroke, color = 'var(--color-primary)' }: Props) {
  const { diameter, stroke: usual } = spinnerSizes[kind]
  return (
    <span
      className={css.ring}
      aria-hidden="true"
      style={{
        width: size ?? diameter,
        height: size ?? diameter,
        background: `conic-gradient(transparent, color-mix(in srgb, ${color} 30%, transparent), ${color})`,
        ['--stroke' as string]: `${stroke ?? usual}px`,
      }}
    />
  )
}
