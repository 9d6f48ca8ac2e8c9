import { brand, color, glow, glyph, gradient, icon, picture, sparkle, tile, tone } from '../style.mjs'

const round = (name, ground, paint = '#fff', opacity = 0.22) =>
  picture(
    40,
    40,
    `<circle cx="20" cy="20" r="20" fill="${ground}" fill-opacity="${opacity}"/>${glyph(name, { color: paint, x: 9, y: 9, size: 22, width: 1.9 })}`,
  )

const hangUp = (size) => {
  const red = ['#FF6B5E', '#F2313F']
  return picture(
    size,
    size,
    `<defs>${gradient('g', red)}</defs><circle cx="50" cy="50" r="50" fill="url(#g)"/><g transform="rotate(135 50 50)">${glyph('phone', { color: '#fff', fill: '#fff', x: 28, y: 28, size: 44, width: 1.5 })}</g>`,
    { box: [100, 100] },
  )
}

const moreTip = picture(
  180,
  56,
  `<path d="M146 8L153 1Q155 -1 157 1L164 8H168Q180 8 180 20V44Q180 56 168 56H12Q0 56 0 44V20Q0 8 12 8Z" fill="#000" fill-opacity=".62"/>${glyph('wand-sparkles', { color: '#fff', x: 26, y: 20, size: 24 })}${glyph('switch-camera', { color: '#fff', x: 78, y: 20, size: 24 })}${glyph('ellipsis', { color: '#FFD45E', x: 130, y: 20, size: 24, width: 3 })}`,
)

const floating = picture(
  60,
  60,
  `<rect width="60" height="60" rx="12" fill="#000" fill-opacity=".32"/><g transform="translate(30 30)"><circle r="15" fill="#2DC653"/>${glyph('phone', { color: '#fff', fill: '#fff', x: -8, y: -8, size: 16 })}</g>`,
)

/** The bar behind the news of a gift; each tier is brighter than the one before. */
const giftBar = (colors, stars) =>
  picture(
    255,
    42,
    `<defs>${gradient('g', [colors[0], colors[1], [colors[1], 0.15]], 0)}<clipPath id="c"><rect width="255" height="42" rx="21"/></clipPath></defs><g clip-path="url(#c)"><rect width="255" height="42" fill="url(#g)"/>${glow(60, 0, 80, '#FFFFFF', 0.35)}` +
      `${Array.from({ length: stars }, (_, at) => sparkle(70 + ((at * 47) % 170), 8 + ((at * 13) % 27), 3 + (at % 3) * 1.5, '#FFF3C4', 0.9)).join('')}</g>`,
  )

const dir = 'assets/images/call/'
const pictures = {
  'icon_call_close.png': picture(
    68,
    40,
    `<defs>${gradient('g', ['#FF6B5E', '#F2313F'])}</defs><rect width="68" height="40" rx="20" fill="url(#g)"/><g transform="rotate(135 34 20)">${glyph('phone', { color: '#fff', fill: '#fff', x: 23, y: 9, size: 22, width: 1.5 })}</g>`,
  ),
  'icon_call_zoom_out.png': round('minimize-2', '#fff'),
  'icon_quiet.png': round('mic', '#fff'),
  'icon_quiet_sel.png': round('mic-off', '#fff', brand.full, 1),
  'icon_hands_fee.png': round('volume-2', '#fff'),
  'icon_hands_fee_sel.png': round('volume-2', '#fff', brand.full, 1),
  'icon_call_more.png': round('ellipsis', '#fff'),
  'icon_call_more_tips.png': moreTip,
  'icon_call_beauty_setting.png': icon('wand-sparkles', color.ink, 28, { width: 1.8 }),
  'icon_switch_camera.png': icon('switch-camera', color.ink, 28, { width: 1.8 }),
  'icon_voice_close.png': hangUp(65),
  'icon_voice_floating.png': floating,
  'simple_gift_bg_00.png': giftBar(['#FF9DBB', '#FF7FA8'], 0),
  'simple_gift_bg_02.png': giftBar(['#FFC53D', '#FF9A3D'], 3),
  'simple_gift_bg_03.png': giftBar(['#FF8A5C', '#FF4D4D'], 6),
  'simple_gift_bg_04.png': giftBar(['#FF6BB5', '#D93AC2'], 9),
  'simple_gift_bg_05.png': giftBar(['#A77BFF', '#5B3BF0'], 14),
}

export const call = {
  ...Object.fromEntries(Object.entries(pictures).map(([name, made]) => [dir + name, made])),
  'packages/brand_nolo/assets/images/nolo_call/icon_voice_close.png': hangUp(65),
  'assets/images/ai/icon_ai_call_close.webp': hangUp(80),
  'assets/images/ai/ic_ai_call.png': tile('phone', tone.green, 48, { fill: '#ffffff44' }),
}
