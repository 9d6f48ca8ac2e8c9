import {
  brand,
  color,
  duo,
  glyph,
  gradient,
  heart,
  icon,
  noloBrand,
  picture,
  place,
  sparkle,
  tile,
  tone,
  word,
} from '../style.mjs'
import { coin, tag } from './common.mjs'

const dir = 'assets/images/message/'

/**
 * The frame of a bubble, with two pixels for each that is shown. A view stretches the middle from (31, 39) to (33, 41),
 * so everything that must keep its shape stays clear of it. The corner beside the portrait is the tail.
 */
function bubble(fill, own, edge = 'none') {
  const shape = 'M3 18H35A16 16 0 0 1 51 34V44A16 16 0 0 1 35 60H29A16 16 0 0 1 13 44V34Q12 23 3 18Z'
  const body = `<path d="${shape}" fill="#42526E" opacity=".05" transform="translate(0 2)"/><path d="${shape}" fill="#42526E" opacity=".04" transform="translate(0 4)"/><path d="${shape}" fill="${fill}" stroke="${edge}"/>`
  return picture(64, 80, own ? `<g transform="translate(64 0) scale(-1 1)">${body}</g>` : body, { scale: 1 })
}

/** The sign of a voice message: a dot and up to three waves, which open towards the middle of the row. */
const voice = (frame, paint, own) => {
  const waves = ['M8.5 8.2Q11 12 8.5 15.8', 'M12.5 5.2Q17 12 12.5 18.8', 'M16.6 2.4Q23 12 16.6 21.6'].slice(
    0,
    frame,
  )
  const body = `<circle cx="4.6" cy="12" r="2" fill="${paint}"/><path d="${waves.join('')}" fill="none" stroke="${paint}" stroke-width="2.4" stroke-linecap="round"/>`
  return picture(16, 16, own ? `<g transform="translate(24 0) scale(-1 1)">${body}</g>` : body, {
    box: [24, 24],
    scale: 4,
  })
}

const volume = (level) =>
  picture(
    80,
    80,
    `${glyph('mic', { color: '#fff', fill: '#ffffff40', x: 4, y: 13, size: 52, width: 1.9 })}<g stroke="#fff" stroke-width="4.5" stroke-linecap="round">` +
      Array.from(
        { length: 6 },
        (_, at) =>
          `<path d="M${62 - (5 - at) * 1} ${60 - at * 8.4}H${64 + at * 2.4}" opacity="${at < level ? 1 : 0.25}"/>`,
      ).join('') +
      '</g>',
  )

export const redPacket = (width, height) =>
  picture(
    width,
    height,
    `<defs>${gradient('red', ['#FF7A62', '#EB2F3D'], 80)}</defs><rect x="9" y="2" width="46" height="56" rx="7" fill="url(#red)"/><path d="M9 9Q9 2 16 2H48Q55 2 55 9V20Q32 38 9 20Z" fill="#FF9A80"/><circle cx="32" cy="29" r="9" fill="#FFD45E" stroke="#F0A500" stroke-width="2"/>`,
    { box: [64, 60], scale: 4 },
  )

const coinPacket = picture(
  130,
  110,
  `<defs>${gradient('red', ['#FF8A6C', '#EB2F3D'], 80)}</defs>${sparkle(16, 30, 8, '#FFC53D')}${sparkle(114, 22, 6, '#FF8FB8')}${sparkle(120, 76, 5, '#FFC53D')}` +
    `<g transform="rotate(-7 65 55)"><rect x="30" y="6" width="68" height="94" rx="11" fill="url(#red)"/><path d="M30 17Q30 6 41 6H87Q98 6 98 17V38Q64 66 30 38Z" fill="#FFA98F"/><circle cx="64" cy="51" r="14" fill="#FFD45E" stroke="#F0A500" stroke-width="3"/><path d="${heart}" transform="translate(56 43.5) scale(.16)" fill="#EB2F3D"/></g>` +
    `<circle cx="24" cy="84" r="12" fill="#FFC53D" stroke="#F0A500" stroke-width="3"/><circle cx="106" cy="92" r="9" fill="#FFC53D" stroke="#F0A500" stroke-width="2.5"/>`,
)

