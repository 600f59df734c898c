import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { Suspense } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { LoadBoundary, onDemand } from './on-demand'

const load = vi.fn()

async function open() {
  const Page = onDemand(load)
  await act(async () => {
    render(
      <Suspense fallback="불러오는 중">
        <LoadBoundary>
          <Page />
        </LoadBoundary>
      </Suspense>,
    )
  })
}

beforeEach(() => {
  load.mockReset().mockResolvedValue(() => '화면')
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.useFakeTimers()
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

test('a screen opened without a network comes when the network does', async () => {
  const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  load.mockRejectedValueOnce(new Error('끊김'))
  await open()
  expect(document.body.textContent).toBe('불러오는 중')
  online.mockReturnValue(true)
  await act(async () => void window.dispatchEvent(new Event('online')))
  expect(document.body.textContent).toBe('화면')
})

test('a screen that the server does not give can be tried again', async () => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(true)
  load.mockRejectedValueOnce(new Error('404'))
  await open()
  await act(() => vi.advanceTimersByTimeAsync(1000))
  await act(async () => void fireEvent.click(screen.getByRole('button', { name: '다시 시도' })))
  expect(document.body.textContent).toBe('화면')
})
