import { glyphs } from '../../../art/glyphs.mjs'
import { drawTile } from '../profile/minePicture'

const FONT = 'PingFang SC, HarmonyOS Sans SC, Noto Sans SC, Noto Sans CJK SC, sans-serif'

const tag = (text: string, from: string, to: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 58 18" width="174" height="54">
<defs><linearGradient id="g"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient></defs>
<path d="M0 9a9 9 0 0 1 9-9h40a9 9 0 0 1 0 18H0z" fill="url(#g)"/>
<text x="29" y="13" fill="#fff" font-family="${FONT}" font-size="11" font-weight="700" text-anchor="middle">${text}</text></svg>`

const pictures: Readonly<Record<string, () => string>> = {
  'tag-first': () => tag('新人推荐', '#8A6BFF', '#5B8CFF'),
  'tag-hot': () => tag('最热卖', '#FF7A45', '#FF4D6A'),
  'tag-best': () => tag('最划算', '#E5383B', '#F518A0'),
  'banner-party': () =>
    drawTile({
      size: [362, 60],
      title: '小岛灯会，天天领金币',
      subTitle: '点亮一盏灯，得10金币',
      glyph: 'lightbulb',
      colors: ['#8D4A9E', '#FF8A6B'],
    }),
  'banner-invite': () =>
    drawTile({
      size: [362, 60],
      title: '邀请好友，各得50金币',
      subTitle: '好友加入，金币马上到账',
      glyph: 'users-round',
      colors: ['#FF8A5C', '#F4558F'],
    }),
  fraud: () => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 300 160" width="900" height="480">
<rect width="300" height="160" fill="#FFF3E6"/><circle cx="150" cy="80" r="58" fill="#FFE0C2"/>
<g transform="translate(102 32) scale(4)" fill="#fff" stroke="#E8590C" stroke-width="1.6" stroke-linecap="round" stroke-linejoin="round">${glyphs['shield-alert'] ?? glyphs.shield}</g></svg>`,
}

export const drawWalletPicture = (name: string): string | null =>
  Object.hasOwn(pictures, name) ? (pictures[name]?.() ?? null) : null
