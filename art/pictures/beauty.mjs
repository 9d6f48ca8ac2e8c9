import { mascot } from '../mascot.mjs'
import { color, glow, gradient, icon, picture, place, tone } from '../style.mjs'

// These are the pictures of the beauty panel in calls: line signs for what changes a face, and a tinted sample for each
// filter and look.

const sample = ([light, deep], strength = 0.5) =>
  picture(
    48,
    48,
    `<defs>${gradient('g', ['#FFE9DC', '#FFC9B5'])}${gradient('tint', [light, deep])}</defs><rect width="48" height="48" rx="8" fill="url(#g)"/>${place(mascot('happy'), 6, 7, 36, 100)}<rect width="48" height="48" rx="8" fill="url(#tint)" opacity="${strength}"/>${glow(12, 8, 26, '#FFFFFF', 0.5)}`,
  )

const looks = {
  icon_beauty_makeup_baicha: ['#F4FFF4', '#CDEBCB'],
  icon_beauty_makeup_nvshen: tone.rose,
  icon_beauty_makeup_qizhi: tone.violet,
  icon_beauty_makeup_nuannan: tone.sun,
}

const filters = {
  roubai: ['#FFFFFF', '#FFE9F0'],
  ziran: ['#FFFFFF', '#E9F7E4'],
  chujian: ['#FFE3EE', '#FFB3CB'],
  qingtou: ['#E3F7FF', '#9FDDF5'],
  wenrou: ['#FFF0DC', '#FFCBA0'],
  lengbaipi: ['#F3F6FF', '#C9D6FF'],
  naicha: ['#F5E0C8', '#C99B70'],
  degula: ['#7A3A5E', '#2E1F3F'],
  naiyou: ['#FFF8DC', '#FFE3A0'],
  yangqi: ['#DFFFF4', '#8FE3C4'],
}

const signs = {
  ic_beauty_none: 'ban',
  ic_beauty_face_meibai: 'sun',
  ic_beauty_face_mopi: 'sparkles',
  ic_beauty_adjust_sharp: 'triangle',
  ic_beauty_adjust_clear: 'focus',
  ic_beauty_face_shoulian: 'user-round',
  ic_beauty_face_xiahegu: 'smile',
  ic_beauty_forehead: 'scan-face',
  ic_beauty_face_shoubi: 'arrow-right-left',
  ic_beauty_face_eye: 'eye',
  ic_beauty_face_bright_eye: 'scan-eye',
  ic_beauty_face_zuixing: 'laugh',
  ic_beauty_face_meiya: 'gem',
  ic_beauty_image_quality_temperature: 'thermometer',
  ic_beauty_image_quality_tonal: 'palette',
  ic_beauty_image_quality_saturation: 'droplets',
  ic_beauty_image_quality_brightness: 'sun-medium',
  ic_beauty_image_quality_contrast: 'contrast',
}

const dir = 'packages/bytedance_beauty/assets/images/beauty_native/'
const list = (entries, make) =>
  Object.fromEntries(Object.entries(entries).map(([name, given]) => [dir + name, make(given)]))
const named = (entries, name) =>
  Object.fromEntries(Object.entries(entries).map(([key, given]) => [name(key), given]))

export const beauty = {
  ...list(
    named(looks, (key) => `${key}.webp`),
    (tint) => sample(tint, 0.35),
  ),
  ...list(
    named(filters, (key) => `ic_beauty_filter_${key}.png`),
    (tint) => sample(tint),
  ),
  ...list(
    named(signs, (key) => `${key}.png`),
    (name) => icon(name, color.ink, 32, { width: 1.6 }),
  ),
}
