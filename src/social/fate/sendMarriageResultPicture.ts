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

/** Sends the result as a picture to the person who was found; the chat with them shows it. Never rejects. */
export async function sendMarriageResultPicture(result: MarriageCalculateResult): Promise<void> {
  const { friendUser, user } = result
  if (!friendUser || friendUser.userId < 1) return
  const { signal } = userScope
  try {
    const png = await capturePosterPng(onNightSky(await loadFateResultPoster(result, signal)))
    if (!png) return
    const { path } = writePosterFile(png, 'fate')
    const content = await new ObjectStorageUploader().uploadFile(path, 'user/message')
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

/** Paints a dark sky behind the poster, which is transparent. On the page the sky is part of the background. */
const onNightSky = (poster: Poster): Poster => ({
  ...poster,
  paint(context) {
    context.fillStyle = '#2a1848'
    context.fillRect(0, 0, poster.width, poster.height)
    poster.paint(context)
  },
})
