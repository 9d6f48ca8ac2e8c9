import { portrait } from '../../../art/people/portrait'

/** Draws how a post earns the mark of a real person: its picture shows the same face as the checked portrait. */
export function drawRealPersonTips(): string {
  const card = (x: number, outfit: number, label: string) => {
    const picture = Buffer.from(portrait('tips', { sex: 'Female', outfit })).toString('base64')
    return `<g transform="translate(${x} 14)"><clipPath id="c${x}"><rect width="112" height="112" rx="14"/></clipPath>
<image href="data:image/svg+xml;base64,${picture}" width="112" height="112" clip-path="url(#c${x})"/>
<text x="56" y="130" text-anchor="middle" font-size="11" fill="#666">${label}</text></g>`
  }
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 300 156" width="900" height="468" font-family="PingFang SC, HarmonyOS Sans SC, Noto Sans SC, Noto Sans CJK SC, sans-serif">
<rect width="300" height="156" rx="16" fill="#FFF4F0"/>${card(24, 3, '真人认证照片')}${card(164, 8, '动态照片')}
<circle cx="150" cy="70" r="13" fill="#fff"/><path d="M143 67H157M143 73H157" stroke="#FF7A59" stroke-width="2.4" stroke-linecap="round"/>
<g transform="translate(222 100)"><rect width="50" height="20" rx="10" fill="#13B58F"/><path d="M8 10.500l3 3 5.500-6" fill="none" stroke="#fff" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"/><text x="21" y="14" font-size="11" font-weight="700" fill="#fff">真人</text></g></svg>`
}
