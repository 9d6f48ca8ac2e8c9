import { limb, mascot } from '../mascot.mjs'
import {
  blur,
  brand,
  color,
  glow,
  glyph,
  gradient,
  heart,
  icon,
  picture,
  place,
  radial,
  sparkle,
  tile,
  tone,
  word,
} from '../style.mjs'

import { noloTabs, rest, tabs } from '../tabs.mjs'

const dir = 'assets/images/common/'

/** The logo: a heart with a face, on a tile. */
export const logo = (size, colors = [brand.light, brand.full, brand.deep], radius = 23) =>
  picture(
    size,
    size,
    `<defs>${gradient('tile', colors, 60)}${radial(
      'shine',
      [
        ['#fff', 0.38],
        ['#fff', 0],
      ],
      [0.25, 0.1, 0.75],
    )}${blur('soft', 2.5)}</defs>` +
      `<rect width="100" height="100" rx="${radius}" fill="url(#tile)"/><rect width="100" height="100" rx="${radius}" fill="url(#shine)"/>` +
      `<g transform="translate(19 21) scale(.62)"><path d="${heart}" fill="#3A1030" opacity=".28" filter="url(#soft)" transform="translate(0 6)"/>` +
      `<path d="${heart}" fill="#fff"/>` +
      `<g fill="none" stroke="${colors[1]}" stroke-width="7" stroke-linecap="round"><path d="M34 36V42M66 36V42M35 54Q50 69 65 54"/></g></g>` +
      `<circle cx="80" cy="24" r="7" fill="#FFE08A"/>`,
    { box: [100, 100] },
  )

export const cloud = (x, y, s, fill = '#fff', opacity = 1) =>
  `<path transform="translate(${x} ${y}) scale(${s})" d="M14 40C5 40 0 34 0 27C0 20 6 15 12 15C14 6 22 0 31 0C41 0 48 6 51 14C60 13 68 18 68 27C68 35 62 40 54 40Z" fill="${fill}" opacity="${opacity}"/>`

const scene = (inside, ground = brand.wash) =>
  `<defs>${radial('ground', [ground, [ground, 0]], [0.5, 0.5, 0.5])}${gradient('cloud', ['#fff', '#E6EDF7'], 90)}${blur('soft', 3)}</defs>` +
  `<circle cx="85" cy="82" r="78" fill="url(#ground)"/>${inside}`

const noData = picture(
  170,
  170,
  scene(
    `<path d="M126 26a17 17 0 1 0 15 25a14 14 0 0 1-15-25Z" fill="#FFD98A"/>${sparkle(34, 40, 6, brand.mist)}${sparkle(148, 84, 5, '#D9CCFF')}${sparkle(52, 22, 3.5, '#D9CCFF')}` +
      `<ellipse cx="85" cy="146" rx="56" ry="6" fill="#E9B7A8" opacity=".5" filter="url(#soft)"/>` +
      cloud(20, 98, 1.05, brand.pale) +
      place(mascot('asleep'), 47, 44, 76, 100, -8) +
      cloud(12, 108, 0.82, 'url(#cloud)') +
      cloud(72, 102, 1.08, 'url(#cloud)') +
      word('z', { x: 122, y: 78, height: 8, fill: color.violet, width: 2.6 }) +
      word('z', { x: 132, y: 62, height: 11, fill: color.violet, width: 2.4 }),
  ),
)

const netError = picture(
  170,
  170,
  scene(
    `${cloud(18, 34, 0.6, 'url(#cloud)')}${cloud(112, 26, 0.52, 'url(#cloud)')}${sparkle(140, 74, 5, '#BFD6FF')}${sparkle(30, 84, 4, '#D9CCFF')}` +
      `<ellipse cx="85" cy="146" rx="50" ry="6" fill="#B7C4E0" opacity=".55" filter="url(#soft)"/>` +
      `<g fill="none" stroke="#8FA6D8" stroke-width="5" stroke-linecap="round"><path d="M0 132C16 150 32 120 46 116M170 126C150 150 138 118 126 112"/></g>` +
      `<g transform="translate(118 104) rotate(24)"><rect width="20" height="15" rx="5" fill="#6E8BD0"/><path d="M-6 4.5H1M-6 10.5H1" stroke="#6E8BD0" stroke-width="3" stroke-linecap="round"/></g>` +
      `<g transform="translate(37 108) rotate(-18)"><rect width="20" height="15" rx="5" fill="#8B6CFF"/><circle cx="14" cy="5" r="1.6" fill="#fff"/><circle cx="14" cy="10" r="1.6" fill="#fff"/></g>` +
      place(mascot('sad', { limbs: limb('M41 74L39 100H34M59 74L61 100H66') }), 43, 46, 84, 100) +
      '<g fill="none" stroke="#FFB53D" stroke-width="3.5" stroke-linecap="round" stroke-linejoin="round"><path d="M84 16L78 28H90L84 40"/></g>',
    '#EAF1FF',
  ),
)

