import { int, jsonBool, type RecordOf, record, text } from '~/core/record'
import { aiVoiceUrlOf, pictureSizeOf } from '../localExtra'
import { messageType } from './MessageType'

export const ChatImageBean = record('ChatImageBean', {
  localUrl: text.strict(),
  remoteUrl: text.strict(),
  thumbnailUrl: text.strict(),
  width: int.strict(),
  height: int.strict(),
})
export type ChatImageBean = RecordOf<typeof ChatImageBean>

export const ChatVoiceBean = record('ChatVoiceBean', {
  localUrl: text.strict(),
  remoteUrl: text.strict(),
  /** In seconds. */
  duration: int.strict(),
  content: text.strict(),
  query: jsonBool.strict(),
})
export type ChatVoiceBean = RecordOf<typeof ChatVoiceBean>

/** Removes the path of a file on this device: a sender can know none, and could write a foreign address there. */
const withoutLocalFile = <T extends { readonly localUrl: string }>(file: T): T => ({ ...file, localUrl: '' })

/** The longest voice that is believed, in seconds. */
const AN_HOUR = 3600

export const pictureMessage = messageType(ChatImageBean, {
  summary: () => '[图片]',
  fromPeer: withoutLocalFile,
  toIm: ({ localUrl, remoteUrl, thumbnailUrl }) => ({
    kind: 'image',
    localPath: localUrl,
    remoteUrl,
    thumbnail: thumbnailUrl,
  }),
  fromIm: (im) =>
    im.kind === 'image'
      ? ChatImageBean.make({
          localUrl: im.localPath,
          remoteUrl: im.remoteUrl,
          thumbnailUrl: im.thumbnail,
        })
      : null,
  withLocalExtra(picture, message) {
    const [width, height] = pictureSizeOf(message)
    return width ? { ...picture, width, height } : picture
  },
})

export const voiceMessage = messageType(ChatVoiceBean, {
  summary: () => '[语音]',
  fromPeer: (voice) => ({
    ...withoutLocalFile(voice),
    duration: Math.min(Math.max(Math.round(voice.duration), 0), AN_HOUR),
  }),
  toIm: ({ localUrl, remoteUrl, duration }) => ({ kind: 'voice', localPath: localUrl, remoteUrl, duration }),
  fromIm: (im) =>
    im.kind === 'voice'
      ? ChatVoiceBean.make({ localUrl: im.localPath, remoteUrl: im.remoteUrl, duration: im.duration })
      : null,
})

/** A text of an AI companion that can also be heard. The service speaks it when the user first asks for that. */
export const aiVoiceMessage = messageType(ChatVoiceBean, {
  summary: ({ content }) => content,
  isOfficial: true,
  isUnlisted: true,
  fromPeer: withoutLocalFile,
  withLocalExtra: (voice, message) => ({ ...voice, remoteUrl: aiVoiceUrlOf(message) }),
})
