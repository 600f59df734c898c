/*
 * A foldable log of what was changed about a channel. While it is folded, `useLoad` gets a null
 * key instead of a request to make; once open, the key is made of the slug and the change count,
 * so a new change means a new key. Each entry then takes its sentence and dot colour from
 * `auditLine` and its age from `relativeAuditTime`.
 */
import { ChevronRight, History } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useLoad } from '~/foundation/async/use-load'
import { useTimeText } from '~/foundation/format/use-time-text'
import { classes } from '~/foundation/kit/classes'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { ChannelAuditEntry } from '~/platform/bridge/core'
import { useChannelInfoT } from '../info/texts'
import { auditLine } from './audit-kinds'
import { relativeAuditTime } from './audit-time'

interface MemberAuditProps {
  slug: string
  /** Grows when the log has something new. */
  changeCount: number
}

/** What was changed about the channel and its members, on demand. */
export function MemberAudit({ slug, changeCount }: MemberAuditProps) {
  const t = useChannelInfoT()
  const [isOpen, setOpen] = useState(false)
  // The bridge may lack this function. The key then stays null even when the log is open, and the
  // loader that would call it is not wanted.
  const isWanted = isOpen && typeof api.fetchChannelMemberAudit === 'function'
  // Every change gives another key, say from ["hall", 3] to ["hall", 4]. `keepPrevious` is there
  // so the entries on screen need not vanish while the longer log is on its way.
  const log = useLoad(isWanted ? [slug, changeCount] : null, () => api.fetchChannelMemberAudit(slug), { keepPrevious: true })
  // `isLoading` also holds back the "empty" text below, since an earlier empty log says nothing
  // about the one being loaded.
  const { data: entries, isLoading } = log
  return (
    <div className="mt-2">
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
        className="-mx-2 flex h-8 items-center gap-1.5 rounded-6 px-2 font-medium text-small text-soft transition-colors hover:bg-hover narrow:h-11"
      >
        <History size={14} className="text-faint" />
        {t('channelInfo.sectionMemberAudit')}
        {isLoading ? <Spinner size={12} /> : <ChevronRight size={14} className={classes('text-faint', isOpen && 'rotate-90')} />}
      </button>
      {isOpen && <LoadFailure load={log} />}
      {isOpen && entries?.length === 0 && !isLoading && <p className="py-1 text-muted text-small">{t('channelInfo.memberAuditEmpty')}</p>}
      {isOpen && entries && (
        <ul className="mt-1">
          {entries.map((entry) => (
            <MemberAuditRow key={`${entry.created_at} ${entry.action} ${entry.target_tag}`} entry={entry} />
          ))}
        </ul>
      )}
    </div>
  )
}

function MemberAuditRow({ entry }: { entry: ChannelAuditEntry }) {
  const { text, dot } = auditLine(entry, useChannelInfoT())
  // Passed as a function rather than as finished text, because an age goes stale and has to be
  // worked out again.
  const age = useTimeText(() => relativeAuditTime(entry.created_at))
  return (
    <li className="flex gap-2 py-1 text-small text-soft">
      <span aria-hidden="true" className={classes('mt-1.5 size-1.5 shrink-0 rounded-full', dot)} />
      <span>
        {text} <span className="whitespace-nowrap text-muted">· {age}</span>
      </span>
    </li>
  )
}
