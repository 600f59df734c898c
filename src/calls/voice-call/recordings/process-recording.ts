/*
 * Uploads a finished call recording, asks for its transcript, and returns the outcome as a value
 * instead of throwing. The upload has to come first, because the request carries the url it
 * yields. The two steps weigh differently: a failed upload makes the whole outcome 'failed', while
 * a failed request still gives 'saved', with a null transcript id.
 */
import { errorMessage } from '~/platform/bridge/errors'
import { hostPart } from '~/platform/bridge/host-part'
import type { TranscriptRequest } from '~/platform/bridge/namespaces/desktop/calls'
import type { AttachmentRecord } from '~/platform/bridge/records'
import type { RecordingResult } from '../../engine/sound/call-recorder'

/** Where a call's recording lies. */
export interface CallRecordingRef {
  attachment: Pick<AttachmentRecord, 'url' | 'name' | 'mime' | 'size'>
  /** Null when no transcript could be asked for. */
  transcript_id: string | null
}

type RecordingOutcome =
  | { kind: 'saved'; recording: CallRecordingRef }
  /** Nothing was said yet. */
  | { kind: 'too-short' }
  | { kind: 'failed'; reason: string }

type RecordedCall = Pick<TranscriptRequest, 'room_id' | 'channel_slug' | 'peer_tags' | 'peer_names' | 'direction'>

/** "통화녹음_2026-03-04-05-06-07.webm", in UTC. */
const recordingName = (mime: string, now: Date) =>
  `통화녹음_${now.toISOString().slice(0, 19).replace(/[T:]/g, '-')}.${mime.includes('ogg') ? 'ogg' : 'webm'}`

/** Uploads a recording and has its speech written down. */
export async function processRecording(audio: RecordingResult, call: RecordedCall): Promise<RecordingOutcome> {
  const { blob, mime, durationSec, bytes } = audio
  // Checked before anything is sent: 0.9 s is too short, exactly 1 s is not.
  if (bytes === 0 || durationSec < 1) return { kind: 'too-short' }
  try {
    const data = new Uint8Array(await blob.arrayBuffer())
    const uploaded = await api.uploadFile({ data, name: recordingName(mime, new Date()), mime, category: 'recording' })
    const { url, name, size } = uploaded
    // The room's id serves as the call's id as well.
    const transcript_id = await requestTranscript({
      ...call,
      call_id: call.room_id,
      audio_url: url,
      audio_mime: mime,
      duration_sec: durationSec,
    })
    // The mime given back is the one the upload reports, not the one the recorder named.
    return { kind: 'saved', recording: { attachment: { url, name, mime: uploaded.mime, size }, transcript_id } }
  } catch (failure) {
    console.warn('[voice-call] recording process failed', errorMessage(failure))
    return { kind: 'failed', reason: errorMessage(failure) }
  }
}

/**
 * Catches its own failure, so that the catch in processRecording doesn't turn an uploaded
 * recording into a failed one.
 */
async function requestTranscript(request: TranscriptRequest): Promise<string | null> {
  try {
    return (await hostPart('voiceCall').createTranscript(request)).id
  } catch (failure) {
    console.warn('[voice-call] transcript create failed', errorMessage(failure))
    return null
  }
}
