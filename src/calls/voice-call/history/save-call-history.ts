import { createWindowSignal } from '~/foundation/window/window-signal'
import { errorMessage } from '~/platform/bridge/errors'
import { hostPart } from '~/platform/bridge/host-part'
import { fieldsOf, textOf } from '~/platform/bridge/json-fields'
import type { CallRecordingRef } from '../recordings/process-recording'
import { callNoticeText } from './call-notice'
import { type CallHistoryEntry, type CallPeer, saveCall } from './database'

export type CallEndReason = 'normal' | 'rejected' | 'timeout' | 'cancelled' | 'failed' | 'busy' | 'offline'

export interface CallHistoryInput {
  call_id: string
  peer_tag: string
  peer_display_name?: string | null
  /** Whom calling again calls. */
  peers: CallPeer[]
  direction: CallHistoryEntry['direction']
  end_reason: CallEndReason
  duration_sec: number
  /** Both times as ISO texts. */
  initiated_at: string
  ended_at: string
  stats: { avg_rtt_ms?: number; packet_loss_pct?: number; avg_bitrate_kbps?: number }
  channel_slug?: string | null
  is_group: boolean
  recording?: CallRecordingRef
}

/** A call that ended with its window, which can wait for nothing any more: the main window keeps it. */
export const callLeft = createWindowSignal<CallHistoryInput>('call-left')

/** Keeps an ended call in this device's history and posts a notice into its channel. Never fails: each step goes on without the one before. */
export async function saveCallHistory(call: CallHistoryInput): Promise<void> {
  await keepCall(call)
  if (!call.channel_slug) return
  try {
    await postNotice(call.channel_slug, call)
  } catch (failure) {
    console.warn('[voice-call] channel publish failed', errorMessage(failure))
  }
}

/** Only in this device's history, of which every window is told. */
export async function keepCall(call: CallHistoryInput): Promise<void> {
  const { is_group: _, stats, recording, peer_display_name = null, channel_slug = null, ...facts } = call
  try {
    await saveCall({
      ...facts,
      ...stats,
      peer_display_name,
      channel_slug,
      audio_url: recording?.attachment.url ?? null,
      transcript_id: recording?.transcript_id ?? null,
    })
  } catch (failure) {
    console.warn('[voice-call] local history skipped', errorMessage(failure))
  }
  // A window that misses the news reads the history when it is opened next.
  await hostPart('voiceCall')
    .notifyHistoryChanged()
    .catch(() => undefined)
}

async function postNotice(channel_slug: string, call: CallHistoryInput): Promise<void> {
  const { title, body } = callNoticeText(call)
  const { recording } = call
  const posted = await api.plugin.publish('voice-call', channel_slug, {
    title,
    body: recording ? `${body} · 녹음 첨부 — 녹화함에서 확인` : body,
    priority: 'low',
    ...(recording && { attachments: [recording.attachment] }),
  })
  const message_id = idOfPosted(posted)
  if (!recording?.transcript_id || !message_id) return
  // Without the link the recording still stands in both places.
  await hostPart('voiceCall')
    .putTranscript(recording.transcript_id, { message_ref: { channel_slug, message_id } })
    .catch(() => undefined)
}

/** Servers name the id of what was posted differently. */
function idOfPosted(answer: unknown): string | undefined {
  const { _id, id, message_id, message, notification_id } = fieldsOf(answer)
  return [_id, id, message_id, fieldsOf(message)._id, notification_id].map(textOf).find(Boolean)
}
