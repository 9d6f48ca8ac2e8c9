import { ChannelError, NOT_IMPLEMENTED } from '../../Platform'
import type { Channel } from './Channel'

const app = { name: '人脸核验', page: 'face.html' }

/** The phone's check of the user's face, which a page of the local service plays. */
export const realName: Channel = ({ openApp }) => {
  const check = async ({ token }: Record<string, any>) => {
    const opened = await openApp(app, { faceId: token.faceId })
    if (!opened) throw new ChannelError(NOT_IMPLEMENTED, '')
    const answer = (await opened.answer) as { status: string } | null
    if (answer?.status === 'silent') return new Promise(() => {})
    return answer ?? { status: 'cancel' }
  }
  return { startRealName: check, startRealHead: check }
}