/** The sign of a call in a bubble. */
const bubbleCall = (name, paint) => icon(name, paint, 20, { width: 1.9 })

const invite = (name, colors) => tile(name, colors, 44, { fill: '#ffffff44' })

const nextOne = picture(
  86,
  28,
  `<defs>${gradient('g', brand.tone, 0)}</defs><path d="M14 0H86V28H14A14 14 0 0 1 14 0Z" fill="url(#g)"/>${glyph('message-circle-heart', { color: '#fff', x: 12, y: 4.5, size: 19, fill: '#ffffff33' })}` +
    `<g fill="none" stroke="#fff" stroke-width="2.4" stroke-linecap="round" stroke-linejoin="round"><path d="M44 9L49 14L44 19" opacity=".45"/><path d="M54 9L59 14L54 19" opacity=".7"/><path d="M64 9L69 14L64 19"/></g>`,
)

const pictures = {
  'bg_chat_left.png': bubble('#fff', false),
  'bg_chat_right.png': bubble(brand.deep, true),
  'bg_chat_right_white.png': bubble('#fff', true),
  // A view stretches this picture from (14, 14) to (16, 16).
  'bg_private_head.png': picture(
    30,
    30,
    '<rect x=".5" y=".5" width="29" height="29" rx="13" fill="#fff" fill-opacity=".92" stroke="#fff"/>',
    { scale: 1 },
  ),
  ...Object.fromEntries(
    [1, 2, 3].flatMap((frame) => [
      [`anim_voice_mine_${frame}.png`, voice(frame, color.ink, true)],
      [`anim_voice_mine_white_${frame}.png`, voice(frame, '#fff', true)],
      [`anim_voice_other_${frame}.png`, voice(frame, color.ink, false)],
      [`anim_voice_other_white_${frame}.png`, voice(frame, '#fff', false)],
    ]),
  ),
  ...Object.fromEntries([1, 2, 3, 4, 5, 6].map((level) => [`rc_voice_volume_${level}.png`, volume(level)])),
  'rc_voice_volume_cancel.png': picture(
    80,
    80,
    glyph('undo-2', { color: '#fff', x: 14, y: 12, size: 54, width: 2 }),
  ),

  'icon_voice_msg.png': icon('audio-lines', '#4A5160', 30, { x: 3, y: 3, size: 18, width: 2.2 }),
  'icon_keyboard.png': icon('keyboard', '#4A5160', 30, { x: 2.5, y: 2.5, size: 19 }),
  'icon_emoji.png': icon('smile', '#4A5160', 30, { x: 2.5, y: 2.5, size: 19 }),
  'icon_fast_reply_more_white.png': icon('zap', brand.light, 30, { x: 4, y: 4, size: 16, fill: brand.pale }),
  'icon_pic.png': duo('image', '#22BE93', '#D5F7EC', 32),
  'icon_quick_reply.png': duo('message-circle-heart', brand.full, brand.pale, 32),
  'icon_video_call.png': duo('video', color.violet, '#E9E3FF', 32),
  'icon_message_setting.png': icon('settings'),
  'icon_next_msg_chat.png': nextOne,

  'icon_phone_voice.png': bubbleCall('phone', color.ink),
  'icon_phone_voice_white.png': bubbleCall('phone', '#fff'),
  'icon_video_call_other.png': bubbleCall('video', color.ink),
  'icon_video_call_mine_white.png': bubbleCall('video', '#fff'),
  'icon_record_video.png': icon('video', '#fff', 15, { fill: '#fff' }),
  'icon_record_audio.png': icon('phone', '#fff', 15, { fill: '#fff' }),
  'icon_record_call.png': icon('phone-outgoing', brand.full, 16),

  'icon_msg_video_invite.png': invite('video', tone.violet),
  'icon_msg_voice_invite.png': invite('phone', tone.green),
  'icon_msg_realname_invite.png': invite('id-card', tone.blue),
  'icon_msg_realhead_invite.png': invite('scan-face', tone.mint),
  'icon_msg_game_invite.png': invite('gamepad-2', tone.sun),
  'icon_msg_gift_invite.png': invite('gift', tone.rose),
  'icon_msg_invite_mine.png': icon('send', brand.light, 14),
  'icon_chat_up_hi.png': tile('hand', brand.tone, 17, { inner: 0.66 }),
  'icon_red_packet_small.png': redPacket(17, 15),
  'msg_redpacket_icon.png': redPacket(44, 44),
  'icon_message_red_attention.webp': coinPacket,
  'icon_home_pager_play.png': picture(
    12,
    12,
    '<circle cx="12" cy="12" r="11" fill="#000" opacity=".45"/><path d="M9.5 7.5V16.5L17 12Z" fill="#fff" stroke="#fff" stroke-width="1.5" stroke-linejoin="round"/>',
    { box: [24, 24], scale: 4 },
  ),
  'msg_loading.png': picture(
    13,
    13,
    `<circle cx="12" cy="12" r="9.5" fill="none" stroke="#D5DBE3" stroke-width="3.5"/><path d="M12 2.5A9.5 9.5 0 0 1 21.5 12" fill="none" stroke="${brand.full}" stroke-width="3.5" stroke-linecap="round"/>`,
    { box: [24, 24], scale: 4 },
  ),
  'msg_send_failure.png': picture(
    20,
    20,
    '<circle cx="12" cy="12" r="11" fill="#FF3B30"/><path d="M12 6.5V13" stroke="#fff" stroke-width="2.6" stroke-linecap="round"/><circle cx="12" cy="17" r="1.6" fill="#fff"/>',
    { box: [24, 24] },
  ),

  'icon_official.png': tag(46, 16, tone.blue, { name: 'badge-check' }),
  'icon_conversation_sys_chat.png': picture(
    54,
    24,
    `<defs>${gradient('g', tone.rose, 10)}</defs><rect x="1" y="2" width="52" height="20" rx="10" fill="url(#g)"/>${glyph('message-circle-heart', { color: '#fff', x: 8, y: 5, size: 14, fill: '#ffffff33' })}<g fill="#fff"><circle cx="30" cy="12" r="2"/><circle cx="37" cy="12" r="2"/><circle cx="44" cy="12" r="2"/></g>`,
  ),
  'ic_home_item_ai.png': tag(25, 16, tone.violet, { text: 'AI' }),
  'icon_intimate_up.png': icon('arrow-up', color.red, 8, { width: 4 }),
  'icon_intimate_down.png': icon('arrow-down', color.green, 8, { width: 4 }),
}

