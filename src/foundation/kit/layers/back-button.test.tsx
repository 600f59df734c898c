/*
 * Drives the phone's back button through a stubbed shell and records what each press closes. The
 * stub keeps the registered listener, which the test then calls as the hardware would.
 */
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
  // Has to come before the imports below, since `isPhoneShell` is read as a plain value and not
  // asked for at each press.
  vi.stubGlobal('phoneShell', { platform: 'android', plugins: { App } })
  const { useBackButton } = await import('./back-button')

  const { Layer } = await import('./Layer')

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
  // The menu stands first in the page but opens second, so it closes first.
  rerender(page(true, true))
  pressBack()
  rerender(page(false, true))
  pressBack()
  // A layer goes before whatever the page opens beneath it.
  const question = render(
    <Layer kind="modal" onClose={() => closed.push('question')}>
      …
    </Layer>,
  )
  rerender(page(true, true))
  pressBack()
  question.unmount()
  rerender(page(false, false))
  // Nothing is open now, so this press minimises the app.
  pressBack()
  expect(closed).toEqual(['menu', 'dialog', 'question'])
  expect(minimise).toHaveBeenCalledOnce()
  expect(App.addListener).toHaveBeenCalledOnce()
})
