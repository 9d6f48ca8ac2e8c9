import { filmSources } from '../films/loginFilm.mjs'
import { mascot } from '../mascot.mjs'
import {
  brand,
  duo,
  glow,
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
} from '../style.mjs'
import { cloud, femaleHead, logo, noloTop, verified } from './common.mjs'

const dir = 'assets/images/login/'

export const hello =
  // The word "hello" in handwriting, on a grid 150 wide and 52 high.
  'M6 46V8M6 33Q12 22 19 22Q26 22 26 33V46M38 34.5H58Q58 22.5 48 22.5T38 34.5T48 46.5Q54 46.5 57 42.5M70 8V46M82 8V46M105 22.5Q93.5 22.5 93.5 34.5T105 46.5T116.5 34.5T105 22.5Z'

/** The handwritten greeting, which stands where other apps have their name, so that any edition can use it. */
export const greeting = (width, height, paint, accent) =>
  picture(
    width,
    height,
    `<g transform="translate(2 0)"><path d="${hello}" fill="none" stroke="${paint}" stroke-width="6.4" stroke-linecap="round" stroke-linejoin="round"/>${place(`<path d="${heart}" fill="${accent}"/>`, 122, 2, 24, 100, 12)}</g>`,
    { box: [150, 54] },
  )

const check = (on, off, chosen, size = 16) =>
  chosen
    ? picture(
        size,
        size,
        `<defs>${gradient('g', on)}</defs><circle cx="12" cy="12" r="11" fill="url(#g)"/><path d="M7.3 12.3L10.7 15.6L16.8 8.9" fill="none" stroke="#fff" stroke-width="2.4" stroke-linecap="round" stroke-linejoin="round"/>`,
        { box: [24, 24], scale: 4 },
      )
    : picture(
        size,
        size,
        `<circle cx="12" cy="12" r="10.2" fill="#fff" fill-opacity=".4" stroke="${off}" stroke-width="1.6"/>`,
        { box: [24, 24], scale: 4 },
      )

export const checked = check(brand.tone, '', true)
export const unchecked = check(brand.tone, '#B5BCC6', false)

const couple = picture(
  375,
  420,
  `<defs>${gradient('sky', [brand.mist, '#FFC7D9', '#FFE9F0'], 75)}${gradient(
    'fade',
    [
      ['#FFF3F6', 0],
      ['#FFF3F6', 0],
      ['#FFF3F6', 1],
    ],
    90,
  )}</defs><rect width="375" height="420" fill="url(#sky)"/>` +
    `${glow(300, 60, 150, '#FFE3A6')}${glow(50, 220, 170, '#E3D6FF')}${glow(330, 280, 140, '#FF9DBB', 0.7)}` +
    '<g fill="none" stroke="#fff" stroke-opacity=".55" stroke-width="2" stroke-dasharray="2 9" stroke-linecap="round"><path d="M40 150C120 40 240 60 330 160M70 300C150 350 260 340 320 250"/></g>' +
    place(mascot('wink', { id: 'one' }), 88, 118, 118, 100, -12) +
    place(mascot('happy', { id: 'two', colors: ['#C9B8FF', '#8B6CFF'] }), 192, 142, 96, 100, 12) +
    `${sparkle(70, 90, 11)}${sparkle(306, 118, 8)}${sparkle(210, 84, 7, '#FFF3C4')}${sparkle(58, 262, 7, '#FFF3C4')}${sparkle(318, 216, 10)}` +
    `${place(`<path d="${heart}" fill="#fff" opacity=".75"/>`, 276, 64, 26, 100, 14)}${place(`<path d="${heart}" fill="#fff" opacity=".6"/>`, 36, 190, 20, 100, -18)}${place(`<path d="${heart}" fill="#fff" opacity=".6"/>`, 160, 66, 16, 100, 8)}` +
    '<rect width="375" height="420" fill="url(#fade)"/>',
  { scale: 2 },
)

