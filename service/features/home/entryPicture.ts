import { glyphs } from '../../../art/glyphs.mjs'

/** The entries at the top of the home page: their picture carries title and subtitle. */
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
  match: {
    title: '视频速配',
    subTitle: '遇见有趣的人',
    touchType: 'VideoMatch',
    glyph: 'video',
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

/** 90 by 95, as the home page shows it. */
export function drawEntry(file: string): string | null {
  const name = file.replace(/\.svg$/, '')
  if (!Object.hasOwn(homeEntries, name)) return null
  const { title, subTitle, glyph, colors } = homeEntries[name as HomeEntry]
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 90 95" width="270" height="285">
<defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="${colors[0]}"/><stop offset="1" stop-color="${colors[1]}"/></linearGradient></defs>
<rect width="90" height="95" fill="url(#g)"/>
<circle cx="76" cy="82" r="34" fill="#fff" opacity=".14"/><circle cx="80" cy="86" r="22" fill="#fff" opacity=".16"/>
<g fill="#fff" font-family="PingFang SC, HarmonyOS Sans SC, Noto Sans SC, Noto Sans CJK SC, sans-serif">
<text x="10" y="25" font-size="15" font-weight="700">${title}</text>
<text x="10" y="40" font-size="9" opacity=".9">${subTitle}</text></g>
<g transform="translate(52 58) scale(1.2)" fill="#fff" fill-opacity=".25" stroke="#fff" stroke-width="1.9" stroke-linecap="round" stroke-linejoin="round">${glyphs[glyph]}</g>
</svg>`
}
