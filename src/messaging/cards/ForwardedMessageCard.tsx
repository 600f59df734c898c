/*
 * Shows a forwarded message as a quote with its sender, source, title and body, under the
 * forwarder's own comment. Blank texts are treated like missing ones, and a line about replies is
 * added when there are some.
 */
import { Forward, MessageSquareText } from 'lucide-react'
import { useDisplayName } from '~/foundation/people/names'
import { renderMessageBody } from '~/foundation/text/markdown'
import type { ForwardPayload } from '~/platform/bridge/card-records'

/**
 * Any source but "channel" reads as a private message, even when a label came with it. A channel
 * labelled "설치" gives "#설치"; one without a label gives the general word.
 */
function forwardSource({ source, source_label }: ForwardPayload): string {
  if (source !== 'channel') return '개인 메시지'
  return source_label ? `#${source_label}` : '채널'
}

/** A message from elsewhere, below what the forwarder says about it. Its attachments are the message's own. */
export function ForwardedMessageCard({ forward, comment }: { forward: ForwardPayload; comment: string }) {
  // A missing reply count becomes 0, which hides the line about replies.
  const { original_title, original_body, reply_count = 0 } = forward
  // An empty name is replaced by "알 수 없음" where it is shown.
  const sender = useDisplayName(forward.original_sender_tag, forward.original_sender_name)
  return (
    <>
      {comment.trim() && <div className="max-w-170 whitespace-pre-wrap">{renderMessageBody(comment)}</div>}
      <blockquote className="my-1 max-w-170 border-accent-line border-l-3 py-0.5 pl-3">
        <p className="flex items-center gap-1.5 text-muted text-small">
          <Forward size={14} className="shrink-0" />
          <span className="min-w-0">
            <span className="font-semibold text-soft">{sender || '알 수 없음'}</span> · {forwardSource(forward)}에서 전달됨
          </span>
        </p>
        {original_title && <p className="font-semibold text-ink">{original_title}</p>}
        {original_body?.trim() ? (
          <div className="whitespace-pre-wrap">{renderMessageBody(original_body)}</div>
        ) : (
          <p className="text-muted italic">(첨부만 전달됨)</p>
        )}
        {reply_count > 0 && <RepliesThere forward={forward} count={reply_count} />}
      </blockquote>
    </>
  )
}

/**
 * A component of its own, so that its name hook runs only when there are replies; a conditional
 * hook in the card would break React's rules.
 */
function RepliesThere({ forward, count }: { forward: ForwardPayload; count: number }) {
  const lastReplier = useDisplayName(forward.last_reply_by_tag, forward.last_reply_by_name)
  return (
    <p className="mt-0.5 flex items-center gap-1.5 text-muted text-small">
      <MessageSquareText size={14} className="shrink-0" />
      <span className="min-w-0">
        {count}개 답글{lastReplier && ` · 마지막 ${lastReplier}`}
      </span>
    </p>
  )
}
