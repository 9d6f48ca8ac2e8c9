import { mascot } from '../mascot.mjs'
import { brand, color, glyph, gradient, icon, picture, place, tile, tone, word } from '../style.mjs'
import { checked, unchecked } from './account.mjs'

const solid = (name, size) => icon(name, '#fff', size, { fill: '#fff', width: 1.6 })
const jump = (name, size) =>
  picture(
    size,
    size,
    `${glyph(name, { color: '#fff', width: 1.7 })}${word('15', { x: 12.2, y: 9.2, height: 6, width: 2.4, center: true })}`,
    { box: [24, 24] },
  )
const disc = (name) =>
  picture(
    64,
    64,
    `<circle cx="32" cy="32" r="32" fill="#fff"/>${glyph(name, { color: brand.full, fill: brand.full, x: name === 'play' ? 19 : 17, y: 17, size: 30 })}`,
  )

const player = {
  'ic_listen_back15.webp': jump('rotate-ccw', 36),
  'ic_listen_go15.webp': jump('rotate-cw', 36),
  'ic_listen_close.webp': icon('chevron-down', '#fff', 28),
  'ic_listen_more.webp': icon('ellipsis', '#fff', 28),
  'ic_listen_play.webp': disc('play'),
  'ic_listen_stop.webp': disc('pause'),
  'ic_listen_praise.webp': icon('heart', '#FF4D7F', 28, { fill: '#FF4D7F' }),
  'ic_listen_no_praise.webp': icon('heart', '#fff', 28),
  'ic_listen_float_play.png': solid('play', 20),
  'ic_listen_float_stop.png': solid('pause', 20),
  'ic_listen_play_count.png': icon('headphones', color.grey, 14),
  'ic_listen_small.png': solid('play', 14),
  'icon_close_white_01.png': icon('x', '#fff', 20),
}

const pasteGuide = picture(
  240,
  122,
  `<defs>${gradient('g', ['#E9F9EF', '#D5F2E0'], 60)}</defs><rect width="240" height="122" rx="12" fill="url(#g)"/><rect x="26" y="26" width="34" height="34" rx="8" fill="#9FD8B6"/><rect x="68" y="28" width="104" height="30" rx="9" fill="#fff"/><path d="M80 38H150M80 48H128" stroke="#BFE6CE" stroke-width="4" stroke-linecap="round"/>` +
    `<rect x="20" y="80" width="154" height="26" rx="8" fill="#fff"/><rect x="180" y="80" width="42" height="26" rx="8" fill="#2DC653"/>${glyph('send', { color: '#fff', x: 193, y: 85, size: 16 })}${glyph('pointer', { color: '#1E8E4A', fill: '#fff', x: 96, y: 84, size: 30 })}${place(mascot('wink'), 184, 22, 40, 100, 8)}`,
)

const way = (name, colors, options) => tile(name, colors, 50, options)
const share = {
  'icon_share_wx.png': way('message-circle-more', tone.green, { fill: '#ffffff44' }),
  'icon_share_pyq.png': way('aperture', ['#8FE06B', '#4DBF4D']),
  'icon_share_dynamic.png': way('compass', brand.tone, { fill: '#ffffff33' }),
  'icon_share_save_image.png': way('download', tone.blue),
  'icon_share_copy_code.png': way('copy', tone.violet, { fill: '#ffffff33' }),
  'icon_share_select.png': checked,
  'icon_share_un_select.png': unchecked,
  'icon_guide_wx_share.webp': pasteGuide,
}

const into = (dir, list) => Object.fromEntries(Object.entries(list).map(([name, made]) => [dir + name, made]))

export const listen = {
  ...into('assets/images/theater/', player),
  ...into('assets/images/web_share/common/', share),
  ...into(
    'assets/images/marriage/',
    Object.fromEntries(
      Object.entries(share).filter(([name]) => /_(wx|pyq|dynamic|save_image)\.png$/.test(name)),
    ),
  ),
}
