/*
 * Draws one project as a radio-style menu entry with its colour, name, optional description and
 * progress. It holds no state: the picker decides what is selected and supplies the counts, and a
 * click goes straight to the picker's callback.
 */
import { Check } from 'lucide-react'
import { classes } from '~/foundation/kit/classes'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { projectColor } from '../data/project-colors'
import type { VisionProject } from '../data/records'
import type { ProjectCounts } from './project-counts'

interface ProjectPickerRowProps {
  project: VisionProject
  counts: ProjectCounts
  selected: boolean
  onChoose(): void
}

/** A project in the picker's menu; an archived one is dimmed. */
export function ProjectPickerRow({ project, counts: { total, done }, selected, onChoose }: ProjectPickerRowProps) {
  // The row is out of the tab order but can be focused from code. A moving mouse focuses it
  // without scrolling the list, so the focus style doubles as the hover highlight; touch and pen
  // moves leave the focus alone. The percentage is rounded, so 2 of 3 gives 67%, and the check on
  // total avoids the NaN that 0/0 would print.
  return (
    <button
      type="button"
      role="menuitemradio"
      aria-checked={selected}
      tabIndex={-1}
      onClick={onChoose}
      onPointerMove={(event) => event.pointerType === 'mouse' && event.currentTarget.focus({ preventScroll: true })}
      className={classes(
        'flex w-full items-center gap-2.5 rounded-6 px-2.5 py-1.5 text-left outline-none focus:bg-hover active:bg-press',
        project.archived && 'opacity-60',
      )}
    >
      <StatusDot tone={projectColor(project)} />
      <span className="min-w-0 flex-1">
        <span className={classes('flex items-center gap-1.5', selected ? 'font-semibold text-accent-ink' : 'text-body')}>
          <span className="truncate">{project.name}</span>
          {selected && <Check size={14} strokeWidth={2.5} className="shrink-0 text-accent" />}
        </span>
        {project.description && <span className="block truncate text-muted text-small">{project.description}</span>}
      </span>
      <span className="shrink-0 text-right text-muted text-small tabular-nums">
        <span className="block">
          {done}/{total}
        </span>
        <span className="block">{total ? Math.round((done / total) * 100) : 0}%</span>
      </span>
    </button>
  )
}
