/*
 * Renders a titled panel in one of two shapes around the same content: filling its area, or as a
 * side column of fixed width that can shrink to a strip. Whether it is collapsed is the caller's
 * state, which the buttons only ask to change through `onToggleCollapse`. Collapsing hides the
 * content without unmounting it, so state inside it survives.
 */
import { ChevronsLeft, ChevronsRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useProjectsT } from '../../texts/use-projects-t'

/**
 * In pixels, as React reads a bare number in `style`.
 */
const projectInfoPanelCollapsedWidth = 36

interface InfoAsideProps {
  title: string
  /** When expanded. */
  width: number
  /** Fills the area and does not collapse. */
  fullWidth?: boolean
  /**
   * Has no effect with `fullWidth`.
   */
  collapsed: boolean
  /**
   * Without it the header has no collapse button. Pass it wherever `collapsed` can be true,
   * because the strip expands through it.
   */
  onToggleCollapse?(): void
  /** Small buttons in the header. */
  actions?: ReactNode
  /** One scrolling column, usually of `InfoSection`s. */
  children: ReactNode
}

/** The panel beside a conversation, which collapses to a strip. */
export function InfoAside({ title, width, fullWidth = false, collapsed, onToggleCollapse, actions, children }: InfoAsideProps) {
  const t = useProjectsT()
  const panel = (
    <>
      <header className="flex h-11 shrink-0 items-center gap-0.5 border-line border-b pr-1.5 pl-4">
        <h2 className="mr-auto truncate font-semibold text-ink text-reading">{title}</h2>
        {actions}
        {!fullWidth && onToggleCollapse && (
          <IconButton label={t('projects.collapse')} onClick={onToggleCollapse}>
            <ChevronsRight />
          </IconButton>
        )}
      </header>
      <div className="min-h-0 flex-1 divide-y divide-line overflow-y-auto">{children}</div>
    </>
  )
  // The content sits at another depth here than in the side column, so a change of `fullWidth`
  // mounts it anew and its state is lost.
  if (fullWidth) {
    return (
      <aside aria-label={title} className="flex min-w-0 flex-1 flex-col bg-sheet">
        {panel}
      </aside>
    )
  }
  // Only the outer width is animated. The inner box keeps the full `width`, pinned to the right
  // edge and clipped, so its text does not wrap anew on the way. While collapsed it is `inert`,
  // which keeps its controls out of the tab order beneath the strip's button.
  return (
    <aside
      aria-label={title}
      className="relative shrink-0 overflow-clip border-line border-l bg-sheet duration-220 ease-out motion-safe:transition-[width] motion-reduce:transition-none"
      style={{ width: collapsed ? projectInfoPanelCollapsedWidth : width }}
    >
      <div
        inert={collapsed}
        className={classes(
          'absolute inset-y-0 right-0 flex flex-col transition-[opacity,visibility] duration-150',
          collapsed && 'invisible opacity-0',
        )}
        style={{ width }}
      >
        {panel}
      </div>
      {collapsed && (
        <button
          type="button"
          aria-label={t('projects.expand')}
          {...tooltip(t('projects.expand'))}
          onClick={onToggleCollapse}
          className="absolute inset-0 flex animate-fade-in flex-col items-center gap-3 pt-3.5 text-small text-soft -outline-offset-2 hover:bg-hover"
        >
          <ChevronsLeft size={16} />
          <span className="[writing-mode:vertical-rl]">{title}</span>
        </button>
      )}
    </aside>
  )
}

interface InfoSectionProps {
  title: string
  icon?: ReactNode
  /** A count or a small remark behind the title. */
  note?: ReactNode
  children: ReactNode
}

/**
 * Brings its own padding but no border: the lines between sections come from the scrolling column
 * of `InfoAside`.
 */
export function InfoSection({ title, icon, note, children }: InfoSectionProps) {
  return (
    <section aria-label={title} className="p-4">
      <header className="mb-2 flex items-center gap-1.5 text-muted text-small">
        {icon}
        <h3 className="font-semibold text-soft">{title}</h3>
        {note}
      </header>
      {children}
    </section>
  )
}
