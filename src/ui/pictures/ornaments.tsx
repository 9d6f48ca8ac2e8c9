import { Asset } from './Asset'

/** The coloured light at the top of a page. */
export function PageTopBackground() {
  return (
    <Asset
      name="assets/images/common/bg_main_top.webp"
      width="100%"
      height={130}
      fit="fill"
      style={{ position: 'absolute', inset: '0 0 auto', pointerEvents: 'none' }}
    />
  )
}

/** Stands before the title of a section. */
export function TitleAccentBar() {
  return (
    <span
      aria-hidden="true"
      style={{
        display: 'inline-block',
        width: 5,
        height: 19,
        borderRadius: 4,
        background: 'var(--color-gold)',
      }}
    />
  )
}
