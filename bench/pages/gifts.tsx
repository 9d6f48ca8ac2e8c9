import { createRoot } from 'react-dom/client'
import { GiftBannerLanes } from '~/gift/GiftBannerLanes'
import { SendGiftEvent } from '~/gift/giftEvents'
import { publishServerEvent } from '~/im/events/serverEvents'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { AppFrame } from '~/ui/AppFrame'

installFakePlatform()

createRoot(document.getElementById('root')!).render(
  <AppFrame>
    <GiftBannerLanes raised={false} />
  </AppFrame>,
)

const banners = () => [...document.querySelectorAll('[data-phase]')]

declare global {
  interface Window {
    /** Shows a combo of gifts. Gives the most banners that were there at a time, and the text of the last one. */
    sendCombo(gifts: number, everyMs: number): Promise<{ banners: number; text: string }>
  }
}

window.sendCombo = async (gifts, everyMs) => {
  let most = 0
  for (let times = 1; times <= gifts; times++) {
    const headPic = `${location.origin}/portrait.svg`
    const gift = { userId: 8, nickname: '晚风', headPic, giftId: 5, giftName: '玫瑰', giftPic: headPic }
    publishServerEvent(
      'SendGiftStream',
      SendGiftEvent.write(SendGiftEvent.make({ ...gift, times, level: 5 })),
    )
    await new Promise((next) => setTimeout(next, everyMs))
    most = Math.max(most, banners().length)
  }
  return { banners: most, text: banners()[0]?.textContent ?? '' }
}
