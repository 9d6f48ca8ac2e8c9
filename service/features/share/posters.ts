import { allEditions, type EditionRecord } from '~/core/editions'
import { mascot } from '../../../art/mascot.mjs'
import type { FileCall } from '../../files'
import type { Person, Sex } from '../../people/Person'
import { SeededRandom } from '../../people/random'
import type { World } from '../../world'
import { escaped, FONTS, portraitData, roundPicture } from './drawing'
import { joinAddress } from './invites'
import { lamp, nightSea } from './nightSea'
import { qrCode } from './qrCode'

interface Scene {
  readonly world: World
  readonly inviter: Person
  readonly edition: EditionRecord
  /** A picture of the user's QR code. */
  readonly qr: string
}

const words = (x: number, y: number, size: number, text: string, more = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" ${more}>${text}</text>`

/** Draws a speech bubble whose point looks to the given side. */
function bubble(x: number, y: number, text: string, side: 'left' | 'right', fill = '#fff', ink = '#333') {
  const width = text.length * 11 + 20
  const left = side === 'left' ? x : x - width
  const point = side === 'left' ? `M${left + 2} ${y + 20}l-7 7 14-3z` : `M${x - 2} ${y + 20}l7 7-14-3z`
  return (
    `<path d="${point}" fill="${fill}"/><rect x="${left}" y="${y}" width="${width}" height="26" rx="13" fill="${fill}"/>` +
    words(left + 10, y + 17, 11, text, `fill="${ink}"`)
  )
}

/** Draws the portrait and name of the inviter, in the corner that the QR code leaves free. */
const signature = ({ world, inviter, edition }: Scene, ink: string) =>
  roundPicture(portraitData(world, inviter), 30, 322, 16, 2) +
  words(53, 319, 11, escaped(inviter.nickname), `fill="${ink}" font-weight="600"`) +
  words(53, 333, 9, `邀请你来${edition.name}`, `fill="${ink}" opacity=".8"`) +
  words(14, 358, 8.5, '扫码加入，你们各得50金币', `fill="${ink}" opacity=".8"`)

function meet(scene: Scene): string {
  const { world, inviter, edition } = scene
  const { gradientStart, gradientEnd } = edition.brand.colors
  const chance = new SeededRandom(inviter.id)
  const someone = (wanted: Sex) =>
    portraitData(world, chance.pick(world.residents().filter(({ sex }) => sex === wanted)))
  return (
    `<defs><linearGradient id="g" x2=".6" y2="1"><stop stop-color="${gradientEnd}"/><stop offset=".55" stop-color="${gradientStart}"/><stop offset="1" stop-color="#7b3ff2"/></linearGradient></defs>` +
    `<rect width="260" height="375" fill="url(#g)"/><circle cx="236" cy="40" r="92" fill="#fff" opacity=".09"/><circle cx="10" cy="262" r="84" fill="#fff" opacity=".08"/>` +
    `<g fill="#fff">${words(20, 48, 25, `在${edition.name}，遇见`, 'font-weight="800"')}${words(20, 80, 25, '聊得来的人', 'font-weight="800"')}${words(21, 101, 11, '语音 · 视频 · 从一句你好开始', 'opacity=".9"')}</g>` +
    roundPicture(someone('Female'), 84, 186, 46) +
    roundPicture(someone('Male'), 172, 208, 46) +
    bubble(106, 124, '你也喜欢看海？', 'left') +
    bubble(124, 254, '周末一起去', 'right') +
    `<g transform="translate(112 176) scale(.36)">${mascot('happy')}</g>` +
    signature(scene, '#fff')
  )
}

const sea = (scene: Scene): string =>
  nightSea(375) +
  `<g transform="translate(142 128) scale(.34)">${mascot('wink')}</g>` +
  lamp(46, 148, 0.8) +
  lamp(212, 128, 0.95) +
  lamp(72, 116, 0.55) +
  lamp(176, 112, 0.5) +
  lamp(128, 226, 0.7) +
  `<g fill="#fff" text-anchor="middle">${words(130, 72, 27, '今晚，陪你看海', 'font-weight="800" letter-spacing="1"')}${words(130, 93, 11, '每天点亮一盏灯，等一个聊得来的人', 'opacity=".88"')}</g>` +
  signature(scene, '#fff')

function hello(scene: Scene): string {
  const { primary, deep } = scene.edition.brand.colors
  return (
    `<defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="#fff6e9"/><stop offset="1" stop-color="#ffe0d9"/></linearGradient></defs>` +
    `<rect width="260" height="375" fill="url(#g)"/><circle cx="218" cy="46" r="70" fill="${primary}" opacity=".09"/>` +
    `<g fill="${deep}">${words(20, 50, 26, '第一句话，', 'font-weight="800"')}${words(20, 82, 26, '从你好开始', 'font-weight="800"')}</g>` +
    bubble(26, 108, '你好呀', 'left') +
    bubble(236, 142, '你好，在看什么书？', 'right', primary, '#fff') +
    bubble(26, 176, '一本关于海的小说', 'left') +
    bubble(236, 210, '那我们有得聊了', 'right', primary, '#fff') +
    `<g transform="translate(30 214) scale(.74)">${mascot('happy')}</g>` +
    signature(scene, '#5a3a34')
  )
}

/** Draws the poster of the activity. The QR code stands in the picture itself. */
const party = (scene: Scene): string =>
  nightSea(402) +
  `<g transform="translate(142 128) scale(.34)">${mascot('wink')}</g>` +
  lamp(46, 148, 0.8) +
  lamp(212, 128, 0.95) +
  lamp(72, 116, 0.55) +
  lamp(128, 226, 0.7) +
  `<g fill="#fff" text-anchor="middle">${words(130, 76, 30, '小岛灯会', 'font-weight="800" letter-spacing="2"')}${words(130, 98, 11.5, '每天点亮一盏灯，照亮一次相遇', 'opacity=".88"')}</g>` +
  `<rect x="10" y="318" width="240" height="74" rx="10" fill="#fff"/>${roundPicture(portraitData(scene.world, scene.inviter), 44, 355, 22, 0)}` +
  words(76, 351, 12, escaped(scene.inviter.nickname), 'fill="#333" font-weight="600"') +
  words(76, 368, 9, '等你来点第一盏灯', 'fill="#666"') +
  `<image href="${scene.qr}" x="184" y="325" width="60" height="60"/>`

const designs = {
  meet: { height: 375, draw: meet },
  sea: { height: 375, draw: sea },
  hello: { height: 375, draw: hello },
  party: { height: 402, draw: party },
} as const
export type Design = keyof typeof designs

/** Draws a user's poster in the words and colours of an edition, by its path: `common/10001/sea.svg`. */
export function drawPoster({ name, world, origin }: FileCall): string | null {
  const [, code, id, design = ''] = /^(\w+)\/(\d+)\/(\w+)\.svg$/.exec(name) ?? []
  const inviter = world.person(Number(id))
  const edition = allEditions().find((one) => one.code === code)
  if (!inviter || !edition || !Object.hasOwn(designs, design)) return null
  const { height, draw } = designs[design as Design]
  const body = draw({ world, inviter, edition, qr: qrCode(joinAddress(origin, inviter)) })
  return `<svg xmlns="http://www.w3.org/2000/svg" width="1040" height="${height * 4}" viewBox="0 0 260 ${height}" font-family="${FONTS}">${body}</svg>`
}
