/** Puts a dot between the kind of the call and its price: "视频聊天 · 20金币/分钟". */
export function markCallKindInText(text: string, isVideo: boolean): string {
  const kind = isVideo ? '视频聊天' : '语音聊天'
  return text.includes(`${kind} ·`) ? text : text.replace(kind, `${kind} · `)
}
