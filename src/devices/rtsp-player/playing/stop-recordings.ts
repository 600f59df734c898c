import { cameraService } from '../../cameras/camera-service'
import type { CameraRecord, CameraStreamProfile } from '../store/records'
import { forgetRecording, recordingKey, runningRecordings } from './running-recordings'

/** One that the host fails to stop may go on, and stays in the list for the next try. */
export async function stopRecording(key: string): Promise<void> {
  const rec_id = runningRecordings()[key]
  if (!rec_id) return
  await cameraService.stopRecording(rec_id)
  forgetRecording(key)
}

/** Once a stream is gone from the list, no button could stop its recording any more. */
export async function stopOrphanedRecordings(camera: Pick<CameraRecord, 'id'>, streams: readonly CameraStreamProfile[]): Promise<void> {
  const shown = streams.map((stream) => recordingKey(camera, stream))
  const orphans = Object.keys(runningRecordings()).filter((key) => key.startsWith(`${camera.id}/`) && !shown.includes(key))
  await Promise.all(orphans.map((key) => stopRecording(key).catch(() => undefined)))
}
