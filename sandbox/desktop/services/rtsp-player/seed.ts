/*
 * Creates the cameras table and fills it with the cameras that the user has from the start. The
 * list holds what is particular to each, namely its place, its streams and perhaps a still. The
 * seeding function adds the vendor and login of the matching office device, turns the still into a
 * thumbnail and stores the streams as JSON in a single column.
 */
import type { Database } from 'node-sqlite3-wasm'
import { dayMs } from '~/foundation/dates/durations'
import { officeDevices } from '../../../people/seeds/office-devices'
import { type ClipName, stillOf } from '../../../server/cameras/clips'

interface SeededStream {
  label: string
  protocol: string
  url: string
  codec_hint?: string
  width: number
  height: number
  fps: number
}

/**
 * A camera without a device is stored with no vendor and no login, and one without a still has no
 * thumbnail.
 */
interface SeededCamera {
  name: string
  location: string
  note?: string
  still?: ClipName
  /** The office's device, whose maker and login it has. */
  device?: string
  /**
   * The order matters: the first stream lends its url to the rtsp_url column and is the one that
   * carries the thumbnail.
   */
  streams: SeededStream[]
}

/**
 * Spread into the streams of this common size, so that a change here reaches all of them.
 */
const small = { width: 640, height: 360, fps: 25 }

/** Each plays in its own way. Newest first. */
const cameras: SeededCamera[] = [
  {
    name: '정문',
    location: '차량 출입구',
    note: '차단기와 함께 교체 (2번 배전함).',
    still: 'gate',
    device: 'camera-gate',
    streams: [
      { label: 'Main', protocol: 'rtsp', url: 'rtsp://192.0.2.34:554/onvif1', codec_hint: 'h264', width: 1280, height: 720, fps: 25 },
      { label: 'Sub', protocol: 'rtsp', url: 'rtsp://192.0.2.34:554/onvif2', codec_hint: 'h264', ...small },
    ],
  },
  {
    name: '지하 주차장',
    location: 'B1',
    still: 'garage',
    device: 'camera-garage',
    streams: [
      {
        label: 'MJPEG',
        protocol: 'http-mjpeg',
        url: 'http://192.0.2.33/live/stills',
        codec_hint: 'mjpeg',
        width: 480,
        height: 270,
        fps: 5,
      },
      { label: 'HLS', protocol: 'hls', url: 'http://192.0.2.33/hls/stream.m3u8', codec_hint: 'h264', ...small },
      { label: 'Main', protocol: 'rtsp', url: 'rtsp://192.0.2.33:554/onvif1', codec_hint: 'h264', ...small },
    ],
  },
  {
    name: '선착장',
    location: '뚝섬 승선장',
    still: 'pier',
    streams: [{ label: 'Live', protocol: 'whep', url: 'https://camera.brevant.example/pier-2/whep', ...small }],
  },
  {
    name: '옥상',
    location: '실외기 구역',
    streams: [{ label: 'Live', protocol: 'mse', url: 'https://camera.brevant.example/roof/stream.mp4', ...small }],
  },
  {
    name: '로비',
    location: '1층 안내데스크',
    note: 'H.265로만 전송합니다.',
    still: 'lobby',
    device: 'camera-lobby',
    streams: [{ label: 'Main', protocol: 'rtsp', url: 'rtsp://192.0.2.32:554/onvif1', codec_hint: 'h265', ...small }],
  },
]

/**
 * Must run before a camera can be added, since the insert in 'add-camera' relies on this table. It
 * can run once per database, as creating the table again would fail.
 */
export async function seedCameras(database: Database, now: number): Promise<void> {
  database.exec(`CREATE TABLE cameras (id TEXT PRIMARY KEY, name TEXT NOT NULL, vendor TEXT, location TEXT, note TEXT DEFAULT '',
    streams TEXT, rtsp_url TEXT, created_at INTEGER NOT NULL, username TEXT, password TEXT)`)
  for (const [place, { name, location, note = '', still, device, streams }] of cameras.entries()) {
    const thumbnail = still && `data:image/jpeg;base64,${(await stillOf(still)).toString('base64')}`
    // Login and vendor come from the office's own device list, so that what is stored here matches
    // what the device there is given.
    const known = officeDevices.find(({ id }) => id === device)
    // Ids combine both places: the second stream of the first camera is seeded-0-1. A thumbnail
    // that is undefined disappears in JSON.stringify, so the later streams have no such key at
    // all.
    const profiles = streams.map((stream, index) => ({
      id: `seeded-${place}-${index}`,
      transport: 'tcp',
      thumbnail: index === 0 ? thumbnail : undefined,
      ...stream,
    }))
    // created_at follows the order of the list: the first camera is 3 days old and the fifth 7
    // days, which keeps the list newest first when sorted by age.
    database.run(
      `INSERT INTO cameras (id, name, vendor, location, note, streams, rtsp_url, created_at, username, password)
        VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)`,
      [
        `cam-seeded-${place}`,
        name,
        known?.vendor ?? null,
        location,
        note,
        JSON.stringify(profiles),
        streams[0]?.url ?? '',
        now - (place + 3) * dayMs,
        known?.camera?.username ?? null,
        known?.camera?.password ?? null,
      ],
    )
  }
}
