/*
 * Turns camera addresses into sessions that windows can play, and keeps the grids, recordings and
 * added cameras around them. Most requests first ask the camera and get either a clip or a
 * refusal. Where something is to be played, a refusal becomes a session of its own and shows up in
 * the player; snapshots, recordings and the WHEP exchange throw it instead. Sessions belong to the
 * world, grids to this service, and closing a window ends the sessions that its hash leads to.
 */
import { randomUUID } from 'node:crypto'
import type { Database } from 'node-sqlite3-wasm'
import { pause } from '~/foundation/async/pacing/pause'
import { clipOf, stillOf } from '../../../server/cameras/clips'
import { type StreamContent, streamSessionsOf } from '../../../server/cameras/stream-sessions'
import { answerWhep } from '../../../server/cameras/whep'
import { askCamera, type StreamKind } from '../../process/camera-streams'
import type { Desktop, Service, WindowOrder } from '../../process/desktop'
import { onvif } from './onvif'
import { createRecordings, recordingsFolder } from './recordings'
import { seedCameras } from './seed'

export const seedDatabase = ({ world }: Desktop, database: Database) => seedCameras(database, world.now())

interface StartedStream {
  session_id: string
  ws_url: string
  src: string
  codec: string
  mode: 'webcodecs' | 'native'
}

/**
 * Everything is optional: a window can show a stream that was started before, or be given just an
 * address to play.
 */
interface PlayerRequest extends Partial<StartedStream> {
  rtsp_url?: string
  name?: string
  session_id?: string
}

interface RecordingRequest {
  rtsp_url?: string
  session_id?: string
  name: string
  segment_minutes: number
}

interface GridRequest {
  cameras: { name: string; rtsp_url: string }[]
  cols: number
}

interface AddedCamera {
  name: string
  rtsp_url: string
  vendor?: string | null
  location?: string | null
  note?: string
  username?: string
  password?: string
}

/** What a media element plays of each kind. */
const nativeFiles: Partial<Record<StreamKind, string>> = { mjpeg: 'mjpeg', hls: 'stream.m3u8', mp4: 'stream.mp4' }

/**
 * The query begins after the first question mark of the hash: '#rtsp-grid?grid_id=a&cols=2' gives
 * 'a' for grid_id. A name that is not there gives an empty string.
 */
const hashQuery = (hash: string, name: string) => new URLSearchParams(hash.slice(hash.indexOf('?') + 1)).get(name) ?? ''