/** A soft coloured sky for the top of a page, fading into the page's white. */
export function pageTop(width, height, [left, middle, right], fade = '#fff', extra = '') {
  return picture(
    width,
    height,
    `<defs>${gradient('across', [left, middle, right], 0)}${gradient(
      'fade',
      [
        [fade, 0],
        [fade, 0.25],
        [fade, 1],
      ],
      90,
    )}${blur('soft', width / 12)}</defs>` +
      `<rect width="${width}" height="${height}" fill="url(#across)"/>` +
      `<circle cx="${width * 0.85}" cy="${height * 0.1}" r="${width * 0.2}" fill="#fff" opacity=".5" filter="url(#soft)"/>` +
      `<circle cx="${width * 0.2}" cy="${height * 0.2}" r="${width * 0.16}" fill="${right}" opacity=".7" filter="url(#soft)"/>` +
      `${extra}<rect width="${width}" height="${height}" fill="url(#fade)"/>`,
    { scale: 2 },
  )
}

/** The light at the top of the `nolo` edition's pages: rings around a sun in the corner. */
export const noloTop = (height) =>
  pageTop(
    375,
    height,
    ['#FFDCC2', '#FFD0C4', '#FFB9AE'],
    '#fff',
    `<g fill="none" stroke="#fff" stroke-width="12" opacity=".28">${[36, 72, 108, 144]
      .map((radius) => `<circle cx="345" cy="8" r="${radius}"/>`)
      .join('')}</g>`,
  )

/** The default portrait: head and shoulders of a person. */
export const defaultHead = (size, ground, hair, shirt, long) =>
  picture(
    size,
    size,
    `<defs>${gradient('g', ground)}<clipPath id="c"><rect width="100" height="100"/></clipPath></defs><g clip-path="url(#c)"><rect width="100" height="100" fill="url(#g)"/>` +
      (long
        ? `<path d="M26 44C26 20 36 13 50 13S74 20 74 44C74 60 80 66 78 78H22C20 66 26 60 26 44Z" fill="${hair}"/>`
        : '') +
      `<path d="M14 104C14 84 30 77 50 77S86 84 86 104Z" fill="${shirt}"/><path d="M42 62H58V76Q50 86 42 76Z" fill="#F4C3A6"/>` +
      `<ellipse cx="50" cy="47" rx="17.5" ry="20" fill="#FFDCC4"/>` +
      (long
        ? `<path d="M31 46C30 28 38 20 51 20S70 29 69 46C64 42 60 36 58 30C52 38 42 42 31 46Z" fill="${hair}"/>`
        : `<path d="M31 44C27 26 38 15 52 16C66 16 73 28 69 44C66 40 66 36 65 33C56 35 44 34 38 30C35 34 33 38 31 44Z" fill="${hair}"/>`) +
      '<g fill="#4A3230"><circle cx="43.5" cy="49" r="2"/><circle cx="56.5" cy="49" r="2"/></g><path d="M45 57.5Q50 62 55 57.5" fill="none" stroke="#C9655A" stroke-width="2" stroke-linecap="round"/>' +
      '<g fill="#FF8A8A" opacity=".4"><ellipse cx="38.5" cy="55" rx="3.5" ry="2.2"/><ellipse cx="61.5" cy="55" rx="3.5" ry="2.2"/></g></g>',
    { box: [100, 100] },
  )

