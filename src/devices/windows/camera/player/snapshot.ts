import { saveBlob } from '~/foundation/files/save-file'
import { hostCapabilities } from '~/platform/bridge/host'

const releaseAfterMs = 10_000

/** Saves the picture where the host keeps them, or as a download; only the host knows a path. */
export async function saveSnapshotImage(name: string, image: Blob): Promise<{ saved: boolean; path?: string }> {
  if (hostCapabilities.multiWindow) {
    return api.saveSnapshot(name, await image.arrayBuffer())
  }
  saveBlob(`${name}.png`, image, releaseAfterMs)
  return { saved: true }
}

export function canvasToPng(canvas: HTMLCanvasElement): Promise<Blob> {
  return new Promise((resolve, reject) => {
    canvas.toBlob((image) => (image ? resolve(image) : reject(new Error('canvas.toBlob 실패'))), 'image/png')
  })
}

/** The frame that the element shows now; nothing before the first. */
export async function videoToPng(video: HTMLVideoElement): Promise<Blob | undefined> {
  if (!video.videoWidth) return undefined
  const canvas = document.createElement('canvas')
  canvas.width = video.videoWidth
  canvas.height = video.videoHeight
  canvas.getContext('2d')?.drawImage(video, 0, 0)
  return canvasToPng(canvas)
}

/** "2026-01-02T03-04-05-678Z", which every file system takes. */
export const fileTime = (ms: number) => new Date(ms).toISOString().replace(/[:.]/g, '-')
