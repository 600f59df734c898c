/*
 * Runs the screen updates against a stubbed fetch and a fake clock, covering screens that are
 * confirmed, screens that never report back, and a bundle altered in transit. hostWith returns
 * only when the first download has settled, so each test starts from a known state.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createReleases } from '../../server/releases/releases'
import { packBundle } from '../../server/releases/signed-bundle'
import { createScreenUpdates } from './screen-updates'
import { createWindows } from './windows'

const genuine = packBundle(new Map([['index.html', Buffer.from('newer')]]))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** What a host makes of the one release that is published. */
async function hostWith(bundle: Buffer) {
  vi.stubGlobal('fetch', async (address: string) =>
    address.endsWith('.json') ? Response.json({ buildId: 7, url: '/bundle' }) : new Response(new Uint8Array(bundle)),
  )
  const log = vi.fn()
  const screens = createScreenUpdates({ address: '', releases: createReleases(undefined), windows: createWindows(log), log })
  // A failed download shows up as a log line, a good one as a pending version; waiting for either
  // lets both kinds of bundle through.
  await vi.waitUntil(async () => log.mock.calls.length || (await screens.members.getStatus()).pending)
  return screens
}

test('newer screens that come up stay; others give way to those before', async () => {
  const screens = await hostWith(genuine)
  expect(screens.applyNow()).toBe(true)
  expect(String(screens.files()?.get('index.html'))).toBe('newer')
  // 60 seconds is well past the 15 allowed for alive, so the installed screens, which have no
  // files, are back.
  vi.advanceTimersByTime(60_000)
  expect(screens.files()).toBeUndefined()

  const proven = await hostWith(genuine)
  proven.applyNow()
  await proven.members.alive()
  vi.advanceTimersByTime(60_000)
  expect(String(proven.files()?.get('index.html'))).toBe('newer')
  expect((await proven.members.getHistory()).map(({ event }) => event)).toEqual(['confirmed', 'applied', 'downloaded'])
})

test('screens that somebody changed on the way are never offered', async () => {
  // Copies the bytes, so that flipping one bit leaves genuine intact for other tests.
  const changed = Buffer.from(genuine)
  changed[changed.length - 1] = (changed.at(-1) ?? 0) ^ 1
  const screens = await hostWith(changed)
  expect(screens.applyNow()).toBe(false)
})
