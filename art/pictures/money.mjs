import { mascot } from '../mascot.mjs'
import {
  brand,
  color,
  glow,
  glyph,
  gradient,
  icon,
  noloBrand,
  picture,
  place,
  sparkle,
  tile,
  tone,
  word,
} from '../style.mjs'
import { checked, unchecked } from './account.mjs'
import { coin, pageTop } from './common.mjs'

const coinFace = (x, y, size, turn = 0) =>
  place(
    `<circle cx="50" cy="50" r="48" fill="#FFB020"/><circle cx="50" cy="50" r="38" fill="#FFD45E"/><path d="M50 72C34 60 27 51 27 42C27 34 33 29 39 29C44 29 48 31 50 35C52 31 56 29 61 29C67 29 73 34 73 42C73 51 66 60 50 72Z" fill="#FFF3C4"/><path d="M20 36A34 34 0 0 1 40 18" fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round" opacity=".8"/>`,
    x,
    y,
    size,
    100,
    turn,
  )

const purse = (width, height) =>
  picture(
    width,
    height,
    `<defs>${gradient('g', ['#FF9A7A', '#FF4D5E'], 70)}</defs>${glow(90, 76, 76, '#FFD98A', 0.7)}${coinFace(36, 10, 42, -14)}${coinFace(100, 4, 36, 16)}${coinFace(70, 0, 48)}<path d="M40 58H140Q156 58 156 74V122Q156 138 140 138H40Q24 138 24 122V74Q24 58 40 58Z" fill="url(#g)"/><path d="M24 78Q90 98 156 78" fill="none" stroke="#fff" stroke-opacity=".5" stroke-width="3" stroke-dasharray="6 6"/><rect x="118" y="88" width="46" height="28" rx="14" fill="#FFE3D6"/><circle cx="134" cy="102" r="6" fill="${brand.full}"/>${sparkle(20, 40, 7, '#FFC53D')}${sparkle(162, 50, 6, '#FFC53D')}`,
    { box: [180, 150] },
  )

const calendar = (x, y, size) =>
  place(
    `<rect x="8" y="16" width="84" height="78" rx="14" fill="#fff"/><path d="M8 30Q8 16 22 16H78Q92 16 92 30V42H8Z" fill="#FF6B57"/><path d="M30 8V24M70 8V24" stroke="#FFC53D" stroke-width="8" stroke-linecap="round"/><path d="M32 66L45 78L69 54" fill="none" stroke="#22BE93" stroke-width="9" stroke-linecap="round" stroke-linejoin="round"/>`,
    x,
    y,
    size,
    100,
    6,
  )

const signTop = `<defs>${gradient('head', ['#FFB86B', '#FF9E66'], 90)}</defs><path d="M20 0H289Q309 0 309 20V120H0V20Q0 0 20 0Z" fill="url(#head)"/>${glow(155, 60, 60, '#FFF3C4', 0.9)}${calendar(110, 18, 92)}${place(mascot('happy'), 34, 46, 66, 100, -12)}${coinFace(220, 40, 40, 12)}${coinFace(248, 86, 28, -10)}${sparkle(36, 30, 8)}${sparkle(280, 34, 7)}${sparkle(210, 18, 5)}`
/** The card of the daily sign-in below its head, whose colour goes on into the card. */
const signBody = (top, height) =>
  `<defs>${gradient('body', ['#FF9E66', '#FFF3EC', '#FFFFFF', '#FFFFFF'], 90)}</defs><path d="M0 ${top}H309V${top + height - 20}Q309 ${top + height} 289 ${top + height}H20Q0 ${top + height} 0 ${top + height - 20}Z" fill="url(#body)"/>`

const vipTop = picture(
  375,
  230,
  `<defs>${gradient('g', ['#4A3A2E', '#2A211C'], 60)}</defs><rect width="375" height="230" fill="url(#g)"/>${glow(300, 70, 150, '#F7CE8B', 0.5)}<g transform="rotate(10 300 100)">${glyph('crown', { color: '#F7CE8B', fill: '#F7CE8B44', x: 236, y: 40, size: 120, width: 1.2 })}</g>${sparkle(230, 60, 7, '#FFE7B0')}${sparkle(346, 150, 6, '#FFE7B0')}${sparkle(196, 116, 5, '#FFE7B0', 0.6)}`,
  { scale: 2 },
)
const vipTitle = picture(
  200,
  40,
  `${glyph('crown', { color: '#F7D9A3', fill: '#F7D9A355', x: 0, y: 2, size: 36, width: 1.8 })}${word('VIP', { x: 48, y: 7, height: 26, fill: '#F7D9A3', width: 2.6, slant: 8 })}`,
)

const strip = (colors) =>
  picture(
    110,
    38,
    `<defs>${gradient('g', colors, 0)}</defs><path d="M0 0H110V28Q110 38 100 38H10Q0 38 0 28Z" fill="url(#g)"/>`,
  )
// A view stretches this picture from (102, 1) to (104, 71), so the pointer lies at its left end.
const discount = picture(
  210,
  72,
  `<defs>${gradient('g', ['#FF7A5C', '#FF2E63'], 0)}</defs><path d="M30 0H180A30 30 0 0 1 180 60H58L44 72V60H30A30 30 0 0 1 30 0Z" fill="url(#g)"/>`,
  { scale: 1 },
)

const bell = (paint, tint) => icon('bell', paint, 18, { fill: tint })
const whiteClose = icon('x', '#fff', 28)

