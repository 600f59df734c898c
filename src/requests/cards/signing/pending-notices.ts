import { usePolling } from '~/foundation/async/polling'
import { type Load, useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { isDmKey } from '~/foundation/conversations/conversation-keys'
import { formatDateNumeric } from '~/foundation/format/time'
import type { AckRequestDetail, PendingSignNotice } from '~/platform/bridge/tool-records/request-cards'
import { getAckRequest, listPendingSignNotices, noticeChanged } from '../service'

const pollEveryMs = 30_000

/** What the user has yet to sign. A failure keeps the list, and the next poll tries again. */
export function usePendingSignNotices(): Load<PendingSignNotice[]> {
  const notices = useLoad('pending signatures', listPendingSignNotices)
  usePolling(notices.refresh, pollEveryMs)
  useSubscription(noticeChanged.listen, notices.refresh)
  return notices
}

/** Null for one that can't be read: it may have been withdrawn meanwhile, and the list soon tells. */
export const noticeToSign = (id: string): Promise<AckRequestDetail | null> => getAckRequest(id).catch(() => null)

/** "박하린 · #notice · 마감 2026. 3. 5." */
export function noticeOriginText({ requester_name, requester_tag, channel_slug, deadline }: PendingSignNotice): string {
  const channel = channel_slug && !isDmKey(channel_slug) && `#${channel_slug}`
  return [requester_name ?? requester_tag, channel, deadline && `마감 ${formatDateNumeric(new Date(deadline))}`].filter(Boolean).join(' · ')
}
