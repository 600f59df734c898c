/** Two tones, the second a little later and higher. */
const tones = [
  { frequency: 1318.5, after: 0 },
  { frequency: 1760, after: 0.09 },
]
const silence = 0.0001
const loudest = 0.16

function playTone(audio: AudioContext, frequency: number, start: number): void {
  const tone = new OscillatorNode(audio, { frequency })
  const volume = new GainNode(audio, { gain: silence })
  volume.gain.setValueAtTime(silence, start)
  volume.gain.exponentialRampToValueAtTime(loudest, start + 0.012)
  volume.gain.exponentialRampToValueAtTime(silence, start + 0.22)
  tone.connect(volume).connect(audio.destination)
  tone.start(start)
  tone.stop(start + 0.24)
}

const soundsForMs = 600
let isSounding = false

/** The sound of new notices: once for those that come together, since each sound costs the window dearly. */
export function toastChime(): void {
  if (isSounding) return
  try {
    const audio = new AudioContext()
    isSounding = true
    setTimeout(() => {
      isSounding = false
      void audio.close()
    }, soundsForMs)
    for (const { frequency, after } of tones) playTone(audio, frequency, audio.currentTime + after)
  } catch {
    // Without an audio output the notice comes silently.
  }
}
