import { glyphs } from '../../../art/glyphs.mjs'
import { FONTS } from '../share/drawing'

/** The entries at the top of the home page. Their pictures carry title and subtitle. */
export const homeEntries = {
  companions: {
    title: 'AI伙伴',
    subTitle: '随时有人听你说',
    touchType: 'AIRobotList',
    glyph: 'sparkles',
    colors: ['#9B8CFF', '#6E7BFF'],
  },
  films: {
    title: '视频交友',
    subTitle: '先看见，再认识',
    touchType: 'VideoDating',
    glyph: 'camera',
    colors: ['#FFC56E', '#FF8748'],
  },
  tasks: {
    title: '每日任务',
    subTitle: '聊聊天，领金币',
    touchType: 'TaskCenter',
    glyph: 'coins',
    colors: ['#FF9A76', '#FF5B6E'],
  },
  fate: {
    title: '姻缘测算',
    subTitle: '看看你们合不合',
    touchType: 'Marriage',
    glyph: 'heart',
    colors: ['#FF9CC2', '#F4619C'],
  },
  stories: {
    title: '听故事',
    subTitle: '陪你慢慢入睡',
    touchType: 'AudioPage',
    glyph: 'headphones',
    colors: ['#5CCFB8', '#2FA7A0'],
  },
} as const
type HomeEntry = keyof typeof homeEntries

/** Draws an entry by the name of its file: "fate.svg" for the common edition, "fate-tall.svg" for `nolo`. */
export function drawEntry(file: string): string | null {
  const [, name = '', tall] = /^(\w+)(-tall)?\.svg$/.exec(file) ?? []
  if (!Object.hasOwn(homeEntries, name)) return null
  const entry = homeEntries[name as HomeEntry]
  return tall ? drawTall(entry) : drawWide(entry)
}

type Entry = (typeof homeEntries)[HomeEntry]
const ground = ([light, deep]: Entry['colors']) =>
  `<defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></linearGradient></defs>`

const drawWide = ({ title, subTitle, glyph, colors }: Entry) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 90 95" width="270" height="285">${ground(colors)}
<rect width="90" height="95" fill="url(#g)"/>
<circle cx="76" cy="82" r="34" fill="#fff" opacity=".14"/><circle cx="80" cy="86" r="22" fill="#fff" opacity=".16"/>
<g fill="#fff" font-family="${FONTS}">
<text x="10" y="25" font-size="15" font-weight="700">${title}</text>
<text x="10" y="40" font-size="9" opacity=".9">${subTitle}</text></g>
<g transform="translate(52 58) scale(1.2)" fill="#fff" fill-opacity=".25" stroke="#fff" stroke-width="1.9" stroke-linecap="round" stroke-linejoin="round">${glyphs[glyph]}</g>
</svg>`

const drawTall = ({ title, subTitle, glyph, colors }: Entry) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 105 120" width="315" height="360">${ground(colors)}
<rect width="105" height="120" fill="#fff"/><rect width="105" height="120" fill="url(#g)" opacity=".14"/>
<circle cx="72" cy="86" r="44" fill="url(#g)" opacity=".12"/><circle cx="72" cy="86" r="25" fill="url(#g)"/>
<g font-family="${FONTS}">
<text x="12" y="29" font-size="16" font-weight="700" fill="#333">${title}</text>
<text x="12" y="46" font-size="10" fill="#666">${subTitle}</text></g>
<g transform="translate(58.8 72.8) scale(1.1)" fill="#fff" fill-opacity=".25" stroke="#fff" stroke-width="2" stroke-linecap="round" stroke-linejoin="round">${glyphs[glyph]}</g>
</svg>`
