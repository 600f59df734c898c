/*
 * Defines what is kept of a recording, how it is listed and how its transcript comes about. The
 * kept form holds the whole transcript, while asListed reduces it to a state and a preview.
 * transcribe replaces the transcript step by step through timers on the world's clock.
 */
import type { CallRecording, CallTranscript } from '~/platform/bridge/tool-records/call-recordings'
import { isoTime } from '../../../world/iso-time'
import type { World } from '../../../world/world'

export interface KeptRecording extends Pick<CallRecording, 'id' | 'call_id' | 'peer_names' | 'peer_tags' | 'duration_sec' | 'audio_url'> {
  /** Who recorded the call. */
  owner: string
  createdAt: number
  transcript: CallTranscript
  /** The message that tells of the call. */
  messageId?: string
}

const previewLength = 80

/**
 * Leaves out the owner and the message id. The preview is the first 80 characters of the text, and
 * the field is absent while there is no text.
 */
export function asListed({ owner: _, createdAt, messageId: __, transcript, ...recording }: KeptRecording): CallRecording {
  const { status, provider, text, segments } = transcript
  return {
    ...recording,
    created_at: isoTime(createdAt),
    status,
    provider,
    has_segments: segments.length > 0,
    ...(text && { text_preview: text.slice(0, previewLength) }),
  }
}

/** No speech is recognised here, and whoever reads a transcript is to know. */
export const sampleNotice = '(샌드박스의 예시 전사입니다. 실제 음성을 인식한 내용이 아닙니다.)'
export const sampleProvider = 'sandbox'

const beginsAfterMs = 1500
/**
 * Counted from the start of the work: a transcript asked for at 0 is processing at 1500 and done
 * at 5500.
 */
const lastsMs = 4000

/** Plays the host's transcription: it waits, works, and is done. */
export function transcribe(world: World, recording: KeptRecording): void {
  const proceed = (transcript: Partial<CallTranscript>) => {
    recording.transcript = { ...recording.transcript, ...transcript }
  }
  // The steps are merged into what is there, so a repeated transcription has to clear the earlier
  // text, segments and error here.
  proceed({ status: 'pending', provider: sampleProvider, text: '', segments: [], error: undefined })
  world.at(world.now() + beginsAfterMs, () => proceed({ status: 'processing' }))
  world.at(world.now() + beginsAfterMs + lastsMs, () => {
    const segments = [
      { start: 0, text: sampleNotice },
      { start: 2, text: `${recording.peer_names.join(', ')} 님과 나눈 통화의 녹음이 이 자리에 글로 남습니다.` },
    ]
    proceed({ status: 'done', language: 'ko', segments, text: segments.map(({ text }) => text).join('\n') })
  })
}
