/*
 * Puts a button under a message that unfolds its payload as JSON, indented by two spaces, as long
 * as the developer option behind useShowMessageDetails is on.
 */
import { ChevronRight } from 'lucide-react'
import { useState } from 'react'
import { classes } from '~/foundation/kit/classes'
import { ScrollingCode } from '~/foundation/text/ScrollingCode'
import { useShowMessageDetails } from './details'

/** For developers: the data that came with the message. */
export function MessageDetailsToggle({ payload }: { payload: Record<string, unknown> }) {
  const offered = useShowMessageDetails()
  const [open, setOpen] = useState(false)
  // Both hooks have run by now, so their order holds when the option flips. The fold state
  // outlives that too: a row left open shows its data again once the option is back on.
  if (!offered) return null
  return (
    <div className="mt-1">
      <button
        type="button"
        aria-expanded={open}
        onClick={() => setOpen(!open)}
        className="inline-flex items-center gap-1 text-muted text-small hover:text-soft"
      >
        <ChevronRight size={14} className={classes('transition-transform', open && 'rotate-90')} />
        세부 정보
      </button>
      {open && (
        <ScrollingCode className="mt-1 overflow-x-auto rounded-8 border border-line bg-sunken px-3 py-2 font-mono text-small">
          {JSON.stringify(payload, null, 2)}
        </ScrollingCode>
      )}
    </div>
  )
}
