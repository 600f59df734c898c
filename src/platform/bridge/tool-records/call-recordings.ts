import { idOf, listOf, numberOf, oneOf, optional, orElse, type Read, recordOf, textOf } from '../json-fields'

const transcriptStatuses = ['pending', 'processing', 'done', 'failed'] as const
export type TranscriptStatus = (typeof transcriptStatuses)[number]

/** The recording of a call. It shares its id with its transcript. */
export const readCallRecording = recordOf({
  id: idOf,
  call_id: '',
  /** Of the others in the call. */
  peer_names: listOf(textOf),
  peer_tags: listOf(textOf),
  /** The start of the transcript. */
  text_preview: optional(textOf),
  created_at: '',
  duration_sec: optional(numberOf),
  status: orElse(oneOf(transcriptStatuses), 'pending'),
  /** Who wrote the transcript. */
  provider: '',
  /** The transcript says when each piece was spoken. */
  has_segments: false,
  audio_url: '',
})
export type CallRecording = Read<typeof readCallRecording>

export const readCallTranscript = recordOf({
  status: orElse(oneOf(transcriptStatuses), 'done'),
  provider: '',
  language: optional(textOf),
  /** `start` counts seconds from the beginning of the recording. */
  segments: listOf(recordOf({ start: optional(numberOf), text: '' })),
  text: '',
  /** Why it failed. */
  error: optional(textOf),
})
export type CallTranscript = Read<typeof readCallTranscript>
