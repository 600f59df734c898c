import type { TranscriptRequest } from '~/platform/bridge/namespaces/desktop/calls'
import { CallRecorder, type RecordingResult } from '../../../engine/sound/call-recorder'
import { type CallRecordingRef, processRecording } from '../../recordings/process-recording'

interface LostRecording {
  /** Why it could not be saved. */
  reason: string
  saveAgain(): void
}

export interface RecordingState {
  isRecording: boolean
  /** What the window says about a recording, besides that it runs: that it is full, or being saved. */
  recordingNotice: 'limit' | 'saving' | null
  /** What could not be saved, until the user has taken note or tries again. */
  lostRecordings: readonly LostRecording[]
}

interface RecordedRoom {
  /** The call, with everybody who was in it during the recording that ends now. */
  describe(): Pick<TranscriptRequest, 'room_id' | 'channel_slug' | 'peer_tags' | 'peer_names' | 'direction'>
  /** Tells the others. */
  announce(active: boolean): void
  report(change: Partial<Omit<RecordingState, 'lostRecordings'>>): void
  tellLost(recording: LostRecording): void
}

/** The recordings that this device makes of one call, one after the other. */
export class CallRecording {
  private readonly room: RecordedRoom
  private recorder: CallRecorder | null = null
  private saving: Promise<void> = Promise.resolve()
  private unsaved = 0
  private latest: CallRecordingRef | undefined

  constructor(room: RecordedRoom) {
    this.room = room
  }

  get isRunning(): boolean {
    return this.recorder !== null
  }

  /** Whether something would be lost with the window. */
  get isUnsaved(): boolean {
    return this.isRunning || this.unsaved > 0
  }

  /** A recording that has reached its limit runs on for the user, who ends it. */
  start(voices: Iterable<[key: string, voice: MediaStream]>): void {
    const recorder = new CallRecorder({ onLimit: () => this.room.report({ recordingNotice: 'limit' }) })
    for (const [key, voice] of voices) recorder.addStream(key, voice)
    recorder.start()
    this.recorder = recorder
    this.room.report({ isRecording: true, recordingNotice: null })
    this.room.announce(true)
  }

  addVoice(key: string, voice: MediaStream): void {
    this.recorder?.addStream(key, voice)
  }

  removeVoice(key: string): void {
    this.recorder?.removeStream(key)
  }

  /** Ends the recording, if one runs, and saves it. */
  stop(): void {
    const { recorder, room } = this
    if (!recorder) return
    this.recorder = null
    room.report({ isRecording: false })
    room.announce(false)
    this.save(recorder.stop(), room.describe())
  }

  /** The call's latest recording, once everything is saved. */
  async saved(): Promise<CallRecordingRef | undefined> {
    await this.saving
    return this.latest
  }

  /** For a window that goes away. */
  discard(): void {
    void this.recorder?.stop()
    this.recorder = null
  }

  private save(recorded: Promise<RecordingResult>, call: ReturnType<RecordedRoom['describe']>): void {
    this.unsaved += 1
    if (!this.recorder) this.room.report({ recordingNotice: 'saving' })
    this.saving = this.saving.then(async () => {
      const outcome = await processRecording(await recorded, call)
      if (outcome.kind === 'saved') this.latest = outcome.recording
      if (outcome.kind === 'failed') this.room.tellLost({ reason: outcome.reason, saveAgain: () => this.save(recorded, call) })
      this.unsaved -= 1
      // Meanwhile another one may run, or have reached its limit.
      if (!this.recorder && this.unsaved === 0) this.room.report({ recordingNotice: null })
    })
  }
}
