import { type SvgaInfo, SvgaParam } from '~/ui/motion/svga/SvgaInfo'
import { VipPrivilege } from '~/wallet/vip/VipCenterInfo'
import { svga } from '../../../art/animations/svga.mjs'
import { glyphs } from '../../../art/glyphs.mjs'
import type { Person } from '../../people/Person'

interface Privilege {
  readonly title: string
  readonly subTitle: string
  readonly remark: string
  readonly glyph: string
  readonly colors: readonly [string, string]
  /** The small sign that flies around the privilege's own in the animation. */
  readonly around: string
}

/** What members can do, by the app's names; the app opens the sheet at the privilege that the user was missing. */
const privileges: Readonly<Record<string, Privilege>> = {
  VipVisitor: {
    title: '谁看过我',
    subTitle: '访客随时查看',
    remark: '看清每一位访客，不错过对你好奇的人',
    glyph: 'footprints',
    colors: ['#FFB36B', '#FF7A45'],
    around: 'heart',
  },
  VipChat: {
    title: '聊天5折',
    subTitle: '每条消息省一半',
    remark: '付费消息和搭讪都只要一半金币',
    glyph: 'message-circle-more',
    colors: ['#FF8FB8', '#FF4D8D'],
    around: 'coins',
  },
  VipIdentity: {
    title: '尊贵标识',
    subTitle: '昵称旁点亮皇冠',
    remark: '名片、动态和通话记录里，都有你的会员标识',
    glyph: 'crown',
    colors: ['#FFD77A', '#E0A23C'],
    around: 'sparkles',
  },
  VipNickname: {
    title: '炫彩昵称',
    subTitle: '一眼就记住你',
    remark: '你的昵称换上暖橙色，在人群里更醒目',
    glyph: 'sparkles',
    colors: ['#B7A0FF', '#7A5CF5'],
    around: 'heart',
  },
  VipGift: {
    title: '开通礼金',
    subTitle: '最高送1000金币',
    remark: '每次开通或续费，金币马上到账',
    glyph: 'gift',
    colors: ['#FF9A7A', '#FF4D5E'],
    around: 'coins',
  },
  VipService: {
    title: '专属客服',
    subTitle: '有问题优先处理',
    remark: '会员的问题由专人跟进，不用排队',
    glyph: 'headphones',
    colors: ['#7CC4FF', '#4D94FF'],
    around: 'sparkles',
  },
}

const mark = (glyph: string, width = 1.8) =>
  `<g fill="#fff" fill-opacity=".28" stroke="#fff" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round">${glyphs[glyph]}</g>`
const ground = ([from, to]: readonly [string, string]) =>
  `<defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient></defs>`
const drawing = (size: number, box: number, body: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 ${box} ${box}">${body}</svg>`

const coin = '<circle cx="12" cy="12" r="10" fill="#FFB020"/><circle cx="12" cy="12" r="7" fill="#FFE08A"/>'
const small = (glyph: string, color: string) =>
  glyph === 'coins'
    ? coin
    : `<g fill="${color}" stroke="${color}" stroke-linejoin="round">${glyphs[glyph]}</g>`

const find = (type: string) => (Object.hasOwn(privileges, type) ? privileges[type] : undefined)

export function drawPrivilege(type: string): string | null {
  const found = find(type)
  return found
    ? drawing(
        138,
        46,
        `${ground(found.colors)}<rect width="46" height="46" rx="15" fill="url(#g)"/><g transform="translate(10 10) scale(1.0833)">${mark(found.glyph)}</g>`,
      )
    : null
}

const [WIDTH, HEIGHT, FRAMES] = [660, 300, 60]
const wave = (part: number, shift = 0) => Math.sin(2 * Math.PI * (part + shift))
const places = [
  { x: 150, y: 96, size: 0.9 },
  { x: 214, y: 226, size: 0.6 },
  { x: 96, y: 190, size: 0.55 },
  { x: 512, y: 86, size: 0.65 },
  { x: 566, y: 188, size: 0.95 },
  { x: 452, y: 232, size: 0.55 },
]

/**
 * The animation of a privilege: its sign in a light with small signs about it, and the user's portrait and name below.
 */
export async function privilegeMovie(type: string): Promise<Uint8Array | null> {
  const found = find(type)
  if (!found) return null
  const { colors, glyph, around } = found
  const rays = Array.from(
    { length: 12 },
    (_, i) => `<path d="M50 50L46 2H54Z" fill="${colors[0]}" transform="rotate(${i * 30} 50 50)"/>`,
  ).join('')
  return svga({
    width: WIDTH,
    height: HEIGHT,
    frames: FRAMES,
    pictures: {
      rays: drawing(280, 100, `<g opacity=".3">${rays}</g>`),
      sign: drawing(
        150,
        48,
        `${ground(colors)}<rect width="48" height="48" rx="16" fill="url(#g)"/><g transform="translate(10 10) scale(1.1667)">${mark(glyph)}</g>`,
      ),
      small: drawing(60, 24, small(around, colors[1])),
    },
    sprites: [
      { key: 'rays', width: 280, height: 280, at: (_, part) => ({ x: 330, y: 132, turn: 30 * part }) },
      ...places.map(({ x, y, size }, i) => ({
        key: 'small',
        width: 60,
        height: 60,
        at: (_: number, part: number) => ({
          x: x + 6 * wave(part, i / 3),
          y: y + 12 * wave(part, i / 6),
          scale: size,
          turn: 12 * wave(part, i / 4),
          opacity: 0.75 + 0.25 * wave(part, i / 5),
        }),
      })),
      {
        key: 'sign',
        width: 150,
        height: 150,
        at: (_, part) => ({ x: 330, y: 132 + 5 * wave(part), scale: 1 + 0.03 * wave(part, 0.25) }),
      },
      { key: 'name', width: 2, height: 2, at: () => ({ x: 330, y: 254 }) },
    ],
  })
}

export const privilegesFor = ({ nickname }: Person, origin: string): VipPrivilege[] =>
  Object.entries(privileges).map(([type, { title, subTitle, remark }], index) =>
    VipPrivilege.make({
      type,
      title,
      subTitle,
      remark,
      orderNum: index + 1,
      icon: `${origin}cdn/vip/${type}.svg`,
      detailIcon: `${origin}cdn/vip/${type}.svg`,
      svgInfo: animation(`${origin}cdn/vip/${type}.svga`, type === 'VipNickname' ? nickname : ''),
    }),
  )

const animation = (svgUrl: string, name: string): SvgaInfo => ({
  svgUrl,
  fileUrl: '',
  styleList: name
    ? [
        SvgaParam.make({
          key: 'name',
          type: 'Text',
          content: name,
          textSize: 38,
          textColor: '#C2410C',
          textAlignment: 'align_center',
          textTypeface: 'mi_sans_medium',
        }),
      ]
    : [],
})
