import { cleanup, render } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'

afterEach(cleanup)

test('the back button closes what was opened last, then leaves the app', async () => {
  let pressBack = () => {}
  const minimise = vi.fn(async () => {})
  const App = {
    addListener: vi.fn((_event: string, listener: () => void) => {
      pressBack = listener
      return { remove() {} }
    }),
    minimise,
  }
  vi.stubGlobal('phoneShell', { platform: 'android', plugins: { App } })
  const { useBackButton } = await import('./back-button')

  const closed: string[] = []
  function Sheet({ name, open }: { name: string; open: boolean }) {
    useBackButton(open, () => closed.push(name))
    return null
  }
  const page = (menu: boolean, dialog: boolean) => (
    <>
      <Sheet name="menu" open={menu} />
      <Sheet name="dialog" open={dialog} />
    </>
  )
  const { rerender } = render(page(false, true))
  rerender(page(true, true))
  pressBack()
  rerender(page(false, true))
  pressBack()
  rerender(page(false, false))
  pressBack()
  expect(closed).toEqual(['menu', 'dialog'])
  expect(minimise).toHaveBeenCalledOnce()
  expect(App.addListener).toHaveBeenCalledOnce()
})
