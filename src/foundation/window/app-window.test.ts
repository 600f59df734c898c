import { beforeEach, expect, it, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'

// Without it, notices and start values of one test would carry over into the next.
beforeEach(() => void vi.resetModules())

it.each([
  ['#app-window?kind=channel&arg=design', { kind: 'channel', arg: 'design', focusMessageId: null, focusReplyId: null }],
  ['#app-window?kind=channel&arg=dm%3Akim&focusMsg=m1&focusReply=r1', { arg: 'dm:kim', focusMessageId: 'm1', focusReplyId: 'r1' }],
  ['#app-window?kind=plugin&arg=%EB%A9%94%EB%AA%A8%3F', { kind: 'plugin', arg: '메모?' }],
])('reads what a window was opened for from "%s"', async (hash, request) => {
  const { parseAppWindowHash } = await import('./app-window')
  expect(parseAppWindowHash(hash)).toMatchObject(request)
})

it.each(['#app-window', '#app-window?arg=design', '#app-window?kind=settings', '#scratchpad?kind=dm', ''])(
  'knows no request in "%s"',
  async (hash) => {
    const { parseAppWindowHash } = await import('./app-window')
    expect(parseAppWindowHash(hash)).toBeNull()
  },
)

it('says why when the host refuses the window', async () => {
  standInApi({ openAppWindow: vi.fn(async () => Promise.reject(new Error('창이 너무 많습니다'))) })
  const { openInAppWindow } = await import('./app-window')
  // Imported after the reset, so this is the same list that the refusal is written to; an import
  // at the top would hold another.
  const { getToasts } = await import('../toast/toast')
  expect(openInAppWindow('project', 'project-a1')).toBe(true)
  await vi.waitFor(() => expect(getToasts()).toMatchObject([{ level: 'error', message: '새 창을 열지 못했습니다: 창이 너무 많습니다' }]))
})

it('asks the desktop host for a window, and leaves it to the caller where there is none to ask or nothing to show', async () => {
  const openAppWindow = vi.fn(async () => undefined)
  standInApi({ openAppWindow })
  const onDesktop = await import('./app-window')
  expect(onDesktop.openInAppWindow('project', '')).toBe(false)
  expect(onDesktop.openInAppWindow('project', 'project-a1')).toBe(true)
  expect(openAppWindow.mock.calls).toEqual([[{ kind: 'project', arg: 'project-a1' }]])
  // The module stays loaded here: whether the host offers `openAppWindow` is looked up at each
  // call.
  standInApi()
  expect(onDesktop.openInAppWindow('project', 'project-a1'), 'An older application lacks such windows').toBe(false)

  vi.resetModules()
  standInApi({ __web: true, openAppWindow })
  const inBrowser = await import('./app-window')
  expect(inBrowser.openInAppWindow('project', 'project-a1')).toBe(false)
  // The one call is still that of the desktop part.
  expect(openAppWindow).toHaveBeenCalledOnce()
})
