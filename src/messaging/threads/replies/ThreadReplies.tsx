/*
 * Shows the replies of a thread with a separator where the day changes. Loading fills the view
 * while nothing is held; after that an error strip, if there is one, stands above whatever replies
 * there are. ThreadReplies picks between these states, and ReplyRows draws the list.
 */
import { MessageSquareText } from 'lucide-react'
import { Fragment } from 'react'
import { isSameDay } from '~/foundation/dates/local-days'
import { formatDateTimeLong } from '~/foundation/format/time'
import { DaySeparator } from '~/foundation/kit/lists/DaySeparator'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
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

/** What is held of a thread stays in view while it loads anew, and when that fails. */
export function ThreadReplies({ parentId, replies, startedAt, isLoading, error }: ThreadRepliesProps) {
  // With nothing held, a new attempt shows as loading even if the error of an earlier one is still
  // set.
  if (isLoading && replies.length === 0) return <Loading />
  // The note about an empty thread needs the absence of an error too: after a failed load nobody
  // knows whether there are replies.
  return (
    <>
      {error && (
        <div className="px-4 py-2">
          <ErrorStrip text={error} />
        </div>
      )}
      {replies.length > 0 ? <ReplyRows parentId={parentId} replies={replies} startedAt={startedAt} /> : !error && <NoReplies />}
    </>
  )
}

function NoReplies() {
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

function ReplyRows({ parentId, replies, startedAt }: Pick<ThreadRepliesProps, 'parentId' | 'replies' | 'startedAt'>) {
  return replies.map((reply, place) => {
    // The first reply has none before it and is compared with startedAt, so a separator appears
    // above it if it came on a later day than the thread began.
    const previous = replies[place - 1]?.received_at ?? startedAt
    // The key prefers client_key, so a row that has one stays mounted even if its id changes. The
    // boundary encloses the row alone and leaves the separator outside.
    return (
      <Fragment key={reply.client_key ?? reply.id}>
        {!isSameDay(new Date(reply.received_at), new Date(previous)) && (
          <DaySeparator label={formatDateTimeLong(reply.received_at)} time={reply.received_at} />
        )}
        <RowBoundary record={reply}>
          <ThreadReplyRow reply={reply} parentId={parentId} />
        </RowBoundary>
      </Fragment>
    )
  })
}
