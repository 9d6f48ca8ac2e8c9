import { mascot } from '../mascot.mjs'
import {
  brand,
  color,
  duo,
  glow,
  glyph,
  gradient,
  heart,
  icon,
  picture,
  place,
  sparkle,
  tile,
  tone,
  word,
} from '../style.mjs'
import { checked, greeting, unchecked } from './account.mjs'
import { coin, noloTabPictures, noloTop, pageTop, realPerson, tag, verified } from './common.mjs'

const home = {
  'icon_home_top_title.webp': greeting(80, 28, color.ink, brand.full),
  'icon_location_not_open.png': icon('map-pin-off', '#8A6A00', 16, { width: 2.2 }),
  'icon_home_layout_linear.png': picture(
    34,
    40,
    [0, 14, 28]
      .map(
        (y) =>
          `<rect x="0" y="${y}" width="12" height="11" rx="3" fill="${brand.light}"/><rect x="15" y="${y + 1.5}" width="19" height="3" rx="1.5" fill="#B8BFC8"/><rect x="15" y="${y + 6.5}" width="12" height="3" rx="1.5" fill="#D9DEE4"/>`,
      )
      .join(''),
  ),
  'icon_home_layout_grid.png': picture(
    34,
    40,
    [
      [0, 0],
      [18, 0],
      [0, 21],
      [18, 21],
    ]
      .map(
        ([x, y], at) =>
          `<rect x="${x}" y="${y}" width="16" height="19" rx="4" fill="${at === 0 || at === 3 ? brand.light : '#D9DEE4'}"/>`,
      )
      .join(''),
  ),
  'icon_agreement_checked.png': checked,
  'icon_agreement_unchecked.png': unchecked,
}

const levelSign = (name, colors, deep) =>
  picture(
    50,
    50,
    `<defs>${gradient('g', colors)}</defs>${glow(50, 50, 50, colors[1], 0.5)}<path d="M50 10L84 28V66L50 88L16 66V28Z" fill="url(#g)" stroke="#fff" stroke-width="5" stroke-linejoin="round"/>` +
      `${glyph(name, { color: '#fff', fill: '#ffffff55', x: 29, y: 27, size: 42, width: 1.9 })}${sparkle(82, 18, 8, deep)}${sparkle(16, 80, 6, deep)}`,
    { box: [100, 100] },
  )

/** A sign without a ground: the app lays a coloured tile below it. */
const fact = (name, stroke, fill) =>
  picture(50, 50, glyph(name, { color: stroke, fill, width: 1.8, x: 11, y: 11, size: 28 }))

const strikeUp = picture(
  130,
  65,
  `<defs>${gradient('g', brand.tone, 0)}</defs><path d="M16 4H114Q126 4 126 16V40Q126 52 114 52H72L66.5 60Q65 62 63.5 60L58 52H16Q4 52 4 40V16Q4 4 16 4Z" fill="url(#g)"/>` +
    `<g transform="rotate(-10 34 28)">${glyph('hand', { color: '#fff', fill: '#ffffff40', x: 19, y: 13, size: 30 })}</g>` +
    `<g fill="#fff">${[62, 82, 102].map((x, at) => place(`<path d="${heart}" opacity="${1 - at * 0.2}"/>`, x, 20 - at, 15, 100)).join('')}</g>`,
)

const freeVideo = picture(
  52,
  18,
  `<defs>${gradient('g', tone.sun, 10)}</defs><rect width="52" height="16" rx="8" fill="url(#g)"/><path d="M22 15L26 18L30 15Z" fill="#FFB53D"/>${word('免费', { x: 26, y: 3, height: 10, width: 1.6, fill: '#7A3E00', center: true })}`,
)

const videoCall = picture(
  39,
  36,
  `<g fill="#fff"><rect x="7" y="10" width="18" height="16" rx="4.5"/><path d="M27 16.5L32.2 13Q33.5 12.2 33.5 13.8V22.2Q33.5 23.8 32.2 23L27 19.5Z"/></g>`,
)