/** The picture of the welcome page: evening over a small warm island, where two hearts wait. */
const welcome = picture(
  375,
  812,
  `<defs>${gradient('sky', ['#FF9E8A', '#FFC7B0', '#FFE9CF'], 90)}${gradient('sea', ['#FFB6A6', '#E79CC0', '#A58BE0'], 90)}${gradient('sand', ['#FFF0D2', '#FFD49E'], 90)}</defs><rect width="375" height="812" fill="url(#sky)"/>` +
    `${glow(187, 470, 230, '#FFF6DC', 0.95)}<circle cx="187" cy="470" r="62" fill="#FFF9EA"/>` +
    `${[
      [20, 120, 1.1, 0.5],
      [250, 170, 1.3, 0.55],
      [90, 250, 0.8, 0.4],
      [300, 60, 0.7, 0.4],
    ]
      .map(([x, y, s, o]) => cloud(x, y, s, '#fff', o))
      .join('')}` +
    '<rect y="500" width="375" height="312" fill="url(#sea)"/><g stroke="#FFF3E0" stroke-width="3" stroke-linecap="round" opacity=".75"><path d="M140 514H236M156 528H220M120 544H180M200 546H262M166 562H212M60 590H110M270 600H330M30 660H70M300 680H350M90 740H150M230 760H290"/></g>' +
    '<ellipse cx="190" cy="668" rx="150" ry="24" fill="#7F66C4" opacity=".35"/><path d="M44 660C70 606 130 588 190 588S310 606 336 660Q190 690 44 660Z" fill="url(#sand)"/><path d="M74 624C110 596 150 588 190 588C160 604 130 616 74 624Z" fill="#8FD3A8"/>' +
    '<g transform="translate(98 612)"><path d="M0 0C-8 -50 0 -92 22 -128" fill="none" stroke="#A8714C" stroke-width="9" stroke-linecap="round"/><g transform="translate(22 -128)">' +
    `${[-50, -8, 34, 120, 168, 212].map((turn, at) => `<path d="M0 0Q32 -26 72 4Q34 -6 0 0Z" fill="${at % 2 ? '#4FAF82' : '#6CC797'}" transform="rotate(${turn})"/>`).join('')}</g></g>` +
    place(mascot('happy', { id: 'one' }), 158, 542, 62, 100, -8) +
    place(mascot('wink', { id: 'two', colors: ['#C9B8FF', '#8B6CFF'] }), 214, 550, 54, 100, 9) +
    `${sparkle(70, 330, 7)}${sparkle(310, 300, 8)}${sparkle(250, 380, 5)}`,
  { scale: 2 },
)

const chatApp = (paint, size = 20) =>
  picture(
    size,
    size,
    `<path d="M9.5 3.5C4.9 3.5 1.5 6.5 1.5 10C1.5 12 2.6 13.8 4.3 15L3.6 17.3L6.4 16C7.4 16.3 8.4 16.5 9.5 16.5" fill="${paint}"/><path d="M9.5 3.5C14 3.5 17.5 6.3 17.5 9.6C12.5 9.6 9.3 12.7 9.7 16.5C5 16.5 1.5 13.5 1.5 10S4.9 3.5 9.5 3.5Z" fill="${paint}"/><path d="M16.8 10.8C20.3 10.8 22.8 13 22.8 15.7C22.8 17.2 22 18.5 20.8 19.4L21.3 21.2L19.2 20.2C18.4 20.5 17.6 20.6 16.8 20.6C13.3 20.6 10.8 18.4 10.8 15.7S13.3 10.8 16.8 10.8Z" fill="${paint}"/>`,
    { box: [24, 24] },
  )

/** A wide picture of a face or a card that is being checked. */
const banner = (name, colors) =>
  picture(
    316,
    120,
    `<defs>${gradient('g', colors, 20)}<clipPath id="c"><rect width="316" height="120" rx="12"/></clipPath></defs>` +
      `<g clip-path="url(#c)"><rect width="316" height="120" fill="url(#g)"/>` +
      `<circle cx="158" cy="60" r="92" fill="#fff" opacity=".1"/><circle cx="158" cy="60" r="62" fill="#fff" opacity=".16"/></g>` +
      `${glyph(name, { color: '#fff', fill: '#ffffff44', x: 122, y: 24, size: 72, width: 1.6 })}` +
      `${sparkle(92, 34, 7)}${sparkle(232, 82, 9)}${sparkle(246, 30, 5, '#fff', 0.7)}`,
  )

