import { createTurns } from '~/foundation/async/pacing/in-turn'
import { pluginKeyValues } from '~/foundation/storage/plugin-storage'
import { sameUserGuard } from '~/foundation/store/user-change'
import { isGone } from '~/platform/bridge/errors'
import { withoutStreamCredentials } from '../../cameras/stream-urls'
import { type CameraRecord, type CameraStreamProfile, readSyncedCamera, type SyncedCamera } from './records'
import { adoptRow, findRow, listRows } from './rows'

/*
 * The user's other devices learn of the cameras through the server. A change that has not reached it yet is noted on this
 * device, so that the next opening sends it again instead of taking the server's older copy for the newer one.
 */

const pluginId = 'rtsp-player'
const notes = pluginKeyValues(pluginId)
const notePrefix = 'unsynced:'

const inTurn = createTurns()
const latestChanges = new Map<string, symbol>()
/** For each pull under way, the cameras that were changed here since it began. */
const pulls = new Set<Set<string>>()

/** Changes the camera's row, then tells the server. The latter never fails here. */
export async function mirrorChange(id: string, change: () => Promise<void>): Promise<void> {
  latestChanges.set(id, Symbol())
  for (const changed of pulls) changed.add(id)
  await notes.set(notePrefix + id, true)
  await change()
  void send(id)
}

/** The server's copy becomes what the row is when its turn comes. */
function send(id: string): Promise<void> {
  const isSameUser = sameUserGuard()
  return inTurn(async () => {
    if (!isSameUser()) return
    const change = latestChanges.get(id)
    const camera = await findRow(id)
    if (camera) await api.plugin.sync.set(pluginId, id, syncedCopy(camera))
    else await removeCopy(id)
    if (latestChanges.get(id) === change) await notes.delete(notePrefix + id)
  }).catch(() => undefined)
}

async function removeCopy(id: string): Promise<void> {
  try {
    await api.plugin.sync.delete(pluginId, id)
  } catch (failure) {
    if (!isGone(failure)) throw failure
  }
}

function syncedCopy({ username: _username, password: _password, ...camera }: CameraRecord): SyncedCamera {
  return { ...camera, streams: camera.streams.map((stream) => ({ ...stream, url: withoutStreamCredentials(stream.url) })) }
}

const notedCameras = async () => (await notes.list(notePrefix)).map(({ key }) => key.slice(notePrefix.length))

/** Takes over what the user's other devices have saved, less what was changed here and is newer. */
export async function pullCameras(): Promise<void> {
  const changed = new Set<string>()
  const isSameUser = sameUserGuard()
  pulls.add(changed)
  try {
    for (const id of await notedCameras()) await send(id)
    const unsent = await notedCameras()
    const entries = await api.plugin.sync.list(pluginId)
    const known = new Map((await listRows()).map((camera) => [camera.id, camera]))
    if (!isSameUser()) return
    for (const { value, deleted_at } of entries) {
      const camera = deleted_at ? undefined : readSyncedCamera(value)
      if (!camera || unsent.includes(camera.id) || changed.has(camera.id)) continue
      await adoptRow({ ...camera, streams: withKnownLogins(camera.streams, known.get(camera.id)?.streams) })
    }
  } catch (failure) {
    console.warn(`[${pluginId}] sync pull failed`, failure)
  } finally {
    pulls.delete(changed)
  }
}

/** The server knows no logins, so an address that differs by nothing else stays as the user typed it. */
function withKnownLogins(streams: CameraStreamProfile[], known: CameraStreamProfile[] = []): CameraStreamProfile[] {
  return streams.map((stream) => {
    const url = known.find(({ id }) => id === stream.id)?.url
    const isSame = url && withoutStreamCredentials(url) === withoutStreamCredentials(stream.url)
    return isSame ? { ...stream, url } : stream
  })
}
