// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { BrowserVideoPlayer } from './BrowserVideoPlayer'

test('a browser that tells of no single frames shows a film once its first one is there', () => {
  const player = new BrowserVideoPlayer({ muted: true })
  Object.assign(player.view, { requestVideoFrameCallback: undefined })
  player.load('https://a.example/1.mp4')
  player.load('https://a.example/2.mp4')
  expect(player.state.drawn).toBe(false)
  player.view.dispatchEvent(new Event('loadeddata'))
  expect(player.state.drawn).toBe(true)
  player.load('https://a.example/3.mp4')
  expect(player.state.drawn).toBe(false)
  player.dispose()
})
