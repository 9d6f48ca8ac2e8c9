import { currentEdition } from '~/core/editions'
import { Asset } from './Asset'

/** The coloured light at the top of a page, in the edition's colours. The class gives its place and size. */
export const PageTopBackground = ({ className }: { className?: string }) => (
  <Asset name={currentEdition().brand.assets.pageTop} className={className} />
)
