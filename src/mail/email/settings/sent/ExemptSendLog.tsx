/*
 * Lists recent mails sent without a channel, with subject, time, recipients and reason. The log is
 * loaded when the component is shown, read entry by entry and rendered as it comes, without
 * sorting or filtering here. One constant sets both how many entries are asked for and when the
 * footer says that the list is cut.
 */
import { TriangleAlert } from 'lucide-react'
import { useLoad } from '~/foundation/async/use-load'
import { Tag } from '~/foundation/kit/marks/Tag'
import { noChannelReasonLabel } from '~/foundation/pickers/target-picker/channel-registration'
import { fieldOf, listOf } from '~/platform/bridge/json-fields'
import { readChannelLogEntry } from '~/platform/bridge/tool-records/mail-settings'
import { mailSubjectLabel } from '../../formats'
import { mailApi } from '../../service'
import { MailSettingsSection } from '../MailSettingsSection'
import { formatRecipients, formatSendTime } from './formats'

/**
 * A log of 20 entries gets the note about the limit, one of 19 does not. The count is all there is
 * to go by, so exactly 20 existing entries bring the note, too.
 */
const mostEntries = 20
/**
 * channelLog is optional in the mail API; without it no request is made and the reader is handed
 * undefined.
 */
const listExemptSends = async () => fieldOf('log', listOf(readChannelLogEntry))(await mailApi().channelLog?.list(mostEntries, 'exempt'))

/** The user's latest mails that were registered in no channel, each with its reason. */
export function ExemptSendLog() {
  const { data: log } = useLoad('exempt-log', listExemptSends)
  // No heading is drawn over an empty log, nor while the first answer is still awaited.
  if (!log?.length) return null
  return (
    <MailSettingsSection title="채널 없음 발송 기록" icon={TriangleAlert}>
      <ul className="flex flex-col gap-2">
        {log.map((entry) => (
          <li key={entry.id} className="rounded-8 border border-line px-3 py-2">
            <p className="flex items-baseline gap-3">
              <span className="flex-1 truncate text-ink">{mailSubjectLabel(entry)}</span>
              <span className="shrink-0 text-muted text-small">{formatSendTime(entry.created_at)}</span>
            </p>
            <p className="text-muted text-small">{formatRecipients(entry)}</p>
            <p className="mt-1 text-small text-soft">
              <Tag tone="amber" className="mr-1.5">
                {noChannelReasonLabel(entry.reason_code)}
              </Tag>
              {entry.reason_text}
            </p>
          </li>
        ))}
      </ul>
      <p className="text-muted text-small">
        {log.length >= mostEntries && `최근 ${mostEntries}건만 표시됩니다. `}발송 시각 기준 365일간 보관됩니다.
      </p>
    </MailSettingsSection>
  )
}
