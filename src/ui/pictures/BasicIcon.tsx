/**
 * The shapes of icons on a field of 24 by 24, drawn with a round pen 1.8 wide. "fill:" marks shapes that are filled
 * instead.
 */
export const basicShapes = {
  back: 'M15 4.5 7.5 12l7.5 7.5',
  forward: 'm9 4.5 7.5 7.5L9 19.5',
  close: 'M5.5 5.5l13 13m0-13-13 13',
  inbox:
    'M4 13.5 6.5 5h11l2.5 8.500V18a1.5 1.5 0 0 1-1.5 1.500h-13A1.5 1.5 0 0 1 4 18v-4.500Zm0 0h4.500c.4 1.8 1.7 2.7 3.5 2.700s3.1-.9 3.5-2.700H20',
  offline:
    'M3 9.500a14 14 0 0 1 5-3M21 9.500A13.5 13.5 0 0 0 11.5 6M6.2 13a9 9 0 0 1 4-2.400M17.8 13a9 9 0 0 0-2.3-1.600M9.3 16.300a4.2 4.2 0 0 1 5 -.2M12 19.500v.1M4.5 4l15 16',
} as const

export interface IconLook {
  size?: number
  color?: string
  className?: string
  /** The icon's name for screen readers; an ornament has none. */
  label?: string
}

interface Props extends IconLook {
  shape: string
}

export function Shape({ shape, size = 24, color = 'currentColor', className, label }: Props) {
  const filled = shape.startsWith('fill:')
  return (
    <svg
      viewBox="0 0 24 24"
      width={size}
      height={size}
      className={className}
      style={{ flex: 'none' }}
      role={label && 'img'}
      aria-label={label}
      aria-hidden={!label}
      fill={filled ? color : 'none'}
      stroke={filled ? 'none' : color}
      strokeWidth={1.8}
      strokeLinecap="round"
      strokeLinejoin="round"
    >
      <path d={filled ? shape.slice(5) : shape} />
    </svg>
  )
}

/** Draws an icon that the first pages need; `Icon` has all icons. */
export function BasicIcon({ name, ...look }: { name: keyof typeof basicShapes } & IconLook) {
  return <Shape shape={basicShapes[name]} {...look} />
}
