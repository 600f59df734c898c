/*
 * Shows a finished summary, or in its place the reason why there is none, in a panel that scrolls
 * by itself once it reaches its maximum height. It holds no state: the owner decides when it
 * appears and removes it on close.
 */
import { Sparkles, X } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import type { Written } from './thread-ai'

/** What the assistant says about the thread, between its header and its messages. */
export function SummaryBox({ summary, onClose }: { summary: Written; onClose(): void }) {
  // Decides colour and content alike. TypeScript also narrows `summary` through this constant,
  // which is why each branch below may read its own field.
  const failed = 'error' in summary
  return (
    <section
      aria-label="AI 요약"
      className={classes('max-h-2/5 shrink-0 overflow-y-auto border-line border-b px-4 py-2.5', failed ? 'bg-rose-50' : 'bg-sunken')}
    >
      <header className="flex items-center gap-1.5 font-semibold text-small text-soft">
        <Sparkles size={14} aria-hidden className="text-indigo-600" />
        <span className="flex-1">AI 요약</span>
        <IconButton size="small" label="요약 닫기" onClick={onClose} className="-my-1 -mr-1">
          <X />
        </IconButton>
      </header>
      {failed ? (
        <p role="alert" className="text-rose-700">
          {summary.error}
        </p>
      ) : (
        <p className="whitespace-pre-wrap text-reading">{summary.text}</p>
      )}
    </section>
  )
}
