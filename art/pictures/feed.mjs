import { brand, color, glyph, gradient, icon, noloBrand, picture, tile, tone } from '../style.mjs'
import { common, pageTop, verified } from './common.mjs'

const dot = (size, ground, cross) =>
  picture(
    size,
    size,
    `<circle cx="12" cy="12" r="11" fill="${ground}"/><path d="M8.5 8.5L15.5 15.5M15.5 8.5L8.5 15.5" stroke="${cross}" stroke-width="2.2" stroke-linecap="round"/>`,
    { box: [24, 24] },
  )

const addTile = picture(
  90,
  90,
  `<rect x="1" y="1" width="108" height="108" rx="12" fill="#F5F7FA" stroke="#D9DEE4" stroke-width="1.5" stroke-dasharray="5 5"/><path d="M55 40V70M40 55H70" stroke="#A9B2BE" stroke-width="4" stroke-linecap="round"/>`,
  { box: [110, 110] },
)

const publish = {
  'bg_main_top_quilo.webp': pageTop(375, 130, ['#FFD6C7', '#FFE0EE', '#E3DAFF']),
  'icon_arrow_msg_setting.png': icon('chevron-right', '#B8BFC8', 22),
  'icon_close_dynamic.png': icon('x', '#FF8A1F', 14, { width: 2.4 }),
  'icon_close_grey_01.png': icon('x', color.grey),
  'icon_delete_01.png': dot(22, '#00000088', '#fff'),
  'icon_upload_image_01.png': addTile,
  'icon_dynamic_location.png': icon('map-pin', brand.full, 22),
  'icon_dynamic_location_grey.png': icon('map-pin', color.grey, 18),
  'icon_dynamic_real.png': verified(22),
  'icon_grey_tag_publish.png': icon('hash', color.grey, 14, { width: 2.4 }),
  'icon_help_grey_01.png': icon('circle-help', '#B8BFC8', 16),
  'icon_img_publish.png': tile('image', tone.mint, 56, { fill: '#ffffff33' }),
  'icon_video_publish.png': tile('video', tone.violet, 56, { fill: '#ffffff44' }),
  'icon_push_dynamic.png': icon('plus', '#fff', 18, { width: 2.6 }),
  'icon_search_small_01.png': icon('search', color.grey, 16),
  'icon_title_dynamic.png': icon('flame', brand.full, 18, { fill: brand.pale }),
  'icon_topic_tag_dynamic.png': common['assets/images/common/icon_topic_tag_dynamic.png'],
}

const nolo = {
  // A white box leaves only the edge of this in sight.
  'bg_dynamic_group.png': picture(
    190,
    76,
    `<defs>${gradient('g', [noloBrand.wash, '#F3EDFF'], 20)}</defs><rect width="190" height="76" rx="10" fill="url(#g)"/>`,
  ),
  'icon_dynamic_add.png': picture(
    110,
    110,
    `<defs>${gradient('g', noloBrand.tone)}</defs><ellipse cx="58" cy="92" rx="22" ry="4" fill="${noloBrand.deep}" opacity=".16"/><circle cx="58" cy="56" r="30" fill="url(#g)"/>${glyph('plus', { color: '#fff', x: 42, y: 40, size: 32 })}`,
  ),
  'icon_dynamic_real_man.png': common['assets/images/common/icon_dynamic_real_man.png'],
  'icon_home_publish_state.png': icon('pencil', '#fff', 18),
  'icon_topic_tag_01.png': tile('hash', noloBrand.tone, 20, { inner: 0.6 }),
  'icon_topic_tag_dynamic.png': common['assets/images/common/icon_topic_tag_dynamic.png'],
}

export const feed = {
  ...Object.fromEntries(
    Object.entries(publish).map(([name, made]) => [`assets/images/dynamic_publish/${name}`, made]),
  ),
  ...Object.fromEntries(
    Object.entries(nolo).map(([name, made]) => [
      `packages/brand_nolo/assets/images/nolo_dynamic/${name}`,
      made,
    ]),
  ),
}
