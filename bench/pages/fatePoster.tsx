import { ChatUser } from '~/im/models/ChatUser'
import { capturePosterPng } from '~/media/share/poster/Poster'
import { ShareApi } from '~/media/share/shareApi'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { MarriageCalculateResult } from '~/social/fate/fateApi'
import { loadFateResultPoster } from '~/social/fate/fateResultPoster'
import { loadFateSharePoster } from '~/social/fate/fateSharePoster'

declare global {
  interface Window {
    drawPosters(): Promise<number>
  }
}

installFakePlatform()
const qrCodeBase64 = document.createElement('canvas').toDataURL('image/png')
ShareApi.getShareQr = async () => ({ qrCodeBase64 })

const user = ChatUser.make({ nickname: '林小满', headPic: `${location.origin}/portrait.svg` })
const tags = ['声音好听', '有耐心', '懂生活'].map((resultDesc) => ({ resultDesc }))
const result = MarriageCalculateResult.make({
  user,
  friendUser: user,
  marriageIndex: '92%',
  taEvaluateList: tags,
  commonList: tags,
})

/**
 * Draws the result as the other person gets it, and the invitation that can be shared. Gives the size of the smaller
 * file.
 */
window.drawPosters = async () => {
  const { signal } = new AbortController()
  const pictures = [
    await capturePosterPng(await loadFateResultPoster(result, signal)),
    await capturePosterPng(await loadFateSharePoster(signal)),
  ]
  return Math.min(...pictures.map((picture) => picture?.size ?? 0))
}
