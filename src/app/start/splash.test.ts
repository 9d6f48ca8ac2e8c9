// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { soon } from '~/testing/soon'
import { removeSplash } from './splash'

afterEach(() => vi.unstubAllGlobals())

test.each([
  ['a tab whose unread messages are not counted yet', '<nav>16消息</nav>', '<nav>消息</nav>', true],
  ['somebody who is further away', '<article>小满 700m</article>', '<article>小满 900m</article>', true],
  [
    'another person who stands there now',
    '<article>小满 700m</article>',
    '<article>陈屿 700m</article>',
    false,
  ],
])('a tap on the launch picture, then %s', async (_, before, after, counts) => {
  const withButton = (html: string) => html.replace(/>(.+)</, '><button>$1</button><')
  document.body.innerHTML = `<div id="splash">${withButton(before)}</div><div id="root">${withButton(after)}</div>`
  const [tapped, button] = document.querySelectorAll('button')
  const clicked = vi.fn()
  button?.addEventListener('click', clicked)
  vi.stubGlobal('earlyTap', tapped)
  document.elementFromPoint = () => button ?? null
  removeSplash()
  await soon(() => expect(document.getElementById('splash')).toBeNull())
  expect(clicked).toHaveBeenCalledTimes(counts ? 1 : 0)
})
