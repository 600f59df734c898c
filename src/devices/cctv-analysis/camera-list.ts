import { createSharedTurns } from '~/foundation/async/pacing/in-turn'
import { pluginKeyValues } from '~/foundation/storage/plugin-storage'
import { idOf, listOf, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'
import { type CameraPassword, protectPassword, revealPassword } from '../cameras/stored-password'

const readCamera = recordOf({ id: idOf, name: '', ip: textOf, username: '', password: '' })
/** A camera to analyse. The list is this tool's own. */
export type CctvCamera = Read<typeof readCamera> & Pick<CameraPassword, 'storedPassword'>

const store = pluginKeyValues('cctv-analysis')
const listKey = 'cameras'

/** Oldest first; none when there is nothing stored. */
export async function loadCctvCameras(): Promise<CctvCamera[]> {
  const cameras = listOf(readCamera)(await store.get(listKey))
  return Promise.all(cameras.map(async (camera) => ({ ...camera, ...(await revealPassword(camera.password)) })))
}

const inTurn = createSharedTurns('parlora:cctv-analysis')

/** Changes the list as it is now, since another window may have changed it, and answers the new one. */
export function changeCctvCameras(change: (cameras: CctvCamera[]) => CctvCamera[]): Promise<CctvCamera[]> {
  return inTurn(async () => {
    const cameras = change(await loadCctvCameras())
    const stored = await Promise.all(
      cameras.map(async ({ storedPassword, ...camera }) => ({
        ...camera,
        password: await protectPassword({ password: camera.password, storedPassword }),
      })),
    )
    await store.set(listKey, stored)
    return cameras
  })
}
