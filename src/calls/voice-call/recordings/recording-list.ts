import type { CallRecording } from '~/platform/bridge/tool-records/call-recordings'
import { isAudioOnlyRecording } from './service'

/** Whom the call was with, as the row's title: "한지우", "한지우 외 2명". */
export function recordingTitle(recording: CallRecording): { name: string; others: string } {
  const { peer_names, peer_tags } = recording
  return {
    name: peer_names[0] ?? peer_tags[0] ?? '통화',
    others: peer_names.length > 1 ? ` 외 ${peer_names.length - 1}명` : '',
  }
}

/** By the others' names and by what was said. */
export function searchRecordings(recordings: readonly CallRecording[], query: string): readonly CallRecording[] {
  const sought = query.trim().toLowerCase()
  return recordings.filter(({ peer_names, text_preview = '' }) =>
    [...peer_names, text_preview].some((text) => text.toLowerCase().includes(sought)),
  )
}

/** Offered after a failure, and where nothing was heard. */
export function canTranscribeAgain(recording: CallRecording): boolean {
  const { status, has_segments, text_preview } = recording
  if (isAudioOnlyRecording(recording)) return false
  return status === 'failed' || (status === 'done' && !has_segments && !text_preview)
}