const mine = {
  'quilo_bg_vip_center_presenter_beans.png': discount,
  'quilo_icon_check_yes_vip.png': checked,
  'quilo_icon_check_no_vip.png': unchecked,
  'quilo_icon_vip_close.png': icon('x', color.grey),
  'quilo_sign_close.png': whiteClose,
  'quilo_sign_dialog_top.png': picture(309, 120, signTop, { scale: 2 }),
  'quilo_sign_dialog_bg.webp': picture(309, 400, signBody(0, 400), { scale: 2 }),
  'quilo_sign_in_on.png': bell('#FF8A1F', '#FFE0B3'),
  'quilo_sign_in_off.png': bell(color.grey, 'none'),
  'quilo_vip_center_top.webp': vipTop,
  'quilo_vip_title.png': vipTitle,
  'mine_task_center_title_bg.png': picture(
    347,
    46,
    `<defs>${gradient('g', [brand.pale, '#FFF7F4'], 0)}</defs><path d="M14 0H333Q347 0 347 14V46H0V14Q0 0 14 0Z" fill="url(#g)"/>`,
    { scale: 2 },
  ),
  'mine_youngsters_bg.png': picture(
    192,
    192,
    `<defs>${gradient('g', ['#D6F5EA', '#DCEBFF'], 70)}</defs><circle cx="96" cy="96" r="92" fill="url(#g)"/>${place(mascot('happy'), 40, 48, 84, 100, -8)}${place(glyph('shield-check', { color: '#22BE93', fill: '#fff', width: 1.8 }), 108, 84, 62, 24)}${sparkle(40, 40, 8, '#FFC53D')}${sparkle(150, 52, 7, '#8B6CFF')}`,
  ),
  'mine_icon_close_round_01.png': picture(
    18,
    18,
    '<circle cx="12" cy="12" r="11" fill="#D3D8DF"/><path d="M8.5 8.5L15.5 15.5M15.5 8.5L8.5 15.5" stroke="#fff" stroke-width="2" stroke-linecap="round"/>',
    { box: [24, 24] },
  ),
  'icon_report_status_1.png': icon('circle-alert', '#FF8A00', 16),
  'icon_report_status_2.png': icon('circle-check', '#27AE60', 16),
  'icon_report_status_3.png': icon('clock', brand.full, 16),
  'icon_report_status_4.png': icon('circle-help', color.grey, 16),
}

const recharge = {
  'bg_recharge_head.webp': purse(180, 150),
  'bg_recharge_top.webp': pageTop(375, 220, ['#FFE0B0', '#FFD0B8', '#FFC9D9']),
  'icon_pay_ali.png': tile('wallet', tone.blue, 28, { inner: 0.62 }),
  'icon_pay_wx.png': tile('message-circle-more', tone.green, 28, { inner: 0.62 }),
  'icon_coin_01.png': coin(24),
}

const into = (dir, list) => Object.fromEntries(Object.entries(list).map(([name, made]) => [dir + name, made]))
const nolo = 'packages/brand_nolo/assets/images/'

export const money = {
  ...into('assets/images/mine/', mine),
  ...into('assets/images/recharge/', recharge),
  ...into(`${nolo}nolo_recharge/`, {
    'bg_recharge_top.webp': purse(180, 150),
    'ic_pay_tip_close.png': icon('x', '#fff', 18),
    'icon_coin_01.png': coin(24),
    'icon_hint.png': icon('circle-help', '#fff', 14),
  }),
  ...into(`${nolo}nolo_sign/`, {
    'bg_dialog_sign_in.webp': picture(309, 440, signBody(119.5, 320.5) + signTop, { scale: 2 }),
    'icon_sign_close.png': whiteClose,
    'icon_sign_in_on.png': mine['quilo_sign_in_on.png'],
    'icon_sign_in_off.png': mine['quilo_sign_in_off.png'],
  }),
  ...into(`${nolo}nolo_vip/`, {
    'bg_vip_bottom_title_true.png': strip(['#FFE3AE', '#F7CE8B']),
    'bg_vip_bottom_title_false.png': strip(['#F3F4F7', '#ECEEF2']),
    'icon_close_grey_01.png': icon('x', color.grey),
    'icon_alipay.png': recharge['icon_pay_ali.png'],
    'icon_wechat.png': recharge['icon_pay_wx.png'],
    'icon_check_yes_vip.png': checked,
    'icon_check_no_vip.png': unchecked,
    'bg_vip_center_top.webp': vipTop,
    'bg_vip_user.webp': picture(
      347,
      120,
      `<defs>${gradient('g', ['#FFF0CF', '#F2BE74'], 20)}</defs><rect width="347" height="120" rx="16" fill="url(#g)"/><g opacity=".3">${glyph('crown', { color: '#B87A2A', fill: '#B87A2A', x: 230, y: 8, size: 104, width: 1 })}</g>`,
      { scale: 2 },
    ),
    'ic_vip_title.png': picture(
      78,
      21,
      word('VIP', { x: 2, y: 3, height: 15, fill: '#8A5212', width: 3, slant: 8 }) +
        glyph('crown', { color: '#8A5212', fill: '#8A521255', x: 44, y: 0, size: 20 }),
    ),
    'icon_vip_privileges.png': picture(
      27,
      10,
      '<path d="M1 5H18" stroke="#C48A3F" stroke-width="1.6" stroke-linecap="round"/><path d="M23 1L27 5L23 9L19 5Z" fill="#C48A3F"/>',
    ),
    'icon_vip_privileges1.png': picture(
      28,
      10,
      '<path d="M10 5H27" stroke="#C48A3F" stroke-width="1.6" stroke-linecap="round"/><path d="M5 1L9 5L5 9L1 5Z" fill="#C48A3F"/>',
    ),
    'icon_vip_coupon_tag.png': icon('ticket', noloBrand.full, 18),
    'bg_vip_center_presenter_beans.png': discount,
  }),
}
