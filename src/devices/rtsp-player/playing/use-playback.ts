import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useSubscription } from '~/foundation/async/use-subscription'
import { fieldOf, textOf } from '~/platform/bridge/json-fields'
import { cameraService } from '../../cameras/camera-service'
import { injectStreamCredentials, streamCodecOf } from '../../cameras/stream-urls'
import { type CameraRecord, type CameraStreamProfile, isDirectProtocol, randomShortId, streamTitle } from '../store/records'

/** The stream that plays in a window of its own. */
export interface PlaybackSession {
  camera_id: string
  stream_id: string
  session_id: string
}

/** Opens a player window for the stream, and answers the session it belongs to. */
async function openPlayer(camera: CameraRecord, stream: CameraStreamProfile): Promise<string> {
  const name = streamTitle(camera, stream)
  if (isDirectProtocol(stream.protocol)) {
    const session_id = `${stream.protocol}-${randomShortId()}`
    await cameraService.openWindow({ src: stream.url, name, session_id, mode: stream.protocol === 'whep' ? 'whep' : 'native' })
    return session_id
  }
  const rtsp_url = injectStreamCredentials(stream.url, camera.username, camera.password)
  return cameraService.play(rtsp_url, name, { transport: stream.transport, codec_hint: streamCodecOf(stream.codec_hint) })
}

/** One stream plays at a time; its window outlives the view. */
export function usePlayback() {
  const [playing, setPlaying] = useState<PlaybackSession | null>(null)

  useSubscription<unknown>(
    (listener) => api.plugin.onEvent('rtsp-player', 'window-closed', listener),
    (closed) => setPlaying((session) => (session?.session_id === fieldOf('session_id', textOf)(closed) ? null : session)),
  )

  const stop = async () => {
    if (!playing) return
    setPlaying(null)
    // The session may have ended already.
    await cameraService.stop(playing.session_id).catch(() => undefined)
  }
  const play = useAction(
    async (camera: CameraRecord, stream: CameraStreamProfile) => {
      await stop()
      const session_id = await openPlayer(camera, stream)
      setPlaying({ camera_id: camera.id, stream_id: stream.id, session_id })
    },
    { errorTitle: '재생 실패' },
  )
  return { playing, play, stop }
}
