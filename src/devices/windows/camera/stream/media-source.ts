import type { Unsubscribe } from '~/platform/bridge/events'

const isHlsAddress = (src: string) => /\.m3u8(\?|$)/i.test(src)

/** Whether the player window shows the address as a picture that changes by itself. */
export const isMjpegAddress = (src: string) => /\/mjpeg(\?|$)|multipart/i.test(src)

/**
 * Gives the element something to play. HLS gets a player of its own wherever one can run: a browser that takes the
 * address itself may stand still for ever when the list of a live stream moves on while it starts.
 */
export function playMedia(video: HTMLVideoElement, src: string, onError?: (text: string) => void): Unsubscribe {
  if (isHlsAddress(src)) return playWithHls(video, src, onError)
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
