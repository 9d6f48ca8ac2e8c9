import { perEdition } from '~/core/editions'

const inChat = [
  'assets/images/common/icon_back_white.png',
  'assets/images/common/icon_more_white.png',
  'assets/images/message/icon_voice_msg.png',
  'assets/images/message/icon_emoji.png',
  'assets/images/message/icon_pic.png',
  'assets/images/message/icon_quick_reply.png',
  'assets/images/message/icon_video_call.png',
  'assets/images/message/icon_fast_reply_more_white.png',
  'assets/images/message/bg_private_head.png',
  'assets/images/message/bg_chat_left.png',
]

/** The small pictures at the top of a person's page and of a chat, which are loaded ahead. */
export const picturesAhead = perEdition({
  common: [
    ...inChat,
    'assets/images/common/icon_back_black_01.png',
    'assets/images/common/icon_back_white_01.png',
    'assets/images/user_home/icon_more_white_01.png',
    'assets/images/user_home/icon_user_pager_ip.png',
    'assets/images/user_home/icon_user_pager_voice_play.png',
    'assets/images/user_home/icon_location_white.png',
    'assets/images/user_home/icon_home_real_man.png',
    'assets/images/user_home/bg_white_video.png',
    'assets/images/user_home/ic_my_wish_heart.png',
    'assets/images/user_home/icon_id_copy.png',
  ],
  nolo: [
    ...inChat,
    'packages/brand_nolo/assets/images/common/icon_back_black_01.png',
    'packages/brand_nolo/assets/images/common/icon_back_white_01.png',
    'packages/brand_nolo/assets/images/common/icon_more_white_01.png',
    'packages/brand_nolo/assets/images/nolo_personal/icon_location_white.png',
    'packages/brand_nolo/assets/images/nolo_personal/icon_home_real_man.png',
    'packages/brand_nolo/assets/images/nolo_personal/bg_white_video.png',
    'packages/brand_nolo/assets/images/nolo_personal/icon_id_copy.png',
  ],
})

export const inHomeHeader = perEdition({
  common: ['assets/images/friends/icon_home_top_title.webp', 'assets/images/common/ic_home_filter.png'],
  nolo: ['packages/brand_nolo/assets/images/nolo_home/icon_home_filter.png'],
})
