import { userScope } from '~/core/userScope'
import { ChatImageBean } from '~/im/messageTypes/mediaMessages'
import { ChatBusinessInfo } from '~/im/models/ChatBusinessInfo'
import { ImMessageSender } from '~/im/send/ImMessageSender'
import { capturePosterPng, type Poster } from '~/media/share/poster/Poster'
import { writePosterFile } from '~/media/share/savePoster'
import { ObjectStorageUploader } from '~/media/upload/ObjectStorageUploader'
import { log } from '~/platform/log'
import { fateApi, type MarriageCalculateResult } from './fateApi'
import { loadFateResultPoster } from './fateResultPoster'

/** Whoever was found gets the result as a picture, which also stands in the user's own chat. Never rejects. */
export async function sendMarriageResultPicture(result: MarriageCalculateResult): Promise<void> {
  const { friendUser, user } = result
  if (!friendUser || friendUser.userId < 1) return
  const { signal } = userScope
  try {
    const png = await capturePosterPng(onNightSky(await loadFateResultPoster(result, signal)))
    if (!png) return
    const { path } = writePosterFile(png, 'fate')
    const content = await new ObjectStorageUploader().uploadFile(path, 'user/message')
    if (!content) return
    const { userId: friendId } = friendUser
    const answer = await fateApi.sendResultPicture({ friendId, content, sourceType: 'MarriageResult' })
    signal.throwIfAborted()
    const sender = new ImMessageSender(String(friendId), friendUser, user.userId > 0 ? user : null)
    const picture = ChatImageBean.make({ localUrl: path, remoteUrl: content })
    await sender.sendByType('Pic', picture, { business: ChatBusinessInfo.make(answer) })
  } catch (error) {
    log.error('姻缘结果发图失败: ', error)
  }
}

/** On the page the sky lies behind it. */
const onNightSky = (poster: Poster): Poster => ({
  ...poster,
  paint(context) {
    context.fillStyle = '#2a1848'
    context.fillRect(0, 0, poster.width, poster.height)
    poster.paint(context)
  },
})
