import { useEffect, useEffectEvent, useRef, useState } from 'react'

/** Plays a stream in the video element that gets `videoRef`. */
export function useStreamPlayback(stream: MediaStream | null | undefined) {
  const videoRef = useRef<HTMLVideoElement>(null)
  const [needsTap, setNeedsTap] = useState(false)

  async function play(): Promise<void> {
    setNeedsTap(false)
    if (videoRef.current && (await isRefused(videoRef.current))) setNeedsTap(true)
  }
  const begin = useEffectEvent(play)
  useEffect(() => {
    const video = videoRef.current
    if (!video || !stream) return
    video.srcObject = stream
    void begin()
    return () => {
      video.srcObject = null
    }
  }, [stream])

  /** `needsTap`: the platform plays only after a press, whose handler is `play`. */
  return { videoRef, needsTap, play }
}

/** Another stream in its place interrupts a start too; that is no refusal. */
async function isRefused(video: HTMLVideoElement): Promise<boolean> {
  try {
    await video.play()
    return false
  } catch (failure) {
    return failure instanceof DOMException && failure.name === 'NotAllowedError'
  }
}
