// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react'
import { Suspense } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { lazyPage } from './lazyPage'
import { PageErrorBoundary } from './PageErrorBoundary'

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
afterEach(cleanup)

it('fetches a page anew when its code has not arrived and the user asks for it', async () => {
  const load = vi.fn().mockRejectedValueOnce(new TypeError('Failed to fetch'))
  load.mockResolvedValue({ default: ({ name }: { name: string }) => <p>{name}</p> })
  const Page = lazyPage<{ name: string }>(load)
  await act(async () => {
    render(
      <PageErrorBoundary>
        <Suspense>
          <Page name="here" />
        </Suspense>
      </PageErrorBoundary>,
    )
  })
  expect(load).toHaveBeenCalledTimes(1)
  await act(async () => screen.getByRole('button', { name: '重新加载' }).click())
  expect(screen.getByText('here')).toBeTruthy()
  expect(load).toHaveBeenCalledTimes(2)
})
