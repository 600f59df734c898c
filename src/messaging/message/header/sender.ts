import type { MessageRecord } from '~/platform/bridge/records'

/** Whom a row names while no profile is known. A notice without sender speaks for its channel. */
export function senderFallbackName({ sender, channel_slug }: MessageRecord, channelName: string | null): string {
  return sender?.display_name || sender?.id || (channel_slug && (channelName || channel_slug)) || 'unknown'
}
