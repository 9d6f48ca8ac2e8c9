import { perEdition } from '~/core/editions'
import { openDynamicSquare } from '~/feed/public'
import { handleTouchAction } from '~/navigation/handleTouchAction'

/** What the editions do differently in the parts that their mine pages share. */
interface MineLook {
  /** Gives the file of a picture that belongs to the page. */
  readonly picture: (file: string) => string
  /** Gives the file of a background or title for the membership card. */
  readonly vipPicture: (name: string) => string
  readonly faceCheckGround: string
  readonly arrow: { readonly file: string; readonly width: number; readonly height: number }
  /** The title of the web page with the user's earnings. */
  readonly incomeTitle: string
  /** How the latest visitor is shown: blurred and only while new, or always and clearly. */
  readonly visitor: 'blurred' | 'always'
  /** Tells the service from which page the user came to the membership. */
  readonly membershipTrigger: string
  /** Opens what a tile or picture of the service leads to. */
  readonly openEntry: (touchType: string, touchValue: string) => void
}

const common: MineLook = {
  picture: (file) => `assets/images/mine/${file}`,
  vipPicture: (name) => `assets/images/mine/${name}.png`,
  faceCheckGround: 'bg_real_img.png',
  arrow: { file: 'icon_arrow_home_page.png', width: 13, height: 13 },
  incomeTitle: '提现',
  visitor: 'blurred',
  membershipTrigger: '',
  openEntry: handleTouchAction,
}

const noloPicture = (file: string) => `packages/brand_nolo/assets/images/nolo_mine/${file}`
const nolo: MineLook = {
  picture: noloPicture,
  vipPicture: (name) => noloPicture(`${name}.webp`),
  faceCheckGround: 'bg_real_man_mine.webp',
  arrow: { file: 'icon_arrow_right_black_01.png', width: 7, height: 12 },
  incomeTitle: '收益',
  visitor: 'always',
  membershipTrigger: 'Center',
  // The posts open over this page instead of taking its place.
  openEntry: (type, value) => (type === 'Post' ? void openDynamicSquare() : handleTouchAction(type, value)),
}

export const mineLook = perEdition({ common, nolo })
