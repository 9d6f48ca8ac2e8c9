// @vitest-environment happy-dom
import { act, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { Button } from './Button'

test.each([true, false])(
  'a busy button can keep the focus, and takes no second tap (ready: %s)',
  async (isReady) => {
    const ends: (() => void)[] = []
    const action = () => new Promise<void>((resolve) => ends.push(resolve))
    const view = render(<Button action={action}>发布</Button>)
    const button = screen.getByRole<HTMLButtonElement>('button', { name: '发布' })
    await act(async () => button.click())
    // A browser takes the focus from a disabled element.
    view.rerender(
      <Button action={action} disabled={!isReady}>
        发布
      </Button>,
    )
    await act(async () => button.click())
    expect([button.disabled, button.getAttribute('aria-disabled'), ends.length]).toEqual([false, 'true', 1])
    await act(async () => ends[0]?.())
    expect([button.disabled, button.getAttribute('aria-disabled')]).toEqual([!isReady, 'false'])
  },
)
