/*
 * Asks the host for recordings and transcripts and passes its answers through the record readers,
 * so that callers get typed records. The audio-only test lives here too, as list, row and viewer
 * must agree on it.
 */
import { hostPart } from '~/platform/bridge/host-part'
import { listOf } from '~/platform/bridge/json-fields'
import {
  type CallRecording,
  type CallTranscript,
  readCallRecording,
  readCallTranscript,
} from '~/platform/bridge/tool-records/call-recordings'

export const listMyRecordings = async (options: { limit: number }): Promise<CallRecording[]> =>
  listOf(readCallRecording)(await hostPart('voiceCall').listMyRecordings(options))

export const getTranscript = async (id: string): Promise<CallTranscript | undefined> =>
  readCallTranscript(await hostPart('voiceCall').getTranscript(id))

/** Only the sound was kept; nothing was ever transcribed. */
export const isAudioOnlyRecording = ({ status, provider }: Pick<CallRecording, 'status' | 'provider'>): boolean =>
  status === 'failed' && provider === 'desktop-fallback'
