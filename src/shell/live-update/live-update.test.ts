// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'

/**
 * The build that the stubbed stamp file reports as running, in seconds. A test that needs a newer
 * bundle publishes running + 60, which is 1783911404.
 */
const running = 1783911344
let published: object
/**
 * Set when the module registers its listener with App, so it can be called only after
 * initLiveUpdate has run.
 */
let returnToApp: () => void
let liveUpdate: typeof import('./live-update')

const plugin = {
  reportStarted: vi.fn(async () => {}),
  listBundles: vi.fn(async () => [] as { id: string; version: string }[]),
  download: vi.fn(async (_address: string, version: string) => ({ id: `bundle-${version}`, version })),
  switchTo: vi.fn(async (_id: string) => {}),
  useFromNextStart: vi.fn(async (_id: string) => {}),
}

beforeEach(async () => {
  // The module keeps its started flag, the pending offer and the listeners at module level.
  // Without a fresh copy, initLiveUpdate would return at once from the second test on.
  vi.resetModules()
  vi.clearAllMocks()
  // Clearing the mocks forgets their calls but not a lasting result, so the list that the first
  // test fills is emptied here.
  plugin.listBundles.mockResolvedValue([])
  const App = {
    addListener: (_event: string, listener: (state: { active: boolean }) => void) => {
      returnToApp = () => listener({ active: true })
    },
  }
  vi.stubGlobal('phoneShell', { platform: 'android', plugins: { App, LiveUpdate: plugin } })
  vi.stubGlobal('fetch', async (address: string) =>
    Response.json(address.endsWith('ota-build.json') ? { buildId: running, commit: 'a1b2c3d' } : published),
  )
  // Imported only after the globals are in place, because isPhoneShell is a plain value and not
  // asked for again on each call.
  liveUpdate = await import('./live-update')
})

/** The offers as a view hears of them. */
function followOffers() {
  const offers: unknown[] = []
  liveUpdate.subscribeOta((pending) => offers.push(pending))
  return offers
}
/**
 * Lets waiting promise work run first, for tests that expect nothing to happen and so have no
 * event to wait for.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve))

test('a newer bundle is downloaded once, also when it was put off and is offered again', async () => {
  const version = String(running + 60)
  // The build number comes as text and the notes with spaces around them, to show that the one is
  // read as a number and the other trimmed.
  published = { buildId: version, url: 'https://releases.example/bundle', notes: ' 빠른 검색 ' }
  const offers = followOffers()
  liveUpdate.initLiveUpdate()
  const offer = { id: `bundle-${version}`, notes: '빠른 검색' }
  await vi.waitFor(() => expect(offers).toEqual([null, offer]))
  expect(plugin.reportStarted).toHaveBeenCalledOnce()

  await liveUpdate.applyOtaLater()
  expect(plugin.useFromNextStart).toHaveBeenCalledWith(offer.id)
  // The phone now lists the bundle, so the second check finds it by its version and skips the
  // download. Putting the offer off has cleared it, or that check would end at once.
  plugin.listBundles.mockResolvedValue([{ id: offer.id, version }])
  returnToApp()
  await vi.waitFor(() => expect(offers).toEqual([null, offer, null, offer]))
  expect(plugin.download).toHaveBeenCalledOnce()
})

// The first row stops because an equal build is not newer, the second for want of an address, the
// third for want of a build number.
test.each([
  ['the running bundle', { buildId: running, url: 'https://releases.example/bundle' }],
  ['a bundle without an address', { buildId: running + 60 }],
  ['no manifest', []],
])('%s is no news', async (_case, manifest) => {
  published = manifest
  liveUpdate.initLiveUpdate()
  await settle()
  expect(plugin.download).not.toHaveBeenCalled()
})

test('a bundle that the phone refuses is not offered, and tried again when the user returns', async () => {
  published = { buildId: running + 60, url: 'https://releases.example/bundle' }
  // Only the first download fails. No offer is set then, so the return to the app checks again and
  // gets the normal answer.
  plugin.download.mockRejectedValueOnce(new Error('signature'))
  const offers = followOffers()
  liveUpdate.initLiveUpdate()
  await vi.waitFor(() => expect(plugin.download).toHaveBeenCalledOnce())
  await settle()
  expect(offers).toEqual([null])
  returnToApp()
  await vi.waitFor(() => expect(offers).toHaveLength(2))
})

test('the offer stays when the page does not load anew', async () => {
  published = { buildId: running + 60, url: 'https://releases.example/bundle' }
  // applyOtaNow swallows the failure and leaves the offer untouched, so the listener hears nothing
  // beyond the first null and the offer.
  plugin.switchTo.mockRejectedValueOnce(new Error('not enough room'))
  const offers = followOffers()
  liveUpdate.initLiveUpdate()
  await vi.waitFor(() => expect(offers).toHaveLength(2))
  await liveUpdate.applyOtaNow()
  expect(plugin.switchTo).toHaveBeenCalledOnce()
  expect(offers).toHaveLength(2)
})
