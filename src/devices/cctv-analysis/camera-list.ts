import { createTurns } from '~/foundation/async/pacing/in-turn'
import { pluginKeyValues } from '~/foundation/storage/plugin-storage'
import { idOf, listOf, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'
import { type CameraPassword, protectPassword, revealPassword } from '../cameras/stored-password'

const readCamera = recordOf({ id: idOf, name: '', ip: textOf, username: '', password: '' })
/** A camera to analyse. The list is this tool's own. */
export type CctvCamera = Read<typeof readCamera> & Pick<CameraPassword, 'sealedPassword'>

const store = pluginKeyValues('cctv-analysis')
const listKey = 'cameras'

/** Oldest first; none when there is nothing stored. */
export async function loadCctvCameras(): Promise<CctvCamera[]> {
  const cameras = listOf(readCamera)(await store.get(listKey))
  return Promise.all(cameras.map(async (camera) => ({ ...camera, password: '', ...(await revealPassword(camera.password)) })))
}

const inTurn = createTurns()

/** One list after the other, however long their passwords take. */
export function storeCctvCameras(cameras: readonly CctvCamera[]): Promise<void> {
  return inTurn(async () => {
    const stored = await Promise.all(
      cameras.map(async ({ sealedPassword, ...camera }) => ({
        ...camera,
        password: await protectPassword({ password: camera.password, sealedPassword }),
      })),
    )
    await store.set(listKey, stored)
  })
}
