// @vitest-environment happy-dom
import { act, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { Value } from '~/core/Notifier'
import { useWatch } from '../useWatch'
import { useFocusAmongTiles } from './useFocusAmongTiles'

const pictures = new Value<readonly string[]>([])

function Pictures() {
  const remove = (gone: string) => () => pictures.set(pictures.state.filter((one) => one !== gone))
  return (
    <div {...useFocusAmongTiles()}>
      {useWatch(pictures).map((name) => (
        <div key={name}>
          <button type="button">{name}</button>
          <button type="button" aria-label={`remove ${name}`} onClick={remove(name)} />
        </div>
      ))}
      <button type="button">add</button>
    </div>
  )
}

test('after a picture was removed the next one has the focus, which does not come back once it has gone on', async () => {
  pictures.set(['a', 'b'])
  render(<Pictures />)
  const focused = () => document.activeElement?.textContent
  const press = (name: string) =>
    act(async () => {
      screen.getByLabelText(name).focus()
      screen.getByLabelText(name).click()
    })
  await press('remove a')
  expect(focused()).toBe('b')
  await press('remove b')
  expect(focused()).toBe('add')
  await act(async () => screen.getByText('add').blur())
  await act(async () => pictures.set(['c']))
  expect(document.activeElement).toBe(document.body)
})
