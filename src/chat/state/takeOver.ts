import { isJsonMap, type JsonMap } from '~/core/json'
import { isAnimationStarted, markAnimationStarted, storePictureSize } from '~/im/localExtra'
import { type ChatContent, type ChatMessage, contentOf } from '~/im/models/ChatMessage'

/**
 * The shown message once the store has it. The store's form knows less than this page: what it lacks stays,
 * such as the size of a picture or the mark of an animation that has been played.
 */
export function takeOver(shown: ChatMessage, stored: ChatMessage): ChatMessage {
  // The copy of a failure that is being made good already.
  if (stored.status === 'failed' && shown.status !== 'failed')
    return { ...shown, sdkMessage: stored.sdkMessage }
  const { showTime, replyDelayMs, peerReplyDelayMs } = shown
  const next = {
    ...stored,
    ...{ showTime, replyDelayMs, peerReplyDelayMs },
    content: shown.type === stored.type ? filled(stored.content, shown.content) : stored.content,
  }
  const { sdkMessage } = next
  const picture = contentOf(next, 'Pic')
  if (sdkMessage && picture?.width && !contentOf(stored, 'Pic')?.width) {
    void storePictureSize(sdkMessage, picture.width, picture.height)
  }
  if (sdkMessage && contentOf(next, 'Expression_Animation')?.played) {
    if (!isAnimationStarted(sdkMessage.localExtra)) void markAnimationStarted(sdkMessage, true)
  }
  return next
}

function filled(content: ChatContent, from: ChatContent): ChatContent {
  if (!isJsonMap(content) || !isJsonMap(from)) return content
  const known: JsonMap = content
  return { ...from, ...Object.fromEntries(Object.entries(known).filter(([, value]) => value)) } as ChatContent
}
