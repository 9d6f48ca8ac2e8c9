import type { CSSProperties } from 'react'
import { perEdition } from '~/core/editions'

interface Picture {
  readonly name: string
  readonly width: number
}

/** How an edition draws a post. */
interface PostLook {
  readonly avatar: number
  /** Whether text and pictures reach nearer to the right edge than the rest of the row. */
  readonly wide: boolean
  /** The badges beside a name; they are 15 px high. */
  readonly vip: Picture
  readonly realPerson: Picture
  /** The badge on pictures that show their author. */
  readonly realPicture: string
  readonly topicIcon: string
  readonly chat: { readonly animation: string; readonly color: string; readonly ground: string }
  /** The animation of the heart with its sparks, in a square with the side `size`. */
  readonly like: { readonly animation: string; readonly size: number; readonly row: CSSProperties }
  /** Whether the chat button of the post at this position is animated. */
  readonly chatPlays: (position: number) => boolean
}

const common: PostLook = {
  avatar: 44,
  wide: false,
  vip: { name: 'assets/images/common/ic_vip.png', width: 32 },
  realPerson: { name: 'assets/images/common/icon_home_real_man.png', width: 38 },
  realPicture: 'assets/images/common/icon_dynamic_real_man.png',
  topicIcon: 'assets/images/common/icon_topic_tag_dynamic.png',
  chat: { animation: 'assets/json/ani_eld_hello_click_03.json', color: '#6a5ae0', ground: '#EBEBFF' },
  like: {
    animation: 'assets/json/ani_dynamic_zan.json',
    size: 72,
    row: { height: 34, fontSize: 'var(--text-14)' },
  },
  chatPlays: () => false,
}

const brand = (name: string) => `packages/brand_nolo/assets/${name}`
const nolo: PostLook = {
  avatar: 50,
  wide: true,
  vip: { name: brand('images/common/icon_vip.png'), width: 32 },
  realPerson: { name: brand('images/nolo_home/icon_home_real_man.png'), width: 38 },
  realPicture: brand('images/nolo_dynamic/icon_dynamic_real_man.png'),
  topicIcon: brand('images/nolo_dynamic/icon_topic_tag_dynamic.png'),
  chat: { animation: brand('json/ani_eld_hello_click_02.json'), color: '#D92020', ground: '#FFEFED' },
  like: {
    animation: brand('json/ani_dynamic_zan.json'),
    size: 80,
    row: { height: 30, fontSize: 'var(--text-12)' },
  },
  chatPlays: (position) => position % 3 === 0,
}

export const postLook = perEdition({ common, nolo })
