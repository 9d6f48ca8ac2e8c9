import { expect, test } from 'vitest'
import { TextEditSaveGate } from './TextEditSaveGate'

test('only a text that is new and not empty can be saved', () => {
  const gate = new TextEditSaveGate('小满')
  const saves = ['小满满', '小满', ''].map((text) => {
    gate.change(text)
    return gate.state.canSave
  })
  expect(saves).toEqual([true, false, false])
})
