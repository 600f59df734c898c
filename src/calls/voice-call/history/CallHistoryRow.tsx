/*
 * Draws one saved call as a row: how it ended, with whom and when, with buttons to read its
 * transcript and to call again. The row starts nothing itself; its callbacks take no arguments,
 * since the parent has bound them to the record.
 */
import { FileText, Phone } from 'lucide-react'
import { useTimeText } from '~/foundation/format/use-time-text'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { callRelativeTime } from '../call-formats'
import { CallBadge } from './CallBadge'
import type { CallHistoryEntry } from './database'
import { callEndReasonText } from './end-reason'
import { peerNames, peersOf } from './peers'

interface CallHistoryRowProps {
  record: CallHistoryEntry
  /** This or another row's call is being started. */
  redialing: boolean
  onRedial(): void
  onTranscript(): void
}

export function CallHistoryRow({ record, redialing, onRedial, onTranscript }: CallHistoryRowProps) {
  // Falls back to the tag for null alone; an empty display name would be shown as it is.
  const name = record.peer_display_name ?? record.peer_tag
  // Either field is enough, so audio without a transcript id still gets the dot and the transcript
  // button.
  const isRecorded = Boolean(record.audio_url || record.transcript_id)
  // Decides on the phone button apart from the name: a call that reached nobody still shows a
  // name, but has no peers to call.
  const peers = peersOf(record)
  // Given as a function, not as a finished text, since a relative time goes stale while the record
  // stays the same.
  const time = useTimeText(() => callRelativeTime(record.ended_at))
  return (
    <li className="has-row-controls flex h-14 items-center gap-3 rounded-6 px-2 hover:bg-hover">
      <CallBadge call={record} />
      <div className="min-w-0 flex-1">
        <p className="truncate font-medium text-ink narrow:text-[15px]">{name}</p>
        <p className="flex items-center gap-1.5 text-muted text-small">
          {callEndReasonText(record)}
          {isRecorded && <StatusDot tone="rose" label="녹음됨" />}
        </p>
      </div>
      <time className="shrink-0 text-muted text-small">{time}</time>
      <div className="flex w-15.5 shrink-0 items-center justify-end gap-0.5 narrow:w-20.5">
        {isRecorded && (
          <IconButton label="녹음 전사 보기" onClick={onTranscript}>
            <FileText />
          </IconButton>
        )}
        {peers.length > 0 && (
          <IconButton
            label={`${peerNames(peers)} 에게 다시 통화`}
            disabled={redialing}
            onClick={onRedial}
            className="row-control disabled:cursor-wait!"
          >
            <Phone />
          </IconButton>
        )}
      </div>
    </li>
  )
}
