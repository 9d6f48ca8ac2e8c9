import { LoadingSpinner, type SpinnerKind, spinnerSizes } from './LoadingSpinner'

interface Props {
  kind?: SpinnerKind
  text?: string
  color?: string
}

/** A spinner with a label below it, in the middle of its parent. */
export function LoadingIndicatorView({ kind = 'page', text = '加载中..', color }: Props) {
  const { gap, label } = spinnerSizes[kind]
  return (
    <div
      role="status"
      style={{
        display: 'flex',
        flexDirection: 'column',
        gap: gap || 8,
        alignItems: 'center',
        justifyContent: 'center',
        height: '100%',
        fontSize: `var(--text-${label})`,
        color: 'var(--color-text-light)',
      }}
    >
      <LoadingSpinner kind={kind} color={color} />
      {text}
    </div>
  )
}
