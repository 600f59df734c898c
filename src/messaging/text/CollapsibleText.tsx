import { ChevronDown } from 'lucide-react'
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { classes } from '~/foundation/kit/classes'
import { watchResize } from '~/foundation/window/watch-resize'

/** A text this much taller than the limit still shows whole, rather than hiding a sliver. */
const tolerancePx = 4

interface CollapsibleTextProps {
  children: ReactNode
  /** Follows the last word, or the toggle where there is one. */
  trailing?: ReactNode
  contentClassName?: string
  /** For a block around text and toggle. */
  className?: string
  collapsedMaxPx?: number
}

/** Folds a long text, with a toggle below it. */
export function CollapsibleText({ children, trailing, contentClassName, className, collapsedMaxPx = 300 }: CollapsibleTextProps) {
  const content = useRef<HTMLDivElement>(null)
  const inlineTrailing = useRef<HTMLSpanElement>(null)
  const [tooTall, setTooTall] = useState(false)
  const [open, setOpen] = useState(false)

  // All texts of a page are measured after all of them are in place, so the browser lays the page out once.
  useLayoutEffect(() => {
    const element = content.current
    if (!element) return
    const measure = () => setTooTall(isTallerThan(collapsedMaxPx + tolerancePx, element, inlineTrailing.current))
    measure()
    return watchResize(element, measure)
  }, [collapsedMaxPx])

  const folded = tooTall && !open
  // Also before it is measured a long text is about as high as folded, since a list places its rows in the same moment.
  const maxHeight = tooTall ? collapsedMaxPx : `calc(${collapsedMaxPx + tolerancePx}px + 1lh)`
  const text = (
    <>
      <div
        ref={content}
        className={classes(contentClassName, folded && 'overflow-hidden [mask-image:linear-gradient(to_top,transparent,black_28px)]')}
        style={tooTall && open ? undefined : { maxHeight }}
      >
        {children}
        {!tooTall && trailing && (
          <span ref={inlineTrailing} className="inline-flex h-lh items-center gap-1.5 pl-1.5 align-top empty:hidden">
            {trailing}
          </span>
        )}
      </div>
      {tooTall && (
        <div className="flex items-center gap-2">
          <button
            type="button"
            aria-expanded={open}
            onClick={() => setOpen(!open)}
            className="inline-flex items-center gap-1 rounded-4 font-semibold text-accent-ink text-small hover:underline"
          >
            <ChevronDown size={14} className={classes('transition-transform', open && 'rotate-180')} />
            {open ? '접기' : '더보기'}
          </button>
          {trailing}
        </div>
      )}
    </>
  )
  return className ? <div className={className}>{text}</div> : text
}

/** The full height counts, also while the text is folded, but not a last line that holds the trailing element alone. */
function isTallerThan(limit: number, content: HTMLElement, trailing: HTMLElement | null): boolean {
  if (content.scrollHeight <= limit) return false
  if (!trailing?.hasChildNodes()) return true
  const onOwnLine = trailing.offsetLeft <= content.offsetLeft
  return !onOwnLine || trailing.offsetTop - content.offsetTop > limit
}
