import { act, fireEvent, render, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { vi } from 'vitest'
import { userScope } from '~/core/userScope'
import type { Page } from '~/navigation/Page'
import { PageContext } from '~/navigation/usePage'
import { LayerHost } from '~/ui/LayerHost'
import { closeTopLayer } from '~/ui/layers'

// The functions below draw a page with the dialogs over it, for tests with stopped clocks in a DOM.

export const pass = (ms = 300) => act(() => vi.advanceTimersByTimeAsync(ms))

/** Draws a view as a page that ends with the login. */
export async function drawPage(view: ReactNode): Promise<void> {
  const page = { key: 'p', path: '/', signal: userScope.signal } as Page
  render(
    <PageContext value={page}>
      {view}
      <LayerHost />
    </PageContext>,
  )
  await pass()
}

/** Taps the element with this name, and waits until everything has come to rest. */
export async function tap(name: string | RegExp, role = 'button'): Promise<void> {
  const element = screen.getByRole(role, { name })
  // A finger reaches nothing there, though `click` does.
  if (element.closest('[style*="pointer-events: none"], [data-new]')) throw new Error(`${name} takes no taps`)
  await act(async () => element.click())
  await pass()
}

/** Taps the element with this name while the lists still scroll. */
export async function tapWhileScrolling(name: string | RegExp): Promise<void> {
  for (const area of document.querySelectorAll('div')) {
    fireEvent.scroll(area, { target: { scrollTop: area.scrollTop + 1 } })
  }
  await tap(name)
}

/** Presses the phone's back key, which a dialog over the page takes. */
export async function pressBack(): Promise<void> {
  await act(async () => void closeTopLayer())
  await pass()
}