// These pictures belong to home pages: first those of both editions, then those of only one.
const profile = {
  'bg_white_video.png': videoCall,
  'icon_caifu_level_light.png': levelSign('gem', tone.blue, '#4D94FF'),
  'icon_meili_level_light.png': levelSign('flower', tone.rose, '#FF4D8D'),
  'icon_free_02.png': freeVideo,
  'icon_home_real_man_yes_ku.png': fact('scan-face', '#fff', '#ffffff33'),
  'icon_home_real_man_no_ku.png': fact('scan-face', color.grey, '#ffffff88'),
  'icon_home_real_name_yes_ku.png': fact('id-card', '#fff', '#ffffff33'),
  'icon_home_real_name_no_ku.png': fact('id-card', color.grey, '#ffffff88'),
  'icon_id_copy.png': icon('copy', color.grey, 12, { width: 2.2 }),
  'icon_location_white.png': icon('map-pin', '#fff', 14, { width: 2.2 }),
  'icon_official.png': tag(25, 15, tone.blue, { name: 'badge-check' }),
  'icon_strike_up.png': strikeUp,
}
const commonProfile = {
  ...profile,
  'icon_home_real_man.png': realPerson(40, 17),
  'ic_home_item_ai.png': tag(25, 15, tone.violet, { text: 'AI' }),
  'ic_my_wish_heart.png': picture(
    30,
    30,
    `<defs>${gradient('g', tone.rose)}</defs>${place(`<path d="${heart}" fill="url(#g)"/>`, 1, 2, 26, 100, -8)}${sparkle(25, 6, 4.5, '#FFC53D')}`,
  ),
  'icon_more_black_01.png': icon('ellipsis'),
  'icon_more_white_01.png': icon('ellipsis', '#fff'),
  'icon_user_pager_ip.png': icon('globe', '#fff', 12, { width: 2.2 }),
  'icon_user_pager_voice_play.png': icon('audio-lines', '#fff', 12, { width: 2.6 }),
  'icon_vip.png': tag(32, 15, ['#FFE9B8', '#F4B860'], { text: 'VIP', shade: '#7A4510' }),
}
const noloProfile = {
  ...profile,
  'icon_home_real_man.png': verified(15),
  'icon_info_home_page.png': icon('sparkles', brand.full, 20),
  'icon_personal.png': icon('user-round', brand.full, 20),
  'icon_sd_anchor.png': tile('radio', tone.rose, 15, { inner: 0.64 }),
}

/** A wide card with a gradient, soft light, and a sign at its right end. */
const card = (width, height, colors, name, paint) =>
  picture(
    width,
    height,
    `<defs>${gradient('g', colors, 10)}<clipPath id="c"><rect width="${width}" height="${height}" rx="12"/></clipPath></defs><g clip-path="url(#c)"><rect width="${width}" height="${height}" fill="url(#g)"/>` +
      `${glow(width * 0.7, 0, height * 1.4, '#FFFFFF', 0.2)}<path d="M0 ${height}Q${width * 0.3} ${height * 0.4} ${width * 0.6} ${height}Z" fill="#fff" opacity=".12"/>` +
      `<g opacity=".12" transform="rotate(-12 ${width * 0.62} ${height / 2})">${glyph(name, { color: paint, fill: paint, x: width * 0.55, y: height * 0.1, size: height * 0.95, width: 1.2 })}</g></g>`,
  )

const vipTitle = (height, paint) =>
  picture(
    height * 3.2,
    height,
    `${glyph('crown', { color: paint, fill: `${paint}66`, x: 0, y: 0.5, size: 21 })}${word('VIP', { x: 27, y: 4, height: 14, fill: paint, width: 2.6, slant: 8 })}`,
    { box: [70.4, 22] },
  )

const entry = (name, colors) => tile(name, colors, 48, { round: false, fill: '#ffffff44' })
const row = (name, stroke, tint) => duo(name, stroke, tint, 24)
const ring = (name, colors, options) => tile(name, colors, 50, options)
const bigRing = (name, fill) =>
  picture(
    80,
    80,
    `<defs>${gradient('g', brand.tone)}</defs>${glow(50, 50, 50, brand.full, 0.5)}<circle cx="50" cy="50" r="38" fill="url(#g)"/>${glyph(name, { color: '#fff', fill, x: 30, y: 30, size: 40 })}`,
    { box: [100, 100] },
  )

const visitorGround = picture(
  45,
  45,
  `<defs>${gradient('g', [brand.mist, '#FF7FA8'])}</defs><circle cx="22.5" cy="22.5" r="21" fill="none" stroke="url(#g)" stroke-width="2"/><circle cx="22.5" cy="22.5" r="18.5" fill="${brand.wash}"/>`,
)

