import { audioLevelMeter } from '../../../engine/sound/level-meter'

/** One meter for each voice of a call. */
export class VoiceLevels {
  private readonly meters = new Map<string, { stop(): void }>()
  private readonly report: (key: string, level: number) => void

  constructor(report: (key: string, level: number) => void) {
    this.report = report
  }

  /** Takes the place of the key's old voice. */
  follow(key: string, voice: MediaStream): void {
    this.drop(key)
    this.meters.set(
      key,
      audioLevelMeter(voice, (level) => this.report(key, level)),
    )
  }

  drop(key: string): void {
    this.meters.get(key)?.stop()
    this.meters.delete(key)
  }

  close(): void {
    for (const key of [...this.meters.keys()]) this.drop(key)
  }
}