// A colour for each five levels, warmer and richer the closer two people are.
const closeness = [
  ['#FFC2D4', '#FF8FB0'],
  ['#FF9DBB', '#FF5C8D'],
  ['#FFA67A', '#FF5B4D'],
  ['#C9A6FF', '#8B6CFF'],
  ['#8FA5FF', '#5B5BFF'],
  ['#FFD45E', '#FF8A1F'],
]

const level = (number) => {
  const grade = Math.ceil(number / 5) - 1
  const stars = Array.from({ length: Math.floor(grade / 2) }, (_, at) =>
    sparkle(41 - at * 35, 3.5 + at * 9, 2.6, '#FFF6C9'),
  ).join('')
  return picture(
    46,
    17,
    `<defs>${gradient('g', closeness[grade], 10)}</defs><rect y="1" width="46" height="15" rx="7.5" fill="url(#g)"/>` +
      `${place(`<path d="${heart}" fill="#fff"/>`, 5, 3.2, 11, 100)}${word(`Lv${number}`, { x: 29.5, y: 5, height: 7.2, width: 2.7, center: true, slant: 6 })}${stars}`,
    { scale: 4 },
  )
}

const levelUp = picture(
  100,
  92,
  `<defs>${gradient('g', ['#FF8FB8', '#FF2E63'], 60)}${gradient('wing', ['#FFFFFF', '#FFD1E3'], 90)}</defs>` +
    '<path d="M30 42C14 30 4 34 1 24C-1 42 8 58 28 58ZM70 42C86 30 96 34 99 24C101 42 92 58 72 58Z" fill="url(#wing)" stroke="#FF9DBB" stroke-width="1.5"/>' +
    `${place(`<path d="${heart}" fill="#fff"/>`, 17, 12, 66, 100)}${place(`<path d="${heart}" fill="url(#g)"/>`, 21, 16.5, 58, 100)}` +
    '<path d="M41 47L50 37L59 47M50 38V58" fill="none" stroke="#fff" stroke-width="5.5" stroke-linecap="round" stroke-linejoin="round"/>' +
    `${sparkle(20, 12, 6, '#FFC53D')}${sparkle(82, 10, 5, '#8B6CFF')}${sparkle(50, 6, 4, '#FF8FB8')}`,
)

