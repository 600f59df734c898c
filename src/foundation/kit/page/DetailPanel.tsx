import { ArrowLeft, X } from 'lucide-react'
import { type ReactNode, use } from 'react'
import { keepClearOfCorner } from '../../toast/corner'
import { IconButton } from '../buttons/IconButton'
import { classes } from '../classes'
import { DetailPlace } from './ListDetail'

interface DetailPanelProps {
  /** Accessible name, and the header's text unless there is a `title`: "요청 정보". */
  label: string
  /** Stands in the header in place of the label, such as a title that can be edited. */
  title?: ReactNode
  /** `IconButton`s before the close button. */
  actions?: ReactNode
  /** Stays in sight below: buttons, the primary one last. One with `className="mr-auto"` stands at the left. */
  footer?: ReactNode
  /** Only outside a `ListDetail`, which brings its own. */
  onClose?(): void
  /** `DetailSection`s. */
  children: ReactNode
}

/** One item in full. In a `ListDetail` it has a close button, or a back arrow while it covers the list. */
export function DetailPanel({ label, title, actions, footer, onClose, children }: DetailPanelProps) {
  const place = use(DetailPlace)
  const close = onClose ?? place?.onClose
  const coversList = place?.coversList ?? false
  return (
    <section aria-label={label} className="flex h-full min-h-0 flex-col">
      <header
        className={classes('flex h-11 shrink-0 items-center gap-0.5 border-line border-b pr-2.5 narrow:h-12', coversList ? 'pl-2' : 'pl-4')}
      >
        {coversList && (
          <IconButton label="목록으로" onClick={() => close?.()}>
            <ArrowLeft />
          </IconButton>
        )}
        <div className="min-w-0 flex-1 pr-1.5 font-semibold text-ink text-reading">{title ?? <h2 className="truncate">{label}</h2>}</div>
        {actions}
        {close && !coversList && (
          <IconButton label="닫기" onClick={() => close()}>
            <X />
          </IconButton>
        )}
      </header>
      <div className="relative min-h-0 flex-1 divide-y divide-line overflow-y-auto">{children}</div>
      {footer && (
        <footer
          ref={keepClearOfCorner}
          className="flex min-h-14 shrink-0 flex-wrap items-center justify-end gap-2 border-line border-t px-4 py-2"
        >
          {footer}
        </footer>
      )}
    </section>
  )
}

interface DetailSectionProps {
  title?: string
  /** A small button at the right of the title. */
  action?: ReactNode
  children: ReactNode
}

/** A part of a `DetailPanel`; a line divides it from the next. Facts are `LabelValueRow`s in a `dl`. */
export function DetailSection({ title, action, children }: DetailSectionProps) {
  return (
    <div className="p-4">
      {title && (
        <div className="mb-2 flex items-center justify-between gap-2">
          <h3 className="font-semibold text-small text-soft">{title}</h3>
          {action}
        </div>
      )}
      {children}
    </div>
  )
}

/** The item's own title at the top of the first section. */
export function DetailHeading({ children }: { children: ReactNode }) {
  return <h3 className="mb-2 text-heading text-ink">{children}</h3>
}
