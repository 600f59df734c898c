import type { CallMessageRef, TranscriptRequest } from '~/platform/bridge/namespaces/desktop/calls'
import type { Desktop } from '../../process/desktop'

const pathOf = (id: string) => `/calls/recordings/${encodeURIComponent(id)}`

/** Recordings of calls and what was said in them. The server keeps both, so that all of a user's machines have them. */
export const recordings = ({ ask }: Desktop) => ({
  createTranscript: (recording: TranscriptRequest) => ask('POST', '/calls/recordings', recording),
  getTranscript: async (id: string) => (await ask('GET', `${pathOf(id)}/transcript`)).transcript,
  putTranscript: (id: string, patch: { message_ref: CallMessageRef }) => ask('PATCH', pathOf(id), patch),
  listMyRecordings: async ({ limit }: { limit: number }) => (await ask('GET', `/calls/recordings?limit=${limit}`)).recordings,
  retryTranscript: (id: string) => ask('POST', `${pathOf(id)}/transcript`, {}),
  deleteRecording: (id: string) => ask('DELETE', pathOf(id)),
})
