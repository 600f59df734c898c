/*
 * Plays two windows in one process, each with its own copy of the toast modules, and checks which
 * of them shows a notice.
 */
import { expect, test, vi } from 'vitest'

/** Modules that are loaded anew know nothing of those before, like another window's. */
async function openWindow() {
  vi.resetModules()
  const [{ getToasts }, window] = await Promise.all([import('./toast'), import('./main-window-toast')])
  return { ...window, toasts: () => getToasts().map(({ level, message }) => [level, message]) }
}

test('the success of a window that closes is told by the main one, which tells its own itself', async () => {
  const main = await openWindow()
  main.showHandedToasts()
  const closing = await openWindow()
  closing.toastInMainWindow('스팸함으로 이동했습니다')
  // The signal may arrive later, hence the wait; the main window's own toast below is there at
  // once.
  await vi.waitFor(() => expect(main.toasts()).toEqual([['success', '스팸함으로 이동했습니다']]))
  expect(closing.toasts()).toEqual([])

  main.toastInMainWindow('저장했습니다')
  expect(main.toasts()).toContainEqual(['success', '저장했습니다'])
})
