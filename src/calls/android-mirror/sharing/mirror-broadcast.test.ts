import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { standInCapture, standInMedia } from '~/calls/engine/testing/stand-in-media'
import { emit, listenerCount, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { MirrorBroadcast } from './mirror-broadcast'

/**
 * The window's title is the id alone and the label has a suffix, so a test can tell which of the
 * two a card carries.
 */
const sessionOf = (id: string) => ({ id, deviceLabel: `${id} · USB`, status: 'running', controlEnabled: false, windowTitle: id })
const [pixel, galaxy] = [sessionOf('Pixel'), sessionOf('Galaxy')]

let windows: string[]
let captures: ReturnType<typeof standInCapture>[]
let activity: boolean[]
/**
 * What the listener was told, in order: 0 when a broadcast begins, null when it ends.
 */
let onAir: (number | null)[]
let broadcast: MirrorBroadcast
let connections: ReturnType<typeof standInMedia>

beforeEach(() => {
  connections = standInMedia()
  windows = ['Pixel', 'Galaxy']
  captures = []
  activity = []
  // Gives a new capture for each call, so the length of captures tells how often a window was
  // captured.
  const getUserMedia = async () => {
    const capture = standInCapture()
    captures.push(capture)
    return capture.stream
  }
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  standInApi({
    voiceCall: { getIceServers: async () => ({ ice_servers: [] }) },
    screenShare: {
      selfInfo: async () => ({ device_id: 'here', user_tag: 'jiwoo.han' }),
      setActive: async (isActive: boolean) => activity.push(isActive),
      sendSignal: async () => ({ ok: true }),
    },
    capture: {
      permission: async () => ({ status: 'granted' }),
      listSources: async () => windows.map((name) => ({ id: name, name, type: 'window', thumbnail: '' })),
    },
  })
  onAir = []
  broadcast = new MirrorBroadcast((viewers) => onAir.push(viewers))
})
afterEach(() => {
  broadcast.close()
  expect(captures.map(({ track }) => track.readyState)).not.toContain('live')
  expect(listenerCount(api.screenShare.onSignal)).toBe(0)
})

const isLive = (place: number) => captures[place]?.track.readyState === 'live'

test('a session that is shared twice is captured once, and another one takes its place under an id of its own', async () => {
  const first = await broadcast.show(pixel)
  // The session is on air with a live track, so the call id is kept. Only the label differs, as it
  // now comes from the session instead of the window.
  const again = await broadcast.show(pixel)
  expect([first, again]).toEqual([
    { screen_call_id: expect.stringMatching(/^amss_/), screen_sharer_device_id: 'here', screen_source_label: 'Pixel' },
    { ...first, screen_source_label: 'Pixel · USB' },
  ])
  // With a viewer connected, the switch below has a count to reset to 0. The connection is made
  // asynchronously, hence the wait.
  emit(api.screenShare.onSignal, { type: 'screen:join', call_id: first.screen_call_id, from_device_id: 'there' })
  await vi.waitFor(() => expect(connections).toHaveLength(1))

  const other = await broadcast.show(galaxy)
  expect(other.screen_call_id).not.toBe(first.screen_call_id)
  expect([isLive(0), isLive(1)]).toEqual([false, true])
  expect(onAir.at(-1)).toBe(0)
})

test('a session whose window can’t be found leaves the other on air', async () => {
  await broadcast.show(pixel)
  // Galaxy's window leaves the list, so the search fails before the broadcast of Pixel is touched.
  windows = ['Pixel']
  await expect(broadcast.show(galaxy)).rejects.toThrow('scrcpy 미러링 창을 찾지 못했습니다.')
  expect(isLive(0)).toBe(true)
  expect(activity).toEqual([true])
})

test('a window that was still being captured when the view went away is let go', async () => {
  const showing = broadcast.show(pixel)
  // Closes before the capture has come back; show then finds the broadcast closed, stops the new
  // tracks and throws.
  broadcast.close()
  await expect(showing).rejects.toThrow()
  expect(captures).toHaveLength(1)
  expect(activity).toEqual([])
})
