import { useEffect, useRef } from 'react'
import { useClockTick } from '~/foundation/clocks/clock-tick'
import { errorMessage } from '~/platform/bridge/errors'
import { setAudioOutput } from '../../engine/room/audio-devices'
import { useCall } from './session/call-state'

/** Plays one voice. Where the browser waits for a press, the next attempt after it succeeds. */
export function RemoteAudio({ voice }: { voice: MediaStream }) {
  const audio = useRef<HTMLAudioElement>(null)
  const output = useCall((state) => state.output)
  const now = useClockTick()

  useEffect(() => {
    if (audio.current) audio.current.srcObject = voice
  }, [voice])
  // biome-ignore lint/correctness/useExhaustiveDependencies(voice): another voice stops the player
  // biome-ignore lint/correctness/useExhaustiveDependencies(now): each tick is an attempt
  useEffect(() => {
    if (audio.current?.paused) void play(audio.current)
  }, [voice, now])
  useEffect(() => {
    if (audio.current && output) void setAudioOutput(audio.current, output)
  }, [output])
  // biome-ignore lint/a11y/useMediaCaption: a live voice has no captions
  return <audio ref={audio} hidden />
}

async function play(audio: HTMLAudioElement): Promise<void> {
  try {
    await audio.play()
    useCall.setState({ isPlaybackBlocked: false })
  } catch (failure) {
    // Another voice in its place interrupts a start too; that is no refusal.
    if (!(failure instanceof DOMException && failure.name === 'NotAllowedError') || useCall.getState().isPlaybackBlocked) return
    console.warn('[voice-call] autoplay blocked', errorMessage(failure))
    useCall.setState({ isPlaybackBlocked: true })
  }
}
