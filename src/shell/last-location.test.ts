// @vitest-environment happy-dom

import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import type { MainView } from '~/foundation/store/state'
import type { ChannelRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { restoreLastLocation, saveLastLocation } from './last-location'
import { validateLastLocation } from './last-location-record'

/**
 * A subscribed channel that isn't archived, and so can be opened unless a test overrides a field.
 */
const channel = (slug: string, fields: Partial<ChannelRecord> = {}): ChannelRecord => ({
  slug,
  name: slug,
  visibility: 'public',
  subscription: { subscribed: true },
  ...fields,
})
/**
 * Two channels that can be opened, and two that are refused for different reasons: one is
 * archived, the other no longer subscribed.
 */
const channels = [
  channel('design'),
  channel('lunch'),
  channel('closed', { archived: true }),
  channel('left', { subscription: { subscribed: false } }),
]

describe('a stored location', () => {
  // Only the plugin "email" counts as available here.
  const offered = { channels, isPluginAvailable: (id: string) => id === 'email' }

  // Stored fields that don't belong to the view are dropped: the plugin beside a channel, the
  // channel beside the calendar. A time that is missing or no number becomes 0, and a direct
  // conversation needs no entry among the channels.
  it.each([
    [
      { view: 'channel', channel: 'design', at: 5 },
      { view: 'channel', channel: 'design', at: 5 },
    ],
    [
      { view: 'channel', channel: 'dm:minjun' },
      { view: 'channel', channel: 'dm:minjun', at: 0 },
    ],
    [
      { view: 'channel', channel: '__direct__', plugin: 'email' },
      { view: 'channel', channel: '__direct__', plugin: null },
    ],
    [
      { view: 'plugin', plugin: 'email' },
      { view: 'plugin', plugin: 'email', channel: null },
    ],
    [
      { view: 'calendar', channel: 'left', at: 'soon' },
      { view: 'calendar', channel: null, at: 0 },
    ],
  ])('is reopened: %j', (stored, location) => {
    expect(validateLastLocation(stored, offered)).toMatchObject(location)
  })

  // Besides places that are gone, this covers a direct key without a person, a view without its
  // channel or plugin, an unknown view, and values that aren't records at all.
  it.each([
    { view: 'channel', channel: 'closed' },
    { view: 'channel', channel: 'left' },
    { view: 'channel', channel: 'gone' },
    { view: 'channel', channel: 'dm:' },
    { view: 'channel' },
    { view: 'plugin', plugin: 'ssh-terminal' },
    { view: 'plugin' },
    { view: 'settings' },
    'calendar',
    null,
  ])('is not reopened: %j', (stored) => {
    expect(validateLastLocation(stored, offered)).toBeNull()
  })
})

describe('on the way', () => {
  const setPreferences = vi.fn(async (_entries: object) => ({}))
  const getPreferences = vi.fn(async (): Promise<object> => ({}))
  /** Users differ from test to test, since a window remembers what it saved for the last one. */
  let me = ''
  let users = 0

  // Puts the current user tag into the store, which is what a flush compares with the owner of the
  // waiting location.
  const signIn = async () => useAppStore.getState().setSettings(await api.getSettings())

  // Fake timers come first so that the delays of saving and restoring can be stepped through. The
  // store is reset before signing in, or the reset would wipe the settings again.
  beforeEach(async () => {
    vi.useFakeTimers()
    vi.clearAllMocks()
    me = `user${users++}`
    useAppStore.setState(useAppStore.getInitialState())
    standInApi({
      prefs: { get: getPreferences, set: setPreferences },
      // Reads the tag when called, so a test can change it and sign in again as somebody else.
      getSettings: async () => ({ user_tag: me, client_token: 't' }),
    })
    await signIn()
  })
  afterEach(async () => {
    // A flush that is still scheduled runs out here instead of in the next test, as the module and
    // its debounce outlive each test.
    await vi.runAllTimersAsync()
    vi.useRealTimers()
    localStorage.clear()
  })

  const goTo = (currentChannel: string, view: MainView = 'channel') => saveLastLocation(me, { view, currentChannel, currentPlugin: null })
  const sent = () => setPreferences.mock.calls.map(([entries]) => entries)
  // Matches loosely, because the record also carries the time of saving.
  const locationIn = (slug: string) => ({ 'ui.last_location': expect.objectContaining({ view: 'channel', channel: slug }) })

  it('is known on this device at once and sent when the user has settled, unless the server has it already', async () => {
    goTo('design')
    // Exactly the delay after which a location goes to the server.
    await vi.advanceTimersByTimeAsync(2000)
    expect(sent()).toEqual([locationIn('design')])

    goTo('lunch')
    expect(JSON.parse(localStorage.getItem('parlora.last-location.v1') ?? '')[me]).toMatchObject({ channel: 'lunch' })
    // Lunch is still waiting, so design replaces it. When the flush comes, design equals the place
    // sent last and is dropped, which leaves one call in all.
    goTo('design')
    await vi.advanceTimersByTimeAsync(5000)
    expect(sent()).toHaveLength(1)
  })

  it('is sent as the page is left, and once more when that failed', async () => {
    setPreferences.mockRejectedValueOnce(new Error('offline'))
    goTo('lunch')
    window.dispatchEvent(new Event('pagehide'))
    // The first attempt is still under way with the same location, so this event sends nothing.
    window.dispatchEvent(new Event('pagehide'))
    // Lets the rejection arrive. The location stays waiting and is no longer marked as being sent,
    // so the next event tries again.
    await vi.advanceTimersByTimeAsync(0)
    window.dispatchEvent(new Event('pagehide'))
    await vi.advanceTimersByTimeAsync(5000)
    expect(sent()).toEqual([locationIn('lunch'), locationIn('lunch')])
  })

  it('does not reach the preferences of whoever signs in next', async () => {
    goTo('design')
    // The location of the first user is still waiting when the tag in the store changes; the flush
    // notices the difference and discards it.
    me = 'somebody-else'
    await signIn()
    await vi.advanceTimersByTimeAsync(5000)
    expect(sent()).toEqual([])
  })

  it('is restored from this device without asking the server, each user their own', async () => {
    goTo('lunch')
    // Saving for another user adds an entry to the same stored record and must leave the first one
    // in place.
    saveLastLocation('neighbour', { view: 'calendar', currentChannel: null, currentPlugin: null })
    expect(await restoreLastLocation(me, channels)).toBe(true)
    expect(useAppStore.getState()).toMatchObject({ view: 'channel', currentChannel: 'lunch' })
    expect(getPreferences).not.toHaveBeenCalled()
  })

  it('comes from the server when this device knows none that can be opened, and counts as saved', async () => {
    // This channel is no longer subscribed, so the entry on the device is refused and the server
    // is asked. Restoring also cancels the flush scheduled here.
    goTo('left')
    getPreferences.mockResolvedValueOnce({ 'ui.last_location': { view: 'channel', channel: 'design' } })
    expect(await restoreLastLocation(me, channels)).toBe(true)
    expect(useAppStore.getState().currentChannel).toBe('design')
    // The restored place is already noted as written and sent, so saving it again schedules
    // nothing.
    goTo('design')
    await vi.advanceTimersByTimeAsync(5000)
    expect(sent()).toEqual([])
  })

  it('opens nothing once the user has gone somewhere', async () => {
    getPreferences.mockResolvedValueOnce({ 'ui.last_location': { view: 'channel', channel: 'design' } })
    const restored = restoreLastLocation(me, channels, () => useAppStore.getState().currentChannel !== null)
    // Happens while the server's answer is awaited. The check after the answer then finds a
    // channel chosen and gives up before opening anything.
    useAppStore.getState().setCurrentChannel('lunch')
    expect(await restored).toBe(false)
    expect(useAppStore.getState().currentChannel).toBe('lunch')
  })

  // One answer takes 4500 ms against a limit of 4000, the other is a rejection. Both must end in
  // false rather than an error.
  it.each([
    ['comes too late', () => new Promise<object>((resolve) => setTimeout(resolve, 4500, { 'ui.last_location': { view: 'calendar' } }))],
    ['fails', () => Promise.reject(new Error('HTTP 500'))],
  ])('is left to the default when the answer of the server %s', async (_case, answer) => {
    getPreferences.mockImplementationOnce(answer)
    const restored = restoreLastLocation(me, channels)
    await vi.advanceTimersByTimeAsync(4000)
    expect(await restored).toBe(false)
    // Takes the clock past 4500 ms, so the late answer does arrive and can be seen to change
    // nothing.
    await vi.advanceTimersByTimeAsync(1000)
    expect(useAppStore.getState().view).toBe('channel')
  })
})
