import { expect, test, vi } from 'vitest'
import { presetStreams } from '../editor/presets'
import type { SaveOutcome } from '../store/cameras'
import { type CameraRecord, newCameraRecord, type StreamProtocol } from '../store/records'
import { gridCameras } from './grid'
import { registerDiscovered } from './onvif-search'

function camera(name: string, ...streams: [StreamProtocol, string][]): CameraRecord {
  return {
    ...newCameraRecord(),
    name,
    username: 'me',
    streams: streams.map(([protocol, url], place) => ({ id: `${place}`, label: '', protocol, url, codec_hint: 'hevc' })),
  }
}

test('a grid shows the first cameras, each by a stream that the host can start', () => {
  const cameras = [
    camera('a', ['whep', 'http://gateway'], ['rtsp', 'rtsp://a']),
    camera('b', ['mse', 'http://gateway']),
    camera('c', ['rtsp', '']),
    camera('d', ['hls', 'http://d/x.m3u8'], ['rtsp', 'rtsp://d']),
    camera('e', ['rtsp', 'rtsp://e']),
  ]
  expect(gridCameras(cameras, 2)).toEqual([
    { name: 'a', rtsp_url: 'rtsp://me@a', codec_hint: 'h265' },
    { name: 'd', rtsp_url: 'http://me@d/x.m3u8', codec_hint: 'h265' },
  ])
})

test('a search registers each new name once, and counts only what could be saved', async () => {
  const hit = (ip: string, scope: string, vendor_hint?: string) => ({
    ip,
    scopes: scope ? [scope] : [],
    vendor_hint,
    xaddrs: [`http://${ip}`],
  })
  const hits = [
    hit('192.0.2.1', 'onvif://org/name/Gate'),
    hit('192.0.2.2', 'onvif://org/name/Gate'),
    hit('192.0.2.3', 'onvif://org/name/', 'Vellum'),
    hit('192.0.2.4', '', 'Vellum'),
    hit('192.0.2.5', '', 'Vellum'),
    hit('192.0.2.6', ''),
    hit('192.0.2.7', ''),
    hit('192.0.2.8', 'onvif://org/name/SimCam-Garage'),
  ]
  const save = vi.fn(async ({ name }: CameraRecord): Promise<SaveOutcome> => (name === 'Gate' ? { ok: false, errors: [] } : { ok: true }))
  expect(await registerDiscovered(hits, [camera('known', ['rtsp', 'rtsp://192.0.2.7:554/onvif1'])], save)).toBe(4)
  expect(save.mock.calls.map(([{ name, streams }]) => [name, streams[0]?.url])).toEqual([
    ['Gate', 'rtsp://192.0.2.1:554/onvif1'],
    ['Vellum (192.0.2.3)', 'rtsp://192.0.2.3:554/onvif1'],
    ['Vellum', 'rtsp://192.0.2.4:554/onvif1'],
    ['ONVIF 192.0.2.6', 'rtsp://192.0.2.6:554/onvif1'],
    ['SimCam-Garage', 'http://127.0.0.1:19090/mjpeg'],
  ])
  expect(save.mock.calls[1]?.[0].id).toMatch(/^cam-onvif-192_0_2_3-\d+-0$/)
})

test('a preset’s address holds any password, and a word to replace where none was given', () => {
  const [main, mjpeg] = presetStreams('Axis', { user: 'me', password: 'a@b/c#d$&', host: 'gate' })
  expect(new URL(main?.url ?? '')).toMatchObject({ hostname: 'gate', username: 'me', password: 'a%40b%2Fc%23d%24%26' })
  expect(mjpeg).toMatchObject({ protocol: 'http-mjpeg', codec_hint: 'mjpeg' })
  expect(presetStreams('Hikvision', { user: '', password: '', host: '' }).map(({ url }) => url)).toEqual([
    'rtsp://USER:PASSWORD@192.168.1.100:554/Streaming/Channels/101',
    'rtsp://USER:PASSWORD@192.168.1.100:554/Streaming/Channels/102',
  ])
})
