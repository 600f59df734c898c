import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { cameraAdded } from '../cameras/camera-service'
import { deleteCamera, listCameras, type SaveOutcome, saveCamera } from './store/cameras'
import type { CameraRecord } from './store/records'
import { pullCameras } from './store/sync'

/** The registered cameras: first what this device has, then what the user's others have added. */
export function useCameras() {
  const cameras = useLoad('cameras', listCameras)
  const pull = useLoad(cameras.data ? 'pull' : null, pullCameras, { onLoaded: () => void cameras.refresh() })
  useSubscription(cameraAdded.listen, cameras.refresh)

  return {
    load: cameras,
    /** Takes over once more what the user's other devices have changed. */
    pull: pull.refresh,
    async save(camera: CameraRecord): Promise<SaveOutcome> {
      const outcome = await saveCamera(camera)
      if (outcome.ok) await cameras.refresh()
      return outcome
    },
    async remove(id: string): Promise<void> {
      await deleteCamera(id)
      cameras.update((rows) => rows.filter((camera) => camera.id !== id))
    },
  }
}
