// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { inCallProvider } from '~/core/appState'
import { moments } from '~/core/moments'
import { takeSound } from '~/core/takeSound'
import type { Page } from '~/navigation/Page'
import { PageContext } from '~/navigation/usePage'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { stubSight } from '~/testing/stubSight'
import { CoveredContext } from '~/ui/useShown'
import { BackgroundFilm } from './BackgroundFilm'
import { HeaderVideoView } from './HeaderVideoView'
import { playerSlot } from './PlayerSlot'
import VideoPreviewPage from './VideoPreviewPage'
import { VideoView } from './VideoView'

let phone: FakePlatform
/** Tells all observed elements which share of them is in sight, from 0 to 1. */
let see: (share: number) => void

beforeEach(() => {
  vi.useFakeTimers()
  phone = installFakePlatform()
  see = stubSight()
})
afterEach(() => {
  cleanup()
  playerSlot.release()
  inCallProvider.set(false)
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const page = { key: 'p', path: '/', signal: new AbortController().signal } as Page
const inPage = (view: ReactNode, covered = false) => (
  <PageContext value={page}>
    <CoveredContext value={covered}>{view}</CoveredContext>
  </PageContext>
)
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
const films = () => phone.video.alive.map(({ loads, state }) => `${loads.at(-1)} ${state.playing}`)

describe('the film of a home page', () => {
  const header = (active: boolean, { covered = false, url = 'http://a' } = {}) =>
    inPage(<HeaderVideoView url={url} coverUrl="" active={active} />, covered)

  test('has a player while enough of it is in sight, and for 2 s afterwards; it plays while its turn is', async () => {
    const { rerender } = render(header(false))
    see(0.1)
    expect(films()).toEqual([])
    see(0.2)
    expect(films()).toEqual(['http://a false'])
    rerender(header(true))
    expect(films()).toEqual(['http://a true'])
    see(0)
    expect(films()).toEqual(['http://a false'])
    await pass(1900)
    see(1)
    expect([films(), phone.video.players.length]).toEqual([['http://a true'], 1])
    rerender(header(true, { covered: true }))
    await pass(2000)
    expect(films()).toEqual([])
    rerender(header(true))
    rerender(header(true, { url: 'http://b' }))
    expect(films()).toEqual(['http://b true'])
  })

  test('one that could not be had comes when the network is back', () => {
    render(header(true))
    see(1)
    act(() => phone.video.player?.tell({ failed: true, playing: false }))
    act(() => void moments.networkBack.run())
    expect([films(), phone.video.player?.loads.length]).toEqual([['http://a true'], 2])
  })

  test('on HarmonyOS it has a player from its first turn on', async () => {
    phone.name = 'ohos'
    const { rerender } = render(header(false))
    see(1)
    expect(films()).toEqual([])
    rerender(header(true))
    expect(films()).toEqual(['http://a true'])
    see(0)
    await pass(10_000)
    expect(films()).toEqual(['http://a false'])
  })
})

test.each([false, true])(
  'the film behind a page rests while that is covered; less motion wished: %s',
  (still) => {
    vi.stubGlobal('matchMedia', () => ({ matches: still }))
    const page = (covered: boolean) => inPage(<BackgroundFilm url="http://a" cover="" />, covered)
    const { rerender } = render(page(false))
    expect(films()).toEqual(still ? [] : ['http://a true'])
    rerender(page(true))
    expect(films()).toEqual(still ? [] : ['http://a false'])
  },
)

describe('the films of a list', () => {
  const list = (active: number, covered = false) =>
    inPage(
      [1, 2].map((id) => (
        <div key={id} data-testid={id}>
          <VideoView
            slotKey={`trend_${id}`}
            url={`http://${id}`}
            coverUrl=""
            active={active === id}
            showPlayIcon
          />
        </div>
      )),
      covered,
    )
  const placeOfPicture = () => phone.video.player?.view.closest('[data-testid]')?.getAttribute('data-testid')
  const signs = () => document.querySelectorAll('[data-shown="true"] svg').length

  test('share one player, whose picture goes to the active one and stops when the page is covered', () => {
    const { rerender } = render(list(1))
    act(() => phone.video.player?.tell({ drawn: true }))
    expect([placeOfPicture(), signs()]).toEqual(['1', 1])
    rerender(list(2))
    expect([placeOfPicture(), signs(), films()]).toEqual(['2', 2, ['http://2 true']])
    rerender(list(2, true))
    expect(films()).toEqual(['http://2 false'])
    rerender(list(2))
    expect([films(), phone.video.players.length]).toEqual([['http://2 true'], 1])
  })

  test('on HarmonyOS each has its own', () => {
    phone.name = 'ohos'
    const { rerender } = render(list(1))
    see(1)
    rerender(list(2))
    expect([films(), playerSlot.hasPlayer]).toEqual([['http://1 false', 'http://2 true'], false])
  })
})

test.each(['android', 'ohos'] as const)('no film plays on when the phone is left alone: %s', async (name) => {
  phone.name = name
  const film = { url: 'http://a', coverUrl: '', active: true }
  render(
    inPage(
      <>
        <BackgroundFilm url="http://a" cover="" />
        <HeaderVideoView {...film} />
        <VideoView {...film} slotKey="trend_1" />
      </>,
    ),
  )
  see(1)
  const playing = () => films().filter((film) => film.endsWith('true')).length
  act(() => {
    for (const player of phone.video.alive) player.tell({ drawn: true, duration: 120_000 })
  })
  await pass(179_000)
  expect(playing(), 'somebody may be watching to the end').toBe(3)
  await pass(10_000)
  expect(playing()).toBe(0)
  expect(
    phone.video.alive.map(({ state }) => state.drawn),
    'their pictures stay',
  ).toEqual([true, true, true])
  fireEvent.pointerDown(document.body)
  expect(playing()).toBe(3)
  expect(phone.video.players, 'no film begins anew').toHaveLength(3)
})

test.each(['android', 'ohos'] as const)('no film plays by itself where less motion is wished: %s', (name) => {
  phone.name = name
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  const film = { url: 'http://a', coverUrl: '', active: true }
  const { container } = render(
    inPage(
      <>
        <HeaderVideoView {...film} />
        <VideoView {...film} slotKey="trend_1" showPlayIcon />
      </>,
    ),
  )
  see(1)
  // Each cover has its play icon.
  expect([films(), container.querySelectorAll('svg').length]).toEqual([[], 2])
})

describe('the film on the whole screen', () => {
  const page = (covered = false) => inPage(<VideoPreviewPage videoUrl="http://a" coverUrl="" />, covered)
  const open = () => render(page())
  const tap = (name: string) => fireEvent.click(screen.getByRole('button', { name }))

  test('silences a story, and stays silent after a call until it is tapped', async () => {
    const story = vi.fn()
    takeSound(story)
    open()
    expect([films(), phone.video.player?.options.muted, story.mock.calls.length]).toEqual([
      ['http://a true'],
      false,
      1,
    ])
    act(() => inCallProvider.set(true))
    act(() => tap('播放'))
    expect(films()).toEqual(['http://a false'])
    act(() => inCallProvider.set(false))
    expect(films()).toEqual(['http://a false'])
    act(() => tap('播放'))
    expect(films()).toEqual(['http://a true'])
  })

  test('falls silent under another page, and stays so until it is tapped', () => {
    const { rerender } = open()
    rerender(page(true))
    expect(films()).toEqual(['http://a false'])
    rerender(page())
    expect(films()).toEqual(['http://a false'])
  })

  test('shows its play button where the browser wants a touch first, and tries a broken film again', () => {
    phone.video.blocked = true
    open()
    phone.video.blocked = false
    act(() => tap('播放'))
    act(() => phone.video.player?.tell({ failed: true, playing: false }))
    screen.getByText('视频加载失败')
    act(() => tap('重新加载'))
    expect([films(), phone.video.player?.loads.length]).toEqual([['http://a true'], 2])
  })
})