const rechargeTag = picture(
  54,
  25,
  `<defs>${gradient('g', ['#FF7A5C', '#FF2E63'], 0)}</defs><path d="M8 0H46Q54 0 54 8V12Q54 20 46 20H0V8Q0 0 8 0Z" fill="url(#g)"/><path d="M0 20H7L0 25Z" fill="#C41F4B"/>${glyph('gift', { color: '#fff', x: 8, y: 3, size: 14 })}${word('+', { x: 25, y: 5, height: 10, width: 2.6 })}<circle cx="40" cy="10" r="6" fill="#FFD45E" stroke="#F0A500"/>`,
)

const mine = {
  'bg_main_top.webp': pageTop(375, 130, ['#FFD6C7', '#FFE0EE', '#E3DAFF']),
  'bg_vip_mine.png': card(347, 72, ['#FFF0CF', '#F7CE8B'], 'crown', '#B87A2A'),
  'bg_vip_mine_2.png': card(347, 50, ['#5A4A3A', '#2B2420'], 'crown', '#F4CE8B'),
  'bg_real_img.png': card(347, 50, ['#5FE0B7', '#22BE93'], 'scan-face', '#FFFFFF'),
  'icon_mine_vip_title.png': vipTitle(22, '#8A5212'),
  'icon_mine_vip_title_2.png': vipTitle(20, '#F7D9A3'),
  'icon_real_man_mine.png': icon('shield-check', '#fff', 16, { width: 2.2 }),
  'icon_mine_certificate.png': picture(
    54,
    20,
    `<defs>${gradient('g', [brand.wash, brand.pale], 0)}</defs><rect width="54" height="20" rx="10" fill="url(#g)"/>${glyph('scan-face', { color: brand.full, x: 7, y: 3.5, size: 13, width: 2.2 })}${glyph('shield-alert', { color: brand.full, x: 22, y: 3.5, size: 13, width: 2.2 })}${glyph('chevron-right', { color: brand.full, x: 38, y: 4, size: 12, width: 2.6 })}`,
  ),
  'icon_mine_red_package.png': icon('pencil', brand.full, 24, { fill: brand.pale }),
  'icon_mine_my_dynamic.png': entry('aperture', tone.violet),
  'icon_mine_withdraw.png': entry('wallet', tone.sun),
  'icon_mine_recharge.png': entry('coins', brand.tone),
  'icon_msg_visitor.png': tile('footprints', tone.rose, 36),
  'icon_msg_visitor_love.png': picture(
    14,
    12,
    place(`<path d="${heart}" fill="#FF3B5F" stroke="#fff" stroke-width="9"/>`, 0.2, -0.8, 13.6, 100),
    { scale: 4 },
  ),
  'bg_visit_header.png': visitorGround,
  'icon_first_recharge_tag.png': rechargeTag,
  'icon_mine_sign_in.png': row('calendar-check', brand.full, brand.pale),
  'icon_mine_report.png': row('flag', '#FF8A1F', '#FFEBCF'),
  'icon_mine_user_level.png': row('trophy', '#F0A500', '#FFF2CC'),
  'icon_mine_user_score.png': row('badge-check', '#22BE93', '#D5F7EC'),
  'icon_mine_service.png': row('headphones', '#4D94FF', '#DFEDFF'),
  'icon_mine_operation_custom.png': row('message-circle-heart', brand.full, brand.pale),
  'icon_mine_setting.png': row('settings', '#7B8494', '#E9EDF3'),
  'icon_arrow_home_page.png': icon('chevron-right', '#B8BFC8', 16),
  'icon_arrow_msg_setting.png': icon('chevron-right', '#B8BFC8', 22),
  'icon_arrow_right_black_01.png': picture(
    7,
    12,
    '<path d="M1.2 1.2L5.8 6L1.2 10.8" fill="none" stroke="#999" stroke-width="1.6" stroke-linecap="round" stroke-linejoin="round"/>',
    { scale: 4 },
  ),
  'icon_eld_chat.png': icon('message-circle-heart', '#7F7FFE', 16, { width: 2.2 }),
  'bg_level_top.png': picture(
    362,
    170,
    `${glow(300, 30, 120, '#FFFFFF', 0.4)}${glow(40, 130, 110, '#FFFFFF', 0.2)}<g transform="rotate(10 304 50)" opacity=".55">${glyph('trophy', { color: '#fff', fill: '#ffffff55', x: 264, y: 10, size: 80, width: 1 })}</g>${sparkle(250, 30, 7)}${sparkle(348, 80, 5)}${sparkle(112, 26, 5)}`,
    { scale: 3 },
  ),
  'icon_change_01.png': icon('refresh-cw', '#fff', 16, { width: 2.2 }),
  'icon_record_voice.png': bigRing('mic', '#ffffff55'),
  'icon_voice_doing.png': bigRing('audio-lines', 'none'),
  'icon_record_play.png': bigRing('play', '#fff'),
  'icon_record_cancel.png': ring('undo-2', tone.grey),
  'icon_record_apply.png': ring('check', tone.mint),
  'icon_voice_pause.png': icon('pause', '#fff', 21, { fill: '#fff' }),
  'icon_voice_start.png': icon('play', '#fff', 21, { fill: '#fff' }),
  'task-bg.png': pageTop(
    375,
    300,
    // The colours are deep enough for the white title.
    [brand.full, '#E85C8E', color.violet],
    '#F7FAFC',
    place(mascot('wink'), 290, 14, 56, 100, 10) + sparkle(272, 44, 6) + sparkle(356, 24, 5),
  ),
}

