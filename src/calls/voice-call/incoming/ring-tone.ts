/**
 * Makes the ringing sound with Web Audio instead of a sound file. One AudioContext serves a whole
 * ringing: a chain of timeouts plays a fresh oscillator in it each round, and stop breaks the
 * chain and closes the context, which also cuts off a beep under way.
 */
const onMs = 250
const offMs = 750
const rampMs = 20
const frequency = 880
const loudness = 0.06

/** Beeps once a second until it is stopped. Where there is no sound the call still shows. */
export function startRingTone(): { stop(): void } {
  const context = openSound()
  if (!context) return { stop: () => undefined }
  let timer: ReturnType<typeof setTimeout>
  const beepOnAndOn = () => {
    beep(context)
    timer = setTimeout(beepOnAndOn, onMs + offMs)
  }
  beepOnAndOn()
  return {
    stop() {
      clearTimeout(timer)
      context.close().catch(() => undefined)
    },
  }
}

function openSound(): AudioContext | undefined {
  try {
    return new AudioContext()
  } catch {
    return undefined
  }
}

function beep(context: AudioContext): void {
  const start = context.currentTime
  const after = (ms: number) => start + ms / 1000
  const volume = context.createGain()
  volume.gain.setValueAtTime(0, start)
  volume.gain.linearRampToValueAtTime(loudness, after(rampMs))
  // Holds the volume from 20 to 230 ms. Without this point the fade to zero would begin right
  // after the rise.
  volume.gain.setValueAtTime(loudness, after(onMs - rampMs))
  volume.gain.linearRampToValueAtTime(0, after(onMs))
  const tone = context.createOscillator()
  tone.frequency.value = frequency
  tone.connect(volume).connect(context.destination)
  tone.start()
  // Ends 10 ms after the volume has reached zero, so the cut is not heard.
  tone.stop(after(onMs + 10))
}
