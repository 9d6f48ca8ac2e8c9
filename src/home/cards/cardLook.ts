import { perEdition } from '~/core/editions'

/** A picture 15 px high, which stands beside a name. */
interface Badge {
  readonly name: string
  readonly width: number
}

interface Look {
  readonly animation: string
  readonly color: string
  readonly ground: string
}

/** How an edition draws the row of a person. */
interface CardLook {
  readonly photoHeight: number
  /** The dot before "在线". */
  readonly dot: { readonly width: number; readonly height: number; readonly background: string }
  /** The radius of the corners of the small pictures, in px. */
  readonly stripRadius: number
  /** The sign between age, marriage and profession. */
  readonly separator: string
  readonly vip: Badge
  readonly realPerson: Badge
  readonly ai: Badge
  /** The greeting button before the greeting. `chatMale` and `chatFemale` show it afterwards, by the person's sex. */
  readonly greet: Look
  readonly chatMale: Look
  readonly chatFemale: Look
}

const common: CardLook = {
  photoHeight: 80,
  dot: { width: 4, height: 4, background: '#fff' },
  stripRadius: 8,
  separator: ' · ',
  vip: { name: 'assets/images/common/ic_vip.png', width: 38 },
  realPerson: { name: 'assets/images/common/icon_home_real_man.png', width: 38 },
  ai: { name: 'assets/images/common/ic_home_item_ai.png', width: 25 },
  greet: { animation: 'assets/json/ani_eld_hello.json', color: 'var(--color-primary)', ground: '#FFEBF5' },
  chatMale: { animation: 'assets/json/ani_eld_hello_click_02.json', color: '#FF4DA6', ground: '#FFE6FB' },
  chatFemale: { animation: 'assets/json/ani_eld_hello_click_03.json', color: '#7F7FFE', ground: '#EBEBFF' },
}

const brand = (name: string) => `packages/brand_nolo/assets/${name}`
const nolo: CardLook = {
  photoHeight: 90,
  dot: { width: 8, height: 8, background: '#3DD68C' },
  stripRadius: 6,
  separator: ' / ',
  vip: { name: brand('images/common/icon_vip.png'), width: 32 },
  realPerson: { name: brand('images/nolo_home/icon_home_real_man.png'), width: 38 },
  ai: { name: brand('images/common/icon_ai.png'), width: 25 },
  greet: { animation: brand('json/ani_eld_hello.json'), color: '#FF3333', ground: '#FFEFED' },
  chatMale: { animation: brand('json/ani_eld_hello_click_02.json'), color: '#FF3333', ground: '#FFEFED' },
  chatFemale: { animation: brand('json/ani_eld_hello_click_03.json'), color: '#A64DFF', ground: '#F5EBFF' },
}

export const cardLook = perEdition({ common, nolo })
