import type { ShareAction } from './ShareSheetFrame'

interface Effects {
  readonly toFriend: () => unknown
  readonly toMoments: () => unknown
  readonly toPost: () => unknown
  readonly save: () => unknown
  readonly copy: () => unknown
}

/** Gives the buttons for the ways to share that the service names, in its order; the usual three if all are unknown. */
export function shareWays(names: readonly string[], on: Effects): readonly ShareAction[] {
  const toFriend = { label: '微信好友', icon: 'wx', onTap: on.toFriend }
  const toMoments = { label: '朋友圈', icon: 'pyq', onTap: on.toMoments }
  const save = { label: '保存海报', icon: 'save_image', onTap: on.save }
  const ways = new Map<string, ShareAction>([
    ['WeChat', toFriend],
    ['FriendCircle', toMoments],
    ['Dynamic', { label: '发动态', icon: 'dynamic', onTap: on.toPost }],
    ['Photo', save],
    ['SaveImage', save],
    ['CopyPassword', { label: '复制口令', icon: 'copy_code', onTap: on.copy }],
  ])
  const known = names.flatMap((name) => ways.get(name) ?? [])
  return known.length > 0 ? known : [toFriend, toMoments, save]
}
