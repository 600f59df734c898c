const framesPerReading = 4
/** A smaller change can't be seen. */
const leastChange = 0.04

/** Tells how loud a stream is, from 0 to 1, whenever that changes visibly. It stays silent where sound can't be measured. */
export function audioLevelMeter(stream: MediaStream, onLevel: (level: number) => void): { stop(): void } {
  const ear = openEar(stream)
  if (!ear) return { stop() {} }
  const { context, analyser } = ear
  const samples = new Uint8Array(analyser.fftSize)
  let last: number | undefined
  let frames = 0
  let nextFrame = requestAnimationFrame(read)

  function read(): void {
    nextFrame = requestAnimationFrame(read)
    frames += 1
    if (frames % framesPerReading !== 0) return
    analyser.getByteTimeDomainData(samples)
    const level = levelOf(samples)
    if (last !== undefined && Math.abs(level - last) < leastChange) return
    last = level
    onLevel(level)
  }

  return {
    stop() {
      cancelAnimationFrame(nextFrame)
      context.close().catch(() => undefined)
    },
  }
}

/** Bytes lie around 128. Speech is far from full scale, so it is raised. */
function levelOf(samples: Uint8Array): number {
  let squares = 0
  for (const byte of samples) squares += ((byte - 128) / 128) ** 2
  return Math.min(1, Math.sqrt(squares / samples.length) * 4)
}

/** Not connected to any output, so nothing is heard through it. */
function openEar(stream: MediaStream) {
  let context: AudioContext | undefined
  try {
    context = new AudioContext()
    const analyser = context.createAnalyser()
    analyser.fftSize = 512
    analyser.smoothingTimeConstant = 0.75
    context.createMediaStreamSource(stream).connect(analyser)
    context.resume().catch(() => undefined)
    return { context, analyser }
  } catch {
    context?.close().catch(() => undefined)
    return undefined
  }
}