const inBothMines = [
  'bg_visit_header.png',
  'icon_first_recharge_tag.png',
  'icon_arrow_right_black_01.png',
  'icon_mine_certificate.png',
  'icon_mine_my_dynamic.png',
  'icon_mine_operation_custom.png',
  'icon_mine_recharge.png',
  'icon_mine_red_package.png',
  'icon_mine_report.png',
  'icon_mine_service.png',
  'icon_mine_setting.png',
  'icon_mine_user_level.png',
  'icon_mine_user_score.png',
  'icon_mine_withdraw.png',
  'icon_msg_visitor.png',
  'icon_msg_visitor_love.png',
  'icon_real_man_mine.png',
]

const noloMine = {
  ...Object.fromEntries(inBothMines.map((name) => [name, mine[name]])),
  'bg_main_top.webp': noloTop(130),
  'bg_vip_mine.webp': card(347, 64, ['#FFF0CF', '#F7CE8B'], 'crown', '#B87A2A'),
  'bg_vip_mine_2.webp': card(347, 45, ['#5A4A3A', '#2B2420'], 'crown', '#F4CE8B'),
  'bg_real_man_mine.webp': card(347, 47, ['#5FE0B7', '#22BE93'], 'scan-face', '#FFFFFF'),
  'icon_mine_vip_title.webp': mine['icon_mine_vip_title.png'],
  'icon_mine_vip_title_2.webp': mine['icon_mine_vip_title_2.png'],
  'icon_mine_right_vip.png': icon('chevron-right', '#F7D9A3', 12, { width: 2.6 }),
  'bg_sign_in_title.png': rechargeTag,
  'icon_mine_sign_award.png': picture(
    42,
    16,
    `<defs>${gradient('g', ['#FFB52B', '#FF7A3D'], 0)}</defs><path d="M7 0H35A6.5 6.5 0 0 1 35 13H24L21 16L18 13H7A6.5 6.5 0 0 1 7 0Z" fill="url(#g)"/>`,
  ),
  'icon_mine_sign_logo_2.png': coin(30),
}

const noloCommon = {
  ...noloTabPictures,
  'bg_dialog.webp': pageTop(285, 122, ['#FFE3D2', '#FFDDD6', '#FFCFDD']),
  'bg_main_top.webp': noloTop(130),
  'icon_ai.png': commonProfile['ic_home_item_ai.png'],
  'icon_back_black_01.png': icon('chevron-left'),
  'icon_back_white_01.png': icon('chevron-left', '#fff'),
  'icon_more_black_01.png': icon('ellipsis'),
  'icon_more_white_01.png': icon('ellipsis', '#fff'),
  'icon_vip.png': commonProfile['icon_vip.png'],
}

const noloHome = {
  'icon_home_filter.png': icon('sliders-horizontal', '#777', 20),
  'icon_home_real_man.png': realPerson(38, 15),
  'icon_location_not_open.png': home['icon_location_not_open.png'],
  'icon_no_data_01.png': picture(
    60,
    60,
    place(mascot('asleep', { colors: ['#E3E8EF', '#C3CBD6'] }), 4, 4, 52, 100),
  ),
}

const into = (dir, list) => Object.fromEntries(Object.entries(list).map(([name, made]) => [dir + name, made]))
const nolo = 'packages/brand_nolo/assets/images/'

export const people = {
  ...into('assets/images/friends/', home),
  ...into('assets/images/user_home/', commonProfile),
  ...into('assets/images/mine/', mine),
  ...into(`${nolo}common/`, noloCommon),
  ...into(`${nolo}nolo_home/`, noloHome),
  ...into(`${nolo}nolo_personal/`, noloProfile),
  ...into(`${nolo}nolo_mine/`, noloMine),
}
