import type { Unsubscribe } from '~/platform/bridge/events'

export const isHlsAddress = (src: string) => /\.m3u8(\?|$)/i.test(src)

/** Whether the player window shows the address as a picture that changes by itself. */
export const isMjpegAddress = (src: string) => /\/mjpeg(\?|$)|multipart/i.test(src)

const hlsType = 'application/vnd.apple.mpegurl'

/** Gives the element something to play. Where the platform can't play HLS by itself, a player for it is loaded. */
export function playMedia(video: HTMLVideoElement, src: string, onError?: (text: string) => void): Unsubscribe {
  if (isHlsAddress(src) && !video.canPlayType(hlsType)) return playWithHls(video, src, onError)
  video.src = src
  return () => endMedia(video)
}

function playWithHls(video: HTMLVideoElement, src: string, onError?: (text: string) => void): Unsubscribe {
  let end = () => endMedia(video)
  let isOver = false
  import('hls.js').then(
    ({ default: Hls }) => {
      if (isOver) return
      if (!Hls.isSupported()) {
        video.src = src
        return
      }
      const player = new Hls({ lowLatencyMode: true, liveSyncDuration: 2, liveMaxLatencyDuration: 5 })
      player.on(Hls.Events.ERROR, (_event, { fatal, details }) => fatal && onError?.(details))
      player.loadSource(src)
      player.attachMedia(video)
      end = () => player.destroy()
    },
    () => onError?.(''),
  )
  return () => {
    isOver = true
    end()
  }
}

/** An element that is only removed would keep its connection. */
function endMedia(video: HTMLVideoElement): void {
  video.removeAttribute('src')
  video.load()
}
