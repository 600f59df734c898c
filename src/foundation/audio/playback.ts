/** Times are seconds. */
export const notStarted = { isPlaying: false, position: 0, duration: 0, speed: 1, hasFailed: false }

export type Playback = ReturnType<typeof createPlayback>

const farPastTheEnd = 1e9

/** Starts an audio element and reports what a player shows of it. */
export function createPlayback(audio: HTMLAudioElement, report: (change: Partial<typeof notStarted>) => void) {
  const listening = new AbortController()
  const on = (event: keyof HTMLMediaElementEventMap, listener: () => void) =>
    audio.addEventListener(event, listener, { signal: listening.signal })
  let isMeasuring = false
  let wantsToPlay = true

  // A start that the system refuses leaves the player paused.
  const play = () => void audio.play().catch(() => undefined)

  function seek(position: number) {
    audio.currentTime = position
    report({ position })
  }

  // A browser's recorder writes no duration into its file; the element finds it when it is sent to the end.
  on('loadedmetadata', () => {
    isMeasuring = !Number.isFinite(audio.duration)
    if (!isMeasuring) return report({ duration: audio.duration })
    audio.pause()
    audio.currentTime = farPastTheEnd
  })
  on('durationchange', () => {
    if (!Number.isFinite(audio.duration)) return
    report({ duration: audio.duration })
    if (!isMeasuring) return
    isMeasuring = false
    seek(0)
    if (wantsToPlay) play()
  })
  on('timeupdate', () => !isMeasuring && report({ position: audio.currentTime }))
  on('playing', () => report({ isPlaying: true }))
  on('pause', () => report({ isPlaying: false }))
  on('ended', () => report({ isPlaying: false, position: 0 }))
  on('error', () => report({ hasFailed: true }))
  play()

  return {
    seek,
    toggle() {
      wantsToPlay = audio.paused
      if (!wantsToPlay) audio.pause()
      else if (!isMeasuring) play()
    },
    setSpeed(speed: number) {
      audio.playbackRate = speed
      report({ speed })
    },
    close() {
      listening.abort()
      audio.pause()
    },
  }
}
