import { mascot } from '../mascot.mjs'
import { color, duo, glow, glyph, gradient, icon, picture, place, sparkle, tile, tone } from '../style.mjs'
import { checked, unchecked } from './account.mjs'

const head = picture(
  116,
  116,
  `<defs>${gradient('g', ['#5A46B8', '#9C7BF5'], 70)}</defs><rect width="116" height="116" fill="url(#g)"/>${glow(58, 56, 56, '#7FF0FF', 0.5)}<path d="M58 18V30" stroke="#DDFBFF" stroke-width="4" stroke-linecap="round"/><circle cx="58" cy="15" r="6" fill="#FF8FB8"/>` +
    '<rect x="16" y="50" width="12" height="24" rx="6" fill="#C9B8FF"/><rect x="88" y="50" width="12" height="24" rx="6" fill="#C9B8FF"/><rect x="24" y="30" width="68" height="62" rx="24" fill="#F6F2FF"/><rect x="32" y="42" width="52" height="36" rx="16" fill="#33266E"/><g fill="#7FF0FF"><rect x="43" y="52" width="8" height="12" rx="4"/><rect x="65" y="52" width="8" height="12" rx="4"/></g><path d="M52 69Q58 74 64 69" fill="none" stroke="#7FF0FF" stroke-width="3" stroke-linecap="round"/><path d="M34 116C34 102 44 96 58 96S82 102 82 116Z" fill="#E3DAFF"/>',
)

const frames = 12
const turn = (draw) => Array.from({ length: frames }, (_, at) => draw(at / frames).svg)

/** Rings that leave the portrait of somebody who speaks. */
const speaking = turn((phase) =>
  picture(
    200,
    200,
    [0, 1, 2]
      .map((ring) => {
        const grown = (phase + ring / 3) % 1
        return `<circle cx="100" cy="100" r="${58 + grown * 40}" fill="#B9A6FF" fill-opacity="${(1 - grown) * 0.25}" stroke="#DDFBFF" stroke-opacity="${(1 - grown) * 0.9}" stroke-width="2"/>`
      })
      .join(''),
    { scale: 2 },
  ),
)

const bars = (width, height, count, paint) =>
  turn((phase) =>
    picture(
      width,
      height,
      Array.from({ length: count }, (_, at) => {
        const tall =
          height *
          (0.18 +
            0.62 *
              Math.abs(Math.sin(phase * Math.PI * 2 + at * 0.9) * Math.sin(((at + 0.5) / count) * Math.PI)))
        const step = width / count
        return `<rect x="${at * step + step * 0.25}" y="${(height - tall) / 2}" width="${step * 0.5}" height="${tall}" rx="${step * 0.25}" fill="${paint}" fill-opacity="${0.6 + 0.4 * Math.sin((at / count) * Math.PI)}"/>`
      }).join(''),
      { scale: 2 },
    ),
  )

const moving = (made) => ({ frames: made, delay: made.map(() => 80) })

const pictures = {
  'ic_ai_head_default.webp': head,
  'anim_ai_bot_speaking.webp': moving(speaking),
  'anim_ai_audio_call_listening.webp': moving(bars(50, 50, 5, '#FFFFFF')),
  'anim_ai_audio_calling.webp': moving(bars(375, 80, 31, '#DDFBFF')),
  'bg_ai_audio_call.webp': picture(
    375,
    812,
    `<defs>${gradient('g', ['#241A5E', '#5A46B8', '#B57BE0'], 90)}</defs><rect width="375" height="812" fill="url(#g)"/>${glow(187, 300, 240, '#7FF0FF', 0.28)}${glow(330, 700, 200, '#FF8FD0', 0.35)}${Array.from({ length: 60 }, (_, at) => `<circle cx="${(at * 83.7) % 375}" cy="${(at * 137.3) % 812}" r="${0.8 + (at % 3) * 0.6}" fill="#fff" opacity=".6"/>`).join('')}`,
    { scale: 2 },
  ),
  'bg_ai_recharge.webp': picture(
    375,
    160,
    `<defs>${gradient('g', ['#E9E0FF', '#FFE3F1'], 10)}</defs><path d="M20 0H355Q375 0 375 20V160H0V20Q0 0 20 0Z" fill="url(#g)"/>${glow(300, 70, 100, '#B9A6FF', 0.6)}${place(mascot('happy', { colors: ['#C9B8FF', '#8B6CFF'] }), 252, 34, 92, 100, 10)}${sparkle(238, 36, 8, '#FF8FB8')}${sparkle(350, 40, 6, '#FFC53D')}${sparkle(60, 120, 6, '#8B6CFF')}`,
    { scale: 2 },
  ),
  'ic_ai_boy.webp': tile('mars', tone.blue, 16, { inner: 0.62 }),
  'ic_ai_girl.webp': tile('venus', tone.rose, 16, { inner: 0.62 }),
  'ic_ai_im.png': tile('message-circle-heart', tone.violet, 48, { fill: '#ffffff33' }),
  'ic_ai_circle_choose.webp': checked,
  'ic_ai_circle_no.webp': unchecked,
  'ic_ai_head_camera.webp': tile('camera', tone.violet, 28, { inner: 0.58 }),
  'ic_ai_head_link.png': tile('heart', tone.rose, 28, { fill: '#fff', inner: 0.58 }),
  'ic_ai_hot.webp': icon('flame', '#FF6B3D', 14, { fill: '#FFB36B' }),
  'ic_ai_must_snow.png': picture(
    10,
    10,
    '<path d="M5 1.5V8.5M2 3.2L8 6.8M8 3.2L2 6.8" stroke="#FF3B30" stroke-width="1.5" stroke-linecap="round"/>',
    { scale: 4 },
  ),
  'ic_ai_sound_item_stop.png': icon('play', color.violet, 20, { fill: color.violet }),
  'ic_ai_voice_play.webp': icon('audio-lines', color.violet, 20, { width: 2.4 }),
  'icon_ai_chat_card.png': duo('ticket', '#FF8A1F', '#FFEBCF', 32),
  'icon_back_black_01.png': icon('chevron-left'),
  'icon_msg_ai_tips_send.png': picture(
    20,
    20,
    `<circle cx="12" cy="12" r="12" fill="#fff" fill-opacity=".25"/>${glyph('send', { color: '#fff', fill: '#fff', x: 5, y: 6, size: 13, width: 1.6 })}`,
    { box: [24, 24] },
  ),
}

export const companions = Object.fromEntries(
  Object.entries(pictures).map(([name, made]) => [`assets/images/ai/${name}`, made]),
)
