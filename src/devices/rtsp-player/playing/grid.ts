import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { cameraService, type GridCameraSpec } from '../../cameras/camera-service'
import { injectStreamCredentials, streamCodecOf } from '../../cameras/stream-urls'
import { type CameraRecord, isDirectProtocol } from '../store/records'

/** The pictures of a square grid: of each of the first cameras the main stream, or the next one that the camera service can start. */
export function gridCameras(cameras: readonly CameraRecord[], columns: number): GridCameraSpec[] {
  return cameras.slice(0, columns ** 2).flatMap(({ name, streams, username, password }) => {
    const stream = streams.find(({ protocol }) => !isDirectProtocol(protocol))
    if (!stream?.url) return []
    return [{ name, rtsp_url: injectStreamCredentials(stream.url, username, password), codec_hint: streamCodecOf(stream.codec_hint) }]
  })
}

export async function openGrid(cameras: readonly CameraRecord[], columns: number): Promise<void> {
  const shown = gridCameras(cameras, columns)
  if (shown.length === 0) return void toast('등록된 카메라가 없습니다', 'warn')
  try {
    toast(`${await cameraService.openGrid(shown, columns)}개 카메라 grid 열림`, 'success')
  } catch (failure) {
    toast(errorMessage(failure), 'error', { title: 'Grid 열기 실패' })
  }
}
