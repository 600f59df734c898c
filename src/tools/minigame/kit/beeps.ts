/**
 * Plays the games' short sounds with Web Audio. `gameBeeps` picks the tones of a sound, and `play`
 * schedules each on an oscillator of its own, so that they can overlap. All of them share one
 * audio context, which is kept for later beeps.
 */
interface Tone {
  frequency: number
  wave: OscillatorType
  ms: number
  volume: number
  afterMs?: number
}

const sounds = {
  jump: [{ frequency: 680, wave: 'square', ms: 90, volume: 0.04 }],
  point: [{ frequency: 1200, wave: 'sine', ms: 70, volume: 0.035 }],
  die: [
    { frequency: 200, wave: 'sawtooth', ms: 260, volume: 0.06 },
    { frequency: 120, wave: 'sawtooth', ms: 320, volume: 0.05, afterMs: 90 },
  ],
} satisfies Record<string, Tone[]>

/** Made with the first beep: a browser allows sound only after the user has pressed something. */
let audio: AudioContext | undefined

function play({ frequency, wave, ms, volume, afterMs = 0 }: Tone, context: AudioContext) {
  // The audio clock counts in seconds. The second tone of `die` runs from 0.09 to 0.41, starting
  // before the first ends at 0.26.
  const from = context.currentTime + afterMs / 1000
  const until = from + ms / 1000
  const oscillator = context.createOscillator()
  const gain = context.createGain()
  oscillator.type = wave
  oscillator.frequency.value = frequency
  gain.gain.setValueAtTime(volume, from)
  // An exponential ramp cannot reach 0, so it ends just above it.
  gain.gain.exponentialRampToValueAtTime(0.0001, until)
  oscillator.connect(gain).connect(context.destination)
  oscillator.start(from)
  oscillator.stop(until)
}

export function gameBeeps(kind: keyof typeof sounds, enabled: boolean): void {
  if (!enabled) return
  try {
    audio ??= new AudioContext()
    // The `try` does not catch a promise that is rejected later, so this one needs its own
    // `catch`.
    if (audio.state === 'suspended') audio.resume().catch(() => undefined)
    for (const tone of sounds[kind]) play(tone, audio)
  } catch {
    // A device without sound plays in silence.
  }
}
