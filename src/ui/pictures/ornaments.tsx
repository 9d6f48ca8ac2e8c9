import { currentEdition } from '~/core/editions'
import { Asset } from './Asset'

/** The coloured light at the top of a page, in the edition's colours. The class gives its place and size. */
export const PageTopBackground = ({ className }: { className?: string }) => (
  <Asset name={currentEdition().brand.assets.pageTop} className={className} />
)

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
