import { currentEdition } from '~/core/editions'
import { identity } from '~/net/identity'
import { platform } from '~/platform/current'

export interface MessageGuideEntry {
  readonly title: string
  readonly imageUrl: string
}

/** Makers of phones that hold back messages. For each there is a picture that shows how to let messages through. */
const makers = [
  { words: ['huawei'], name: 'huawei', title: '华为手机及时收消息设置' },
  { words: ['vivo'], name: 'vivo', title: 'vivo手机及时收消息设置' },
  { words: ['oppo'], name: 'oppo', title: 'oppo手机及时收消息设置' },
  { words: ['xiaomi', 'redmi'], name: 'xiaomi', title: '小米手机及时收消息设置' },
]

export async function findMessageGuide(): Promise<MessageGuideEntry | null> {
  const { manufacturer, model } = await platform.device()
  // A web view says "Google" on many phones; the phone app knows the real brand.
  const phone = `${manufacturer} ${identity.brand} ${model}`.toLowerCase()
  const maker = makers.find(({ words }) => words.some((word) => phone.includes(word)))
  if (!maker) return null
  return { title: maker.title, imageUrl: `${currentEdition().urls.cdn}guide/${maker.name}.svg` }
}