/** A small pill that stands beside a name, with a glyph, a drawn word, or both. */
export function tag(width, height, colors, { name, text, shade = '#fff', slant = 8 } = {}) {
  const unit = height / 15
  const middle = name && text ? width / 2 + 6 * unit : width / 2
  return picture(
    width,
    height,
    `<defs>${gradient('g', colors, 20)}</defs><rect width="${width}" height="${height}" rx="${height / 2}" fill="url(#g)"/>` +
      (name
        ? glyph(name, {
            color: shade,
            x: text ? 3 * unit : width / 2 - 5.5 * unit,
            y: 2 * unit,
            size: 11 * unit,
            width: 2.4,
          })
        : '') +
      (text
        ? word(text, {
            x: middle,
            y: 4.2 * unit,
            height: 6.8 * unit,
            fill: shade,
            width: 2.6,
            center: true,
            slant,
          })
        : ''),
    { scale: 4 },
  )
}

/** The pill of a person whose portrait was checked: a smiling face in a frame, and a tick. */
export const realPerson = (width, height, colors = tone.mint, mark = 'check') =>
  picture(
    width,
    height,
    `<defs>${gradient('g', colors, 20)}</defs><rect width="${width}" height="${height}" rx="${height / 2}" fill="url(#g)"/>` +
      glyph('scan-face', {
        color: '#fff',
        x: width / 2 - height * 0.86,
        y: height * 0.11,
        size: height * 0.78,
        width: 2.3,
      }) +
      glyph(mark, {
        color: '#fff',
        x: width / 2 + height * 0.06,
        y: height * 0.14,
        size: height * 0.72,
        width: 3.2,
      }),
    { scale: 4 },
  )

export const coin = (size, scale = 4) =>
  picture(
    size,
    size,
    `<defs>${gradient('rim', ['#FFE27A', '#FFA41C'])}${gradient('face', ['#FFC93D', '#FFB020'])}</defs>` +
      `<circle cx="50" cy="50" r="48" fill="url(#rim)"/><circle cx="50" cy="50" r="37" fill="url(#face)" stroke="#F08C00" stroke-opacity=".35" stroke-width="2"/>` +
      `<path d="${heart}" transform="translate(27 28) scale(.46)" fill="#FFF3C4"/><path d="M20 34A34 34 0 0 1 38 18" fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round" opacity=".8"/>`,
    { box: [100, 100], scale },
  )

const upgradeHeader = picture(
  282,
  126.5,
  `<defs>${gradient('sky', [brand.light, brand.full, brand.deep], 30)}<clipPath id="c"><path d="M0 12Q0 0 12 0H270Q282 0 282 12V126.5H0Z"/></clipPath></defs><g clip-path="url(#c)">` +
    `<rect width="282" height="127" fill="url(#sky)"/>${glow(232, 20, 70, '#FFD08A', 0.8)}${glow(40, 110, 80, '#FF3D7F', 0.6)}` +
    `${sparkle(52, 30, 7)}${sparkle(220, 74, 5)}${sparkle(96, 60, 4, '#FFE3A6')}${sparkle(250, 40, 3.5, '#FFE3A6')}` +
    `<g transform="translate(141 58) rotate(32)"><path d="M-9 30Q0 66 9 30Z" fill="#FFC53D"/><path d="M-5 30Q0 50 5 30Z" fill="#fff"/><path d="M-17 12L-27 34L-12 28ZM17 12L27 34L12 28Z" fill="#8B6CFF"/><path d="M0-46C18-30 20-2 13 30H-13C-20-2-18-30 0-46Z" fill="#fff"/><path d="M0-46C9-38 14-28 15.5-17H-15.5C-14-28-9-38 0-46Z" fill="${brand.mist}"/><circle cy="-3" r="8.5" fill="#7CC4FF" stroke="#E4ECF5" stroke-width="3.5"/></g>` +
    `${cloud(-10, 92, 1.1)}${cloud(60, 104, 0.9, '#fff', 0.85)}${cloud(150, 100, 1.1, '#fff', 0.9)}${cloud(220, 90, 1.2)}</g>`,
)

const dialogTop = pageTop(285, 122, [brand.pale, '#FFE6F1', '#E5DCFF'])

