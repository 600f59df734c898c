import type { Bridge } from '~/platform/bridge/bridge'
import { listOf } from '~/platform/bridge/json-fields'
import type { VoiceCallBridge } from '~/platform/bridge/namespaces/desktop/calls'
import {
  type CallRecording,
  type CallTranscript,
  readCallRecording,
  readCallTranscript,
} from '~/platform/bridge/tool-records/call-recordings'

/** The host's part of recordings and transcripts. A desktop application from before the calls lacks it. */
export function voiceCallApi(): VoiceCallBridge {
  const { voiceCall }: Partial<Bridge> = api
  if (!voiceCall) throw new Error('window.api.voiceCall 사용 불가 (preload 미적용)')
  return voiceCall
}

export const listMyRecordings = async (options: { limit: number }): Promise<CallRecording[]> =>
  listOf(readCallRecording)(await voiceCallApi().listMyRecordings(options))

export const getTranscript = async (id: string): Promise<CallTranscript | undefined> =>
  readCallTranscript(await voiceCallApi().getTranscript(id))

/** Only the sound was kept; nothing was ever transcribed. */
export const isAudioOnlyRecording = ({ status, provider }: Pick<CallRecording, 'status' | 'provider'>): boolean =>
  status === 'failed' && provider === 'desktop-fallback'