const close = 'assets/images/intimate/'
const intimate = {
  ...Object.fromEntries(
    Array.from({ length: 30 }, (_, at) => [
      `intimate_level_${String(at + 1).padStart(2, '0')}.png`,
      level(at + 1),
    ]),
  ),
  'icon_intimate_level_up.png': levelUp,
  'icon_intimacy_value.png': picture(
    17,
    15,
    place(
      `<defs>${gradient('g', tone.rose, 70)}</defs><path d="${heart}" fill="url(#g)"/>`,
      0.5,
      -0.5,
      16,
      100,
    ),
    { scale: 4 },
  ),
  'icon_calendar_left.png': icon('chevron-left', brand.full, 20),
  'icon_calendar_left_grey.png': icon('chevron-left', color.mist, 20),
  'icon_calendar_right.png': icon('chevron-right', brand.full, 20),
  'icon_calendar_right_grey.png': icon('chevron-right', color.mist, 20),
  'icon_help_intimate.png': icon('circle-help', '#933157', 16),
  'icon_intimate_introduce_down.png': icon('chevron-down', '#933157', 12, { width: 2.6 }),
  'icon_intimate_introduce_up.png': icon('chevron-up', '#933157', 12, { width: 2.6 }),
  'icon_intimate_level_heart.png': icon('heart', color.pink, 20, { fill: color.pink }),
  'icon_intimate_level_current.png': tile('heart', tone.rose, 30, { fill: '#fff' }),
  'icon_intimate_level_done.png': tile('check', tone.rose, 30),
  'icon_intimate_level_next.png': tile('lock-open', ['#FFC2D4', '#FF9DBB'], 30),
  'icon_intimate_level_lock.png': tile('lock', tone.grey, 30),
  'icon_intimate_level_unlock_no_complete.png': tile('clock', ['#FFC2D4', '#FF9DBB'], 30),
  'bg_intimate_privilege.png': picture(
    345,
    160,
    `<defs>${gradient('g', ['#FFE3EC', '#FFF2F6', '#EFE8FF'], 20)}</defs><rect width="345" height="160" rx="14" fill="url(#g)"/>${place(`<path d="${heart}" fill="#FF8FB0" opacity=".18"/>`, 240, 20, 130, 100, 14)}${place(`<path d="${heart}" fill="#8B6CFF" opacity=".1"/>`, 12, 80, 70, 100, -14)}`,
    { scale: 2 },
  ),
}

export const chat = {
  ...Object.fromEntries(Object.entries(pictures).map(([name, made]) => [dir + name, made])),
  ...Object.fromEntries(Object.entries(intimate).map(([name, made]) => [close + name, made])),
  'packages/brand_nolo/assets/images/message/icon_message_setting_02.png':
    pictures['icon_message_setting.png'],
  'packages/brand_nolo/assets/images/message/icon_message_system.png': tile('bell', noloBrand.tone, 50, {
    fill: '#ffffff55',
  }),
  'packages/brand_nolo/assets/images/message/icon_msg_visitor_message.png': tile('footprints', tone.sun, 64, {
    fill: '#ffffff44',
  }),
  'assets/images/icon_intimacy_value.png': intimate['icon_intimacy_value.png'],
  'assets/images/recharge/icon_coin_01.png': coin(24),
  'packages/brand_nolo/assets/images/nolo_recharge/icon_coin_01.png': coin(24),
}
