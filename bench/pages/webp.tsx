import { createRoot } from 'react-dom/client'
import { WebpAnimationImage } from '~/ui/motion/webp/WebpAnimationImage'

declare global {
  interface Window {
    playWebp(loopCount: number): Promise<void>
  }
}

const root = createRoot(document.getElementById('root')!)

window.playWebp = async (loopCount) => {
  const answer = await fetch('/assets/images/ai/anim_ai_bot_speaking.webp')
  const bytes = new Uint8Array(await answer.arrayBuffer())
  await new Promise<void>((done, failed) =>
    root.render(
      <WebpAnimationImage
        bytes={bytes}
        loopCount={loopCount}
        width={390}
        onFinished={done}
        onError={failed}
      />,
    ),
  )
}
