/*
 * Renders the top of an opened mail straight from the message it is given. The star is not kept
 * here: a click hands the caller the wanted value, the opposite of `msg.flagged`, and the star
 * changes when a new `msg` comes in. The viewport decides between a plain sender line and a sender
 * button that unfolds the details, and that unfolding is the one piece of local state.
 */
import { ChevronDown } from 'lucide-react'
import { useState } from 'react'
import { classes } from '~/foundation/kit/classes'
import { useIsNarrow } from '~/foundation/window/viewport'
import type { MailMessage } from '~/platform/bridge/tool-records/mail'
import { formatMailAddress, formatMailAddressList, formatMailDateTime, mailSubjectLabel } from '../formats'
import { StarButton } from '../list/StarButton'

/** Subject, star, sender, recipients and date. The narrow form folds the last two away. */
export function ReaderHeading({ msg, onToggleFlag }: { msg: MailMessage; onToggleFlag(flagged: boolean): void }) {
  const isNarrow = useIsNarrow()
  // Read in the narrow form alone. It outlives a change of width, since the component stays
  // mounted.
  const [isUnfolded, setIsUnfolded] = useState(false)
  const sender = formatMailAddress(msg.from)
  // A recipient list that formats to nothing still gets its line, which then reads "받는사람: (없음)".
  const recipients = `받는사람: ${formatMailAddressList(msg.to) || '(없음)'}`
  // Stays empty without copies, and both forms test for that. The wide one joins it to the
  // recipients with " · ", the narrow one gives it a paragraph of its own.
  const copies = msg.cc.length > 0 ? `참조: ${formatMailAddressList(msg.cc)}` : ''
  return (
    <>
      <div className="flex items-start gap-2">
        <h2 className="min-w-0 flex-1 pt-0.5 text-heading text-ink narrow:line-clamp-2 narrow:pt-2">{mailSubjectLabel(msg)}</h2>
        <StarButton label="별표" aria-pressed={msg.flagged} flagged={msg.flagged} onClick={() => onToggleFlag(!msg.flagged)} />
      </div>
      {isNarrow ? (
        <button
          type="button"
          aria-expanded={isUnfolded}
          onClick={() => setIsUnfolded(!isUnfolded)}
          className="flex h-8 max-w-full items-center gap-1 font-medium text-body"
        >
          <span className="truncate">{sender}</span>
          <ChevronDown size={16} className={classes('shrink-0 text-faint transition-transform', isUnfolded && 'rotate-180')} />
        </button>
      ) : (
        <p className="mt-1 font-medium text-body">{sender}</p>
      )}
      {(!isNarrow || isUnfolded) && (
        <div className="text-muted text-small">
          <div className="max-h-20 overflow-y-auto">
            <p>{!isNarrow && copies ? `${recipients} · ${copies}` : recipients}</p>
            {isNarrow && copies && <p>{copies}</p>}
          </div>
          <p>{formatMailDateTime(msg.date)}</p>
        </div>
      )}
    </>
  )
}
