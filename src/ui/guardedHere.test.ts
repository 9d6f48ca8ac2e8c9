import { expect, test } from 'vitest'
import { guardedHere } from './guardedHere'
import { layers } from './layers'

test('an action runs once at a time on a page: what is on its way there holds up no button of the next, nor once the user is back', async () => {
  const asked: { here: AbortSignal; answer(): void }[] = []
  const ask = guardedHere(
    (here, name: string) => new Promise((done) => asked.push({ here, answer: () => done(name) })),
  )
  const taps = [ask('first'), ask('second tap')]
  layers.setPage('above')
  taps.push(ask('above'))
  layers.setPage(null)
  taps.push(ask('back'))
  expect(asked.map(({ here }) => here.aborted)).toEqual([true, true, false])
  for (const { answer } of asked) answer()
  expect(await Promise.all(taps)).toEqual(['first', undefined, 'above', 'back'])
  void ask('again')
  expect(asked).toHaveLength(4)
})
