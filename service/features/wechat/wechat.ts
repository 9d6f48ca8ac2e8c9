import { readFileSync } from 'node:fs'
import { feature } from '../../feature'
import { html } from '../../files'
import { SeededRandom } from '../../people/random'
import { fillIn } from '../../webPage'
import type { World } from '../../world'

const CHATS = 12

/** The user's chats in WeChat, as JSON. */
function chatsOf(world: World): string {
  const chats = new SeededRandom(7)
    .sample(world.residents(), CHATS)
    .map(({ nickname, headPic }) => ({ name: nickname, head: `/cdn/${headPic}` }))
  return JSON.stringify(chats).replaceAll('<', '\\u003c')
}

/** Plays WeChat in a frame over the app, which opens it to share something. */
export const wechat = feature({
  files: {
    'web/wechat.html': ({ world }) => {
      const text = readFileSync(new URL('wechat.html', import.meta.url), 'utf8')
      return html(fillIn(text, { chats: () => chatsOf(world) }))
    },
  },
  help: () => `WeChat is a page of this service: "返回" after sending is a success, "取消" a cancelled share, and at its
  lower edge stand the other answers, "分享失败" and none at all.`,
})
