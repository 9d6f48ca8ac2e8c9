import { useState } from 'react'
import { createRoot } from 'react-dom/client'
import { buildSettings } from '~/core/buildSettings'
import { playerSlot } from '~/media/video/PlayerSlot'
import { VideoView } from '~/media/video/VideoView'
import type { Page } from '~/navigation/Page'
import { PageContext } from '~/navigation/usePage'
import { createBrowserPlatform } from '~/platform/browser/createBrowserPlatform'
import { setPlatform } from '~/platform/current'

const FILMS = 100
const HEIGHT = 300
const film = '/film.mp4'

declare global {
  interface Window {
    /** Lets the app play a film. Gives the ms until its first picture. */
    timeOfFilm(): Promise<number>
    timeOfBareFilm(): Promise<number>
    /** Scrolls past the films. Gives the most media elements that there were at a time. */
    scrollPast(): Promise<number>
  }
}

let activate: (active: number) => void = () => {}
const page = { key: 'p', path: '/', signal: new AbortController().signal } as Page

function List() {
  const [active, setActive] = useState(-1)
  activate = setActive
  return Array.from({ length: FILMS }, (_, id) => (
    <div key={id} style={{ height: HEIGHT }}>
      <VideoView
        slotKey={`trend_${id}`}
        url={`${film}?${id}`}
        coverUrl=""
        active={id === active}
        showPlayIcon
      />
    </div>
  ))
}

/** The elements of all players that were ever made. */
const players: WeakRef<HTMLElement>[] = []
const platform = createBrowserPlatform(buildSettings.inBrowser)
setPlatform({
  ...platform,
  video: {
    createPlayer(options) {
      const player = platform.video.createPlayer(options)
      players.push(new WeakRef(player.view))
      return player
    },
  },
})
createRoot(document.getElementById('root')!).render(
  <PageContext value={page}>
    <List />
  </PageContext>,
)

const nextFrame = () => new Promise((done) => requestAnimationFrame(done))

window.timeOfFilm = async () => {
  playerSlot.release()
  activate(-1)
  await nextFrame()
  const start = performance.now()
  activate(0)
  await new Promise<void>((drawn) => {
    const stop = playerSlot.subscribe(({ video }) => {
      if (!video.drawn) return
      stop()
      drawn()
    })
  })
  const time = performance.now() - start
  activate(-1)
  return time
}

window.timeOfBareFilm = async () => {
  await nextFrame()
  const start = performance.now()
  const video = document.createElement('video')
  video.muted = true
  video.src = `${film}?0`
  document.body.prepend(video)
  void video.play()
  await new Promise((done) => video.requestVideoFrameCallback(done))
  const time = performance.now() - start
  video.removeAttribute('src')
  video.load()
  video.remove()
  return time
}

window.scrollPast = async () => {
  let most = 0
  for (let top = 0; top < FILMS * HEIGHT; top += 50) {
    window.scrollTo(0, top)
    activate(Math.round(top / HEIGHT))
    await nextFrame()
    most = Math.max(most, players.filter((one) => one.deref()?.hasAttribute('src')).length)
  }
  return most
}
