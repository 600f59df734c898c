import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { toast } from '~/foundation/toast/toast'
import { cameraService } from '../../cameras/camera-service'
import { injectStreamCredentials } from '../../cameras/stream-urls'
import { type CameraRecord, type CameraStreamProfile, streamTitle } from '../store/records'

/** By the stream's id, the recording that this view has started. It goes on after the view has closed. */
export type RunningRecordings = Readonly<Record<string, string>>

export function useRecordings() {
  const [running, setRunning] = useState<RunningRecordings>({})

  async function start(camera: CameraRecord, stream: CameraStreamProfile): Promise<void> {
    const { rec_id, output_dir } = await cameraService.startRecording({
      rtsp_url: injectStreamCredentials(stream.url, camera.username, camera.password),
      name: `${camera.name}_${stream.label}`,
    })
    setRunning((recordings) => ({ ...recordings, [stream.id]: rec_id }))
    toast(`녹화 시작 — ${output_dir}`, 'success', { copyable: true })
  }

  async function stop(camera: CameraRecord, stream: CameraStreamProfile, rec_id: string): Promise<void> {
    await cameraService.stopRecording(rec_id).catch((failure: unknown) => console.warn('[rtsp-player] record-stop failed', failure))
    setRunning((recordings) => Object.fromEntries(Object.entries(recordings).filter(([id]) => id !== stream.id)))
    toast(`'${streamTitle(camera, stream)}' 녹화 중지`, 'success')
  }

  const toggle = useAction(
    async (camera: CameraRecord, stream: CameraStreamProfile) => {
      const rec_id = running[stream.id]
      await (rec_id ? stop(camera, stream, rec_id) : start(camera, stream))
    },
    { errorTitle: '녹화 시작 실패', keyOf: (_camera, stream) => stream.id },
  )
  return { running, toggle: toggle.run }
}
