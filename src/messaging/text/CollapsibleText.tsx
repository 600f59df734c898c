import { ChevronDown } from 'lucide-react'
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { classes } from '~/foundation/kit/classes'
import { watchResize } from './watch-resize'

/** A text this much taller than the limit still shows whole, rather than hiding a sliver. */
const tolerancePx = 4

export interface CollapsibleTextProps {
  children: ReactNode
  /** Follows the last word, or the toggle where there is one. */
  trailing?: ReactNode
  contentClassName?: string
  className?: string
  collapsedMaxPx?: number
}

/** Without the trailing element, which may have wrapped onto a line of its own. */
function textHeight(content: HTMLElement, trailing: HTMLElement | null): number {
  const wrapped = trailing && trailing.offsetLeft <= content.offsetLeft
  return wrapped ? trailing.offsetTop - content.offsetTop : content.offsetHeight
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
    const measure = () => setTooTall(textHeight(element, inlineTrailing.current) > collapsedMaxPx + tolerancePx)
    measure()
    return watchResize(element, measure)
  }, [collapsedMaxPx])

  const folded = tooTall && !open
  return (
    <div className={className}>
      <div
        className={classes(folded && 'overflow-hidden [mask-image:linear-gradient(to_top,transparent,black_28px)]')}
        style={folded ? { maxHeight: collapsedMaxPx } : undefined}
      >
        <div ref={content} className={contentClassName}>
          {children}
          {!tooTall && trailing && (
            <span ref={inlineTrailing} className="inline-block align-top">
              {trailing}
            </span>
          )}
        </div>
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
    </div>
  )
}
