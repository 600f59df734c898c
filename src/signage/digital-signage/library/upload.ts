import { pickedData } from '~/foundation/files/picked-data'
import type { SignageAsset } from '../records'
import { signageApi } from '../service'

/** What an asset is shown for at first, in seconds. */
const imageDwell = 8
const shortestVideoDwell = 5
const unknownVideoDwell = 15

/** The length of a local video in whole seconds; null when it can't be read, or is endless as that of a browser's own recording. */
function probeVideoDuration(file: File): Promise<number | null> {
  const address = URL.createObjectURL(file)
  const video = document.createElement('video')
  return new Promise<number | null>((resolve) => {
    const answer = (seconds: number | null) => {
      URL.revokeObjectURL(address)
      video.removeAttribute('src')
      resolve(seconds)
    }
    video.onloadedmetadata = () => answer(Number.isFinite(video.duration) ? Math.round(video.duration) : null)
    video.onerror = () => answer(null)
    video.preload = 'metadata'
    video.src = address
  })
}

const withoutExtension = (name: string) => name.replace(/\.[^.]+$/, '')

/** Uploads a picture or video and registers it with the library. The progress is told in whole percent. */
export async function uploadSignageAsset(file: File, onProgress?: (percent: number) => void): Promise<SignageAsset> {
  const upload = { data: await pickedData(file), name: file.name, mime: file.type || 'application/octet-stream' }
  const { url, mime, size, width, height } = await api.uploadFile(upload, ({ sent, total }) => {
    if (total) onProgress?.(Math.round((sent / total) * 100))
  })
  const isVideo = file.type.startsWith('video')
  const duration_sec = isVideo ? await probeVideoDuration(file) : null
  const videoDwell = duration_sec ? Math.max(shortestVideoDwell, duration_sec) : unknownVideoDwell
  return signageApi.createAsset({
    title: withoutExtension(file.name.normalize('NFC')),
    type: isVideo ? 'video' : 'image',
    url,
    mime,
    size,
    width: width ?? null,
    height: height ?? null,
    duration_sec,
    default_dwell_sec: isVideo ? videoDwell : imageDwell,
  })
}
