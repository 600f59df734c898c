import { useAction } from '~/foundation/async/use-action'
import { toast } from '~/foundation/toast/toast'
import { cameraService } from '../../cameras/camera-service'
import { injectStreamCredentials } from '../../cameras/stream-urls'
import { type CameraRecord, type CameraStreamProfile, streamTitle } from '../store/records'
import { noteRecording, recordingKey, useRunningRecordings } from './running-recordings'
import { stopRecording } from './stop-recordings'

/** The recordings that the tool has started. They go on after it has closed, and can be stopped when it is open again. */
export function useRecordings() {
  const running = useRunningRecordings()

  const start = useAction(
    async (camera: CameraRecord, stream: CameraStreamProfile) => {
      const name = `${camera.name}_${stream.label}`
      const rtsp_url = injectStreamCredentials(stream.url, camera.username, camera.password)
      const { rec_id, output_dir } = await cameraService.startRecording({ rtsp_url, name })
      noteRecording(recordingKey(camera, stream), rec_id)
      toast(`녹화 시작 — ${output_dir}`, 'success', { copyable: true })
    },
    { errorTitle: '녹화 시작 실패', keyOf: recordingKey },
  )
  const stop = useAction(
    async (camera: CameraRecord, stream: CameraStreamProfile) => {
      await stopRecording(recordingKey(camera, stream))
      toast(`'${streamTitle(camera, stream)}' 녹화 중지`, 'success')
    },
    { errorTitle: '녹화 중지 실패', keyOf: recordingKey },
  )
  return {
    running,
    toggle: (camera: CameraRecord, stream: CameraStreamProfile) =>
      void (running[recordingKey(camera, stream)] ? stop : start).run(camera, stream),
  }
}