const idCard = picture(
  150,
  80,
  `<defs>${gradient('card', ['#A6C8FF', '#6F8DFF'], 40)}${gradient('shield', brand.tone)}${blur('soft', 3)}</defs><ellipse cx="75" cy="74" rx="46" ry="4" fill="#8093C9" opacity=".35" filter="url(#soft)"/>` +
    `<rect x="28" y="12" width="86" height="58" rx="10" fill="url(#card)"/><rect x="37" y="23" width="26" height="30" rx="6" fill="#fff" opacity=".9"/><circle cx="50" cy="34" r="5.5" fill="${brand.mist}"/><path d="M40.5 50C41 43 45 41.5 50 41.5S59 43 59.5 50Z" fill="${brand.light}"/>` +
    `<g stroke="#fff" stroke-width="4" stroke-linecap="round"><path d="M72 28H102M72 38H96M72 48H86M38 61H80" opacity=".75"/></g>` +
    `<path d="M110 36C116 36 121 34 125 31C129 34 134 36 140 36V52C140 62 133 68 125 71C117 68 110 62 110 52Z" fill="url(#shield)" stroke="#fff" stroke-width="3"/><path d="M118 51L123.5 56.5L133 46" fill="none" stroke="#fff" stroke-width="4" stroke-linecap="round" stroke-linejoin="round"/>`,
)

const placeholder = picture(
  70,
  70,
  `<rect width="100" height="100" fill="#EFF2F6"/><path d="${heart}" transform="translate(25 26) scale(.5)" fill="#D5DBE3"/><g fill="none" stroke="#EFF2F6" stroke-width="3.5" stroke-linecap="round"><path d="M42 43V46.5M58 43V46.5M43 53Q50 59 57 53"/></g>`,
  { box: [100, 100] },
)

const play = (size) =>
  picture(
    size,
    size,
    `<circle cx="50" cy="50" r="46" fill="#000" opacity=".38"/><circle cx="50" cy="50" r="45" fill="none" stroke="#fff" stroke-opacity=".9" stroke-width="5"/><path d="M41 33.5Q41 29.5 44.5 31.5L69 47Q72 50 69 53L44.5 68.5Q41 70.5 41 66.5Z" fill="#fff"/>`,
    {
      box: [100, 100],
    },
  )

const closeDot = (size, ground, cross) =>
  picture(
    size,
    size,
    `<circle cx="12" cy="12" r="11" fill="${ground}"/><path d="M8.5 8.5L15.5 15.5M15.5 8.5L8.5 15.5" stroke="${cross}" stroke-width="2" stroke-linecap="round"/>`,
    { box: [24, 24] },
  )

export const verified = (size, colors = tone.mint) =>
  picture(
    size,
    size,
    `<defs>${gradient('g', colors)}</defs><path d="M12 1.5C14 3.2 17.5 4 21 4V11.5C21 17 17.3 21 12 22.8C6.7 21 3 17 3 11.5V4C6.5 4 10 3.2 12 1.5Z" fill="url(#g)"/><path d="M7.8 12L10.8 15L16.3 9.3" fill="none" stroke="#fff" stroke-width="2.4" stroke-linecap="round" stroke-linejoin="round"/>`,
    { box: [24, 24], scale: 4 },
  )

export const maleHead = defaultHead(116, ['#D6ECFF', '#9CCBFF'], '#4A3A3A', '#5B8DEF', false)
export const femaleHead = defaultHead(116, ['#FFE3E8', '#FFB8C9'], '#6B3F3A', '#FF7A8A', true)

/** A tab's icon at rest, for when its animation is missing. */
const tab = ({ body, detail }) =>
  picture(
    30,
    30,
    `<g fill="none" stroke="${rest}" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"><path d="${body}"/><path d="${detail}"/></g>`,
  )
const tabPictures = (signs) =>
  Object.fromEntries(Object.entries(signs).map(([name, parts]) => [`tab_${name}.png`, tab(parts)]))
export const noloTabPictures = tabPictures(noloTabs)

