/*
 * Renders a small button for a message that has been edited and nothing for others; a click opens
 * the popover with the earlier versions. The popover's module is imported on demand, and the
 * versions are requested only once it is mounted.
 */
import { useState } from 'react'
import { formatDateTimeLong } from '~/foundation/format/time'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { MessageRecord } from '~/platform/bridge/records'

const EditHistoryPopover = onDemand(async () => (await import('./EditHistoryPopover')).EditHistoryPopover, 'dialog')

/** Says that a message was changed, and shows what it said before. */
export function EditHistoryLink({ message }: { message: MessageRecord }) {
  // The clicked button while the popover is open, otherwise null. One value thus says both whether
  // it is open and where it hangs, and a second click on the button sets it back to null.
  const [anchor, setAnchor] = useState<Element | null>(null)
  if (!message.edited_at) return null
  return (
    <>
      <button
        type="button"
        aria-label="수정 이력 보기"
        aria-expanded={anchor !== null}
        {...tooltip(`수정됨 · ${formatDateTimeLong(Date.parse(message.edited_at))} — 클릭해 이력 보기`)}
        onClick={(event) => setAnchor(anchor ? null : event.currentTarget)}
        className="shrink-0 rounded-4 text-muted text-small hover:text-soft hover:underline"
      >
        (수정됨)
      </button>
      {anchor && <EditHistoryPopover messageId={message.id} anchor={anchor} onClose={() => setAnchor(null)} />}
    </>
  )
}