const common = {
  'login_bg.png': couple,
  'bg_login.png': couple,
  'bg_welcome.png': welcome,
  'login_title.png': greeting(150, 54, brand.full, '#FFC24B'),
  'login_logo.png': logo(72),
  'login_wx.png': chatApp('#fff'),
  'icon_agreement_checked.png': checked,
  'icon_agreement_unchecked.png': check(brand.tone, '#C2A9A9', false),
}

const nolo = {
  'bg_login.webp': { wall: filmSources() },
  'icon_login_wx.png': chatApp('#fff', 22),
  'icon_login_app_title.webp': greeting(162, 58, '#fff', '#fff'),
  'icon_agreement_checked.png': check(noloBrand.tone, '', true),
  'icon_agreement_unchecked.png': check(noloBrand.tone, '#FFFFFF', false),
  'bg_main_top.webp': noloTop(180),
  'icon_back_black_01.png': icon('chevron-left'),
  'icon_register_close.png': picture(
    20,
    20,
    '<circle cx="12" cy="12" r="11" fill="#D3D8DF"/><path d="M8.5 8.5L15.5 15.5M15.5 8.5L8.5 15.5" stroke="#fff" stroke-width="2" stroke-linecap="round"/>',
    { box: [24, 24] },
  ),
  'icon_male_sel.png': icon('mars', '#fff', 20, { width: 2.4 }),
  'icon_male_sel_false.png': icon('mars', '#B8BFC8', 20, { width: 2.4 }),
  'icon_female_sel.png': icon('venus', '#fff', 20, { width: 2.4 }),
  'icon_female_sel_false.png': icon('venus', '#B8BFC8', 20, { width: 2.4 }),
  'icon_nickname_random.png': icon('dices', noloBrand.full),
  'icon_photography.png': tile('camera', noloBrand.tone, 28, { inner: 0.58 }),
  'icon_fill_default_header.png': femaleHead,
}

const authCenter = {
  'icon_title_real_man_male.png': banner('scan-face', tone.blue),
  'icon_title_real_man_female.png': banner('scan-face', tone.rose),
  'icon_title_real_name_male.png': banner('id-card', tone.blue),
  'icon_title_real_name_female.png': banner('id-card', tone.rose),
  'mine_icon_home_jiu_real_name.png': verified(19),
  'mine_icon_home_jiu_real_name_no.png': verified(19, tone.grey),
  'mine_icon_home_jiu_real_prople.png': verified(19),
  'mine_icon_home_jiu_real_prople_no.png': verified(19, tone.grey),
  'icon_bind_save.png': duo('shield-check', '#22BE93', '#D5F7EC', 28),
  'icon_bind_cash.png': duo('wallet', '#FF8A1F', '#FFEBCF', 28),
  'mine_setting_safe.png': picture(
    60,
    70,
    place(
      `<defs>${gradient('g', tone.mint)}</defs><path d="M12 1.5C14 3.2 17.5 4 21 4V11.5C21 17 17.3 21 12 22.8C6.7 21 3 17 3 11.5V4C6.5 4 10 3.2 12 1.5Z" fill="url(#g)"/>${glyph('phone', { color: '#fff', fill: '#fff', x: 7.2, y: 7.2, size: 9.6 })}`,
      -3,
      0,
      66,
      22.8,
    ),
  ),
  'mine_setting_safe_no.png': picture(
    60,
    70,
    place(
      `<defs>${gradient('g', tone.grey)}</defs><path d="M12 1.5C14 3.2 17.5 4 21 4V11.5C21 17 17.3 21 12 22.8C6.7 21 3 17 3 11.5V4C6.5 4 10 3.2 12 1.5Z" fill="url(#g)"/>${glyph('phone', { color: '#fff', fill: '#fff', x: 7.2, y: 7.2, size: 9.6 })}`,
      -3,
      0,
      66,
      22.8,
    ),
  ),
}

const into = (dir, list) => Object.fromEntries(Object.entries(list).map(([name, made]) => [dir + name, made]))

export const account = {
  ...into(dir, common),
  ...into(`packages/brand_nolo/${dir}`, nolo),
  ...into('assets/images/mine/', authCenter),
}