const pictures = {
  ...tabPictures(tabs),
  'ic_launcher.png': logo(72),
  'logo.png': logo(72),
  'splash.png': logo(96),
  'icon_back_black_01.png': icon('chevron-left'),
  'icon_back_white.png': icon('chevron-left', '#fff'),
  'icon_back_white_01.png': icon('chevron-left', '#fff'),
  'icon_close_white_02.png': icon('x', '#fff', 25),
  'icon_close_grey_05.png': icon('x', color.grey, 18),
  'icon_close_round_02.png': closeDot(24, '#00000033', '#fff'),
  'icon_more_white.png': icon('ellipsis', '#fff'),
  'icon_arrow_down_2.png': icon('chevron-down', color.grey, 16),
  'ic_right_arrow.png': icon('chevron-right', '#fff', 12, { width: 2.6 }),
  'icon_forward_grey_02.png': icon('chevron-right', '#B8BFC8', 16),
  'ic_phone_login_clear.png': closeDot(20, '#D3D8DF', '#fff'),
  'icon_no_data.png': noData,
  'icon_net_error.png': netError,
  'bg_main_top.webp': pageTop(375, 130, ['#FFD6C7', '#FFE0EE', '#E3DAFF']),
  'bg_login_top2.webp': pageTop(
    375,
    150,
    ['#FFC4B0', '#FFCFE2', '#D9CCFF'],
    '#fff',
    sparkle(320, 46, 7) + sparkle(60, 90, 5) + sparkle(290, 82, 4),
  ),
  'bg_dialog.webp': dialogTop,
  'bg_dialog_real_name.png': idCard,
  'bg_upgrade_header.png': upgradeHeader,
  // A view stretches the middle of this picture, from (36, 30) to (52, 38).
  'bg_nine_white.png': picture(
    88,
    68,
    `<defs>${blur('soft', 4)}</defs><rect x="10" y="11" width="68" height="48" rx="16" fill="#5B6B8C" opacity=".16" filter="url(#soft)"/><rect x="8" y="6" width="72" height="54" rx="16" fill="#fff"/>`,
    { scale: 1 },
  ),
  'ic_home_filter.png': icon('sliders-horizontal', '#777', 13, { width: 2.2 }),
  'ic_home_item_ai.png': tag(25, 15, tone.violet, { text: 'AI' }),
  'ic_vip.png': tag(38, 15, ['#FFE9B8', '#F4B860'], { name: 'crown', text: 'VIP', shade: '#7A4510' }),
  'icon_home_real_man.png': realPerson(38, 15),
  'icon_dynamic_real_man.png': realPerson(38, 15),
  'icon_real_people_home_page.png': verified(16),
  'icon_sex_female.png': icon('venus', '#FF7DB0', 10, { width: 3 }),
  'icon_sex_male.png': icon('mars', '#4DB8FF', 10, { width: 3 }),
  'icon_female_sel.png': icon('venus', '#fff', 20, { width: 2.4 }),
  'icon_female_sel_false.png': icon('venus', '#B8BFC8', 20, { width: 2.4 }),
  'icon_male_sel.png': icon('mars', '#fff', 20, { width: 2.4 }),
  'icon_male_sel_false.png': icon('mars', '#B8BFC8', 20, { width: 2.4 }),
  'icon_default_head.png': placeholder,
  'icon_fill_default_header.webp': femaleHead,
  'icon_fill_default_header_male.webp': maleHead,
  'icon_photography.png': tile('camera', brand.tone, 28, { inner: 0.58 }),
  'icon_nickname_random.png': icon('dices', color.grey, 24),
  'icon_location.png': icon('map-pin', color.grey, 11, { width: 2.2 }),
  'icon_topic_tag_dynamic.png': tile('hash', tone.violet, 20, { inner: 0.6 }),
  'icon_message_system.png': tile('bell', brand.tone, 50, { fill: '#ffffff55' }),
  'icon_message_friend.png': tile('users-round', tone.violet, 50, { fill: '#ffffff55' }),
  'icon_message_comment.png': tile('message-circle-more', tone.blue, 50, { fill: '#ffffff33' }),
  'icon_message_praise.png': tile('heart', tone.rose, 50, { fill: '#ffffff66' }),
  'icon_msg_visitor_message.webp': tile('footprints', tone.sun, 64, { fill: '#ffffff44' }),
  'icon_video_play.png': play(24),
  'icon_eld_recommend_play.png': play(40),
  'icon_go_to_video.png': play(40),
  'icon_free_03.png': picture(
    42,
    20,
    `<defs>${gradient('g', tone.sun, 10)}</defs><path d="M10 0H32Q42 0 42 10T32 20H0V10Q0 0 10 0Z" fill="url(#g)"/>${word('免费', { x: 21, y: 5, height: 10, width: 1.6, fill: '#7A3E00', center: true })}`,
  ),
  'icon_coin.png': coin(24),
  'logo_placeholder_medium.png': placeholder,
  'bg_msg_strike_up.png': pageTop(345, 60, [brand.pale, '#FFE9F2', '#EFE8FF']),
}

export const common = Object.fromEntries(Object.entries(pictures).map(([name, made]) => [dir + name, made]))
