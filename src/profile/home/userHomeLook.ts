import { perEdition } from '~/core/editions'

/** What the editions do differently on a person's home page, apart from the order of its cards. */
interface UserHomeLook {
  /** Gives the file of a picture that belongs to the page. */
  readonly picture: (name: string) => string
  readonly animation: (name: string) => string
  /** The bar at the top. Its icons' names lack the colour; `filled` tells how white the bar is after some scrolling. */
  readonly bar: {
    readonly back: string
    readonly more: string
    readonly size: number
    readonly filled: (scrolled: number, pageWidth: number) => number
  }
  readonly badges: {
    readonly vip: string
    readonly ai: string
    readonly realPerson: { readonly width: number; readonly height: number }
    /** Whether people who broadcast get a badge. */
    readonly anchor: boolean
  }
  /** The text between the facts below the name. */
  readonly separator: string
  /** The card of the latest posts. From `tooMany` pictures on, its last tile says that there are more. */
  readonly posts: { readonly title: string; readonly size: number; readonly tooMany: number }
  /** When the chat button is animated: while it is the only button, or while the greeting button is beside it. */
  readonly chatMoves: 'alone' | 'besideGreeting'
  /** An animation that covers the page after a greeting. */
  readonly greetedEffect: string | null
  /** Whether the page says that this person has blocked the user. Otherwise a refused message tells them. */
  readonly tellsOfBlock: boolean
}

const common: UserHomeLook = {
  picture: (name) => `assets/images/user_home/${name}.png`,
  animation: (name) => `assets/json/${name}.json`,
  bar: {
    back: 'assets/images/common/icon_back',
    more: 'assets/images/user_home/icon_more',
    size: 24,
    filled: (scrolled) => scrolled / 220,
  },
  badges: {
    vip: 'assets/images/user_home/icon_vip.png',
    ai: 'assets/images/user_home/ic_home_item_ai.png',
    realPerson: { width: 40, height: 17 },
    anchor: false,
  },
  separator: ' · ',
  posts: { title: '动态', size: 90, tooMany: 9 },
  chatMoves: 'besideGreeting',
  greetedEffect: null,
  tellsOfBlock: true,
}

const brand = (name: string) => `packages/brand_nolo/assets/${name}`
const nolo: UserHomeLook = {
  picture: (name) => brand(`images/nolo_personal/${name}.png`),
  animation: (name) => brand(`json/${name}.json`),
  bar: {
    back: brand('images/common/icon_back'),
    more: brand('images/common/icon_more'),
    size: 28,
    // The bar turns white once the pictures are nearly gone.
    filled: (scrolled, pageWidth) => (scrolled - (pageWidth * 308) / 375 + 44) / 100,
  },
  badges: {
    vip: brand('images/common/icon_vip.png'),
    ai: brand('images/common/icon_ai.png'),
    realPerson: { width: 15, height: 15 },
    anchor: true,
  },
  separator: ' / ',
  posts: { title: '最新动态', size: 80, tooMany: 8 },
  chatMoves: 'alone',
  greetedEffect: brand('json/heart_home_page.json'),
  tellsOfBlock: false,
}

export const userHomeLook = perEdition({ common, nolo })
