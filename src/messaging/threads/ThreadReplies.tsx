/*
 * Shows the replies of a thread or what stands in for them: a loading sign, an error or an
 * invitation to write the first one. The checks run in that order, and rows are drawn when none of
 * them applies.
 */
import { MessageSquareText } from 'lucide-react'
import { Fragment } from 'react'
import { isSameDay } from '~/foundation/dates/local-days'
import { formatDateTimeLong } from '~/foundation/format/time'
import { ErrorStrip } from '~/foundation/kit/ErrorState'
import { Loading } from '~/foundation/kit/Loading'
import { DaySeparator } from '~/messaging/message-list/DaySeparator'
import type { MessageRecord } from '~/platform/bridge/records'
import { ThreadReplyRow } from './ThreadReplyRow'

interface ThreadRepliesProps {
  parentId: string
  replies: MessageRecord[]
  /** When the thread began. */
  startedAt: number
  isLoading: boolean
  error: string | null
}

export function ThreadReplies({ parentId, replies, startedAt, isLoading, error }: ThreadRepliesProps) {
  if (isLoading && replies.length === 0) return <Loading />
  // Comes before the check for an empty list, so that a failed load does not read as a thread
  // without replies.
  if (error) {
    return (
      <div className="p-4">
        <ErrorStrip text={error} />
      </div>
    )
  }
  if (replies.length === 0) {
    return (
      <div className="flex flex-col items-center gap-2 px-6 py-10 text-center text-muted">
        <MessageSquareText size={20} aria-hidden className="text-faint" />
        <p>
          아직 답글이 없습니다.
          <br />
          아래에 첫 답글을 남겨보세요.
        </p>
      </div>
    )
  }
  return replies.map((reply, place) => {
    // The first reply is measured against the start of the thread. Begun on Monday with two
    // replies on Tuesday, it gets one separator, above the first.
    const previous = replies[place - 1]?.received_at ?? startedAt
    return (
      <Fragment key={reply.client_key ?? reply.id}>
        {!isSameDay(new Date(reply.received_at), new Date(previous)) && (
          <DaySeparator label={formatDateTimeLong(reply.received_at)} time={reply.received_at} />
        )}
        <ThreadReplyRow reply={reply} parentId={parentId} />
      </Fragment>
    )
  })
}
