import { glyphs } from '../../../art/glyphs.mjs'

export interface Tile {
  readonly size: readonly [width: number, height: number]
  readonly title: string
  readonly subTitle: string
  readonly touchType: string
  /** The web page that a tap opens. */
  readonly page?: string
  readonly glyph: string
  readonly colors: readonly [string, string]
}

/** What the service offers on the user's own page and in adverts. The pictures carry the titles. */
export const mineTiles = {
  tasks: {
    size: [108, 110],
    title: '每日任务',
    subTitle: '做任务领金币',
    touchType: 'TaskCenter',
    glyph: 'coins',
    colors: ['#FFB45C', '#FF7A45'],
  },
  films: {
    size: [108, 110],
    title: '视频交友',
    subTitle: '先看见，再认识',
    touchType: 'VideoDating',
    glyph: 'video',
    colors: ['#FF8FB1', '#F4558F'],
  },
  companions: {
    size: [108, 110],
    title: 'AI伙伴',
    subTitle: '有人陪你聊',
    touchType: 'AIRobotList',
    glyph: 'sparkles',
    colors: ['#A08CFF', '#6C7BFF'],
  },
  certificate: {
    size: [164, 60],
    title: '真人认证',
    subTitle: '回复率提升3倍',
    touchType: 'RealHead',
    glyph: 'focus',
    colors: ['#4FD1B0', '#25AE98'],
  },
  stories: {
    size: [164, 60],
    title: '睡前故事',
    subTitle: '今晚讲到第七夜',
    touchType: 'AudioPage',
    glyph: 'headphones',
    colors: ['#6FB1FF', '#4A86F7'],
  },
  party: {
    size: [362, 90],
    title: '小岛灯会开始了',
    subTitle: '每天点亮一盏灯，集齐7盏领金币',
    touchType: 'H5',
    page: 'party.html?nav=n',
    glyph: 'lightbulb',
    colors: ['#8D4A9E', '#FF8A6B'],
  },
  friends: {
    size: [362, 90],
    title: '邀请好友，一起来玩',
    subTitle: '好友加入，你们各得50金币',
    touchType: 'H5',
    page: 'invite.html',
    glyph: 'users-round',
    colors: ['#FF8A5C', '#F4558F'],
  },
  invite: {
    size: [362, 90],
    title: '周末的海边，还缺一个你',
    subTitle: '发一条动态，说说想和谁一起去',
    touchType: 'Post',
    glyph: 'sun',
    colors: ['#5CC6F2', '#4C8DF5'],
  },
  fate: {
    size: [362, 90],
    title: '测一测，谁和你最合拍',
    subTitle: '说说你心里的TA，看看缘分会带来谁',
    touchType: 'Marriage',
    glyph: 'heart',
    colors: ['#FF9EBB', '#FF5F8A'],
  },
  film: {
    size: [355, 120],
    title: '拍一段自己的视频',
    subTitle: '有视频的人，收到的招呼多一倍',
    touchType: 'ApplyVideoAuth',
    glyph: 'camera',
    colors: ['#FF9A6B', '#F4558F'],
  },
} as const satisfies Record<string, Tile>
export type MineTile = keyof typeof mineTiles

const coin = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" width="72" height="72"><circle cx="12" cy="12" r="11" fill="#FFB020"/><circle cx="12" cy="12" r="8.500" fill="#FFD36B"/><path d="M9 8l3 4 3-4M12 12v5M9.500 13.500h5" fill="none" stroke="#B36A00" stroke-width="1.600" stroke-linecap="round"/></svg>`

/** The address of a tile's picture. The size stands in it: the app reads it there too. */
export const mineTileAddress = (name: MineTile, [width, height]: Tile['size'] = mineTiles[name].size) =>
  `cdn/mine/${name}.svg?w=${width}&h=${height}`

export function drawMineTile(file: string, query: URLSearchParams): string | null {
  const name = file.replace(/\.svg$/, '')
  if (name === 'coin') return coin
  if (!Object.hasOwn(mineTiles, name)) return null
  const tile = mineTiles[name as MineTile]
  const [width, height] = [Number(query.get('w')), Number(query.get('h'))]
  return drawTile(width > 0 && height > 0 ? { ...tile, size: [width, height] } : tile)
}

export function drawTile({ size, title, subTitle, glyph, colors }: Omit<Tile, 'touchType' | 'page'>): string {
  const [width, height] = size
  // Upright pictures have their words at the foot: the app may put a mark over their upper left corner.
  const isHigh = height >= width
  // A narrow phone shows only the middle of a banner.
  const isBanner = width > 300
  const [left, top, large, small] = isHigh
    ? [12, 80, 16, 10]
    : height > 80
      ? [isBanner ? 50 : 18, height / 2 - 4, 19, 12]
      : [isBanner ? 50 : 12, 27, 15, 10]
  const scale = isHigh ? 1.4 : Math.min(height / 50, width / 75)
  const signTop = isHigh ? 16 : height - 24 * scale - 8
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width * 3}" height="${height * 3}">
<defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="${colors[0]}"/><stop offset="1" stop-color="${colors[1]}"/></linearGradient></defs>
<rect width="${width}" height="${height}" fill="url(#g)"/>
<circle cx="${width - 18}" cy="${isHigh ? 24 : height - 10}" r="${height * 0.62}" fill="#fff" opacity=".12"/>
<circle cx="${width - 10}" cy="${isHigh ? 20 : height - 4}" r="${height * 0.4}" fill="#fff" opacity=".14"/>
<g transform="translate(${width - 24 * scale - 10} ${signTop}) scale(${scale})" fill="#fff" fill-opacity=".25" stroke="#fff" stroke-width="1.7" stroke-linecap="round" stroke-linejoin="round">${glyphs[glyph]}</g>
<g fill="#fff" font-family="PingFang SC, HarmonyOS Sans SC, Noto Sans SC, Noto Sans CJK SC, sans-serif">
<text x="${left}" y="${top}" font-size="${large}" font-weight="700">${title}</text>
<text x="${left}" y="${top + large + 2}" font-size="${small}" opacity=".92">${subTitle}</text></g>
</svg>`
}