/** The cameras of the office, as a host with a transcoder would serve them. No real network is ever asked. */
export function service(
  desktop: Desktop,
  emit: (event: string, payload?: unknown) => void,
  openDatabase: () => Promise<Database>,
): Service {
  const { world, address, windows, folder } = desktop
  const sessions = streamSessionsOf(world)
  const recordings = createRecordings(world)
  const devices = onvif(desktop)
  // The cells of each open grid by grid id. They are kept here because the grid window's hash
  // carries just the id, with which 'get-grid' fetches them.
  const grids = new Map<string, (StartedStream & { name: string })[]>()
  const ask = (url: string) => askCamera(desktop, url)

  // The hash is the one link between a closed window and its sessions, so the names read here must
  // be those that 'open-window' and 'open-grid' write.
  windows.onClose(({ hash }) => {
    if (hash.startsWith('#rtsp-player')) {
      const session_id = hashQuery(hash, 'session_id')
      sessions.end(session_id)
      emit('window-closed', { session_id })
    }
    if (hash.startsWith('#rtsp-grid')) {
      const id = hashQuery(hash, 'grid_id')
      for (const { session_id } of grids.get(id) ?? []) sessions.end(session_id)
      grids.delete(id)
    }
  })

  // Opens a session and tells how to play it. 'file' and the kinds in nativeFiles get an http
  // address for a media element; each other kind gets a WebSocket address and mode webcodecs. The
  // unused one of src and ws_url is an empty string, which 'open-window' then leaves out of the
  // hash. A caller that already has an id passes it in, so that window and session share it.
  function open(kind: StreamKind | 'file', content: StreamContent, codec = 'h264', id?: string): StartedStream {
    const session_id = sessions.open(content, id)
    const path = `/cameras/${session_id}/`
    const file = kind === 'file' ? 'file.mp4' : nativeFiles[kind]
    // Replacing the first 'http' with 'ws' also fits a secure address, since https becomes wss.
    return file
      ? { session_id, ws_url: '', src: `${address}${path}${file}`, codec, mode: 'native' }
      : { session_id, ws_url: `${address.replace('http', 'ws')}${path}live`, src: '', codec, mode: 'webcodecs' }
  }

  /** An address that no camera answers at is a stream that ends at once. */
  async function start(url: string): Promise<StartedStream> {
    // Without a scheme this is a file path, of which just the last part counts: '/videos/gate.mp4'
    // is looked up as 'gate.mp4' in the desktop's folder. A file that is not there becomes a
    // refusal, not an exception.
    if (!/^[a-z]+:\/\//i.test(url)) {
      const file = folder.get(url.split('/').at(-1) ?? '')
      return open('file', file ? { file: file.bytes } : { refusal: `ENOENT: ${url}` })
    }
    const answer = ask(url)
    // A refused address still gets a session of the sort its scheme suggests: http and https as
    // mp4 for a media element, anything else as a live stream.
    if ('refusal' in answer) return open(/^https?:/i.test(url) ? 'mp4' : 'live', answer)
    const { kind, clip } = answer
    // The codec is read from the clip, since the default of open would call every stream h264.
    return open(kind, { clip }, (await clipOf(clip)).codec)
  }

  // A session that has a clip decides what is recorded, whatever the address says. Otherwise the
  // camera is asked, and its refusal is thrown before any recording has started.
  function clipToRecord({ session_id = '', rtsp_url = '' }: RecordingRequest) {
    const content = sessions.contentOf(session_id)
    if ('clip' in content) return content.clip
    const answer = ask(rtsp_url)
    if ('refusal' in answer) throw new Error(answer.refusal)
    return answer.clip
  }

  // Packs the recordings that the desktop's folder does not hold yet, then shows that folder. A
  // name already there is neither packed nor saved again. The slice removes the recordings folder
  // and the slash behind it, so the paths must be those that recordings hands out.
  async function showFolder(paths: string[]): Promise<WindowOrder> {
    for (const path of paths) {
      const name = path.slice(recordingsFolder.length + 1)
      if (!folder.get(name)) folder.save(name, { mime: 'video/mp4', bytes: await recordings.pack(path) })
    }
    return { opensWindow: { path: 'folder/', name: 'folder', width: 480, height: 560 } }
  }

  return {
    start: ({ rtsp_url }: { rtsp_url: string }) => start(rtsp_url),
    'open-window'(request: PlayerRequest): WindowOrder {
      const { ws_url, src = '', rtsp_url, name, session_id = randomUUID(), codec, mode } = request
      // The window is never sent to a camera itself.
      const isOwn = !src || src.startsWith(`${address}/cameras/`)
      // An outside address meant for a media element is swapped for a session under the window's
      // own session_id. Closing the window then ends that session like any other.
      const played = isOwn || mode !== 'native' ? src : openDirect(src, session_id)
      const shown = new URLSearchParams()
      for (const [key, value] of Object.entries({ ws: ws_url, src: played, rtsp: rtsp_url, name, session_id, codec, mode })) {
        if (value) shown.set(key, value)
      }
      return { opensWindow: { path: `#rtsp-player?${shown}`, name: `camera:${session_id}`, width: 960, height: 640 } }
    },
    stop: ({ session_id }: { session_id: string }) => sessions.end(session_id),

    async snapshot({ url }: { url: string }) {
      const answer = ask(url)
      if ('refusal' in answer) throw new Error(answer.refusal)
      return { dataUrl: `data:image/jpeg;base64,${(await stillOf(answer.clip)).toString('base64')}` }
    },

    'record-start'(request: RecordingRequest) {
      const clip = clipToRecord(request)
      // A recording holds what an MP4 file can.
      const rec_id = recordings.start(request.name, clip === 'garage-stills' ? 'garage' : clip, request.segment_minutes)
      return { rec_id, output_dir: recordingsFolder }
    },
    'record-stop': ({ rec_id }: { rec_id: string }) => recordings.stop(rec_id),
    'record-files': ({ camera_name }: { camera_name: string }) => recordings.filesOf(camera_name),
    'record-play-url': async ({ path }: { path: string }) => open('file', { file: await recordings.pack(path) }).src,
    'record-reveal': ({ path }: { path: string }) => showFolder([path]),
    'record-delete-file': ({ path }: { path: string }) => recordings.remove(path),
    'record-open-folder': async () => showFolder(await recordings.paths()),

    async 'open-grid'({ cameras: wanted, cols }: GridRequest): Promise<WindowOrder> {
      // start answers a refusal with a session, so a camera that refuses keeps its cell and does
      // not fail the whole grid. Promise.all keeps the cells in the order asked for.
      const cells = await Promise.all(wanted.map(async ({ name, rtsp_url }) => ({ ...(await start(rtsp_url)), name })))
      const grid_id = randomUUID()
      grids.set(grid_id, cells)
      const path = `#rtsp-grid?${new URLSearchParams({ grid_id, cols: String(cols) })}`
      return { opensWindow: { path, name: `grid:${grid_id}`, width: 1200, height: 720 }, answer: { cells: cells.length } }
    },
    'get-grid': ({ grid_id }: { grid_id: string }) => grids.get(grid_id) ?? [],

    async 'onvif-discover'({ duration_ms }: { duration_ms: number }) {
      // Nobody here is so slow that all of the time would be needed.
      await pause(Math.min(duration_ms, 1000))
      return devices.discover()
    },
    'onvif-resolve': devices.resolve,
    'onvif-set-ip': devices.setAddress,

    async 'whep-exchange'({ url, sdp }: { url: string; sdp: string }) {
      const answer = ask(url)
      if ('refusal' in answer) throw new Error(answer.refusal)
      // The camera has answered here, but with a kind of stream that has no WHEP exchange.
      if (answer.kind !== 'whep') throw new Error('WHEP 교환 실패: HTTP 404')
      const { answer: answered, close } = await answerWhep(await clipOf(answer.clip), sdp)
      // The connection has to outlive this request, so it is closed when the world ends and not
      // when the answer is returned.
      world.onEnd(close)
      return { sdp: answered }
    },

    // Leaves the streams column unset: such a camera has its rtsp_url alone, where a seeded one
    // also has a list of streams. Missing details become null, but a missing note becomes an empty
    // string.
    async 'add-camera'({ name, rtsp_url, vendor, location, note, username, password }: AddedCamera) {
      const database = await openDatabase()
      database.run(
        `INSERT INTO cameras (id, name, vendor, location, note, rtsp_url, created_at, username, password)
          VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)`,
        [
          `cam-${randomUUID()}`,
          name,
          vendor ?? null,
          location ?? null,
          note ?? '',
          rtsp_url,
          world.now(),
          username ?? null,
          password ?? null,
        ],
      )
    },
  }

  // Opens the session for an outside address under the id that the window already has, and returns
  // where to play it. Whatever kind the camera answers with, it is served as mp4. A refusal is
  // passed on as the session's content, so the window opens all the same.
  function openDirect(url: string, session_id: string): string {
    const answer = ask(url)
    return open('mp4', 'refusal' in answer ? answer : { clip: answer.clip }, 'h264', session_id).src
  }
}
