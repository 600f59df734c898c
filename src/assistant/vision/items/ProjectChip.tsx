/*
 * Draws a small bordered tag with a dot and the project's name. One colour from `projectColor`
 * sets both the dot and the tag's tone, and a long name is truncated, not wrapped.
 */
import { classes } from '~/foundation/kit/classes'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { tagTones } from '~/foundation/kit/marks/Tag'
import { projectColor } from '../data/project-colors'
import type { VisionProject } from '../data/records'

/** Which project an item belongs to, in the project's colour. */
export function ProjectChip({ project }: { project: VisionProject }) {
  const color = projectColor(project)
  return (
    <span className={classes('inline-flex min-w-0 items-center gap-1 rounded-4 border px-1.5 font-sans text-tag', tagTones[color])}>
      <StatusDot tone={color} />
      <span className="truncate">{project.name}</span>
    </span>
  )
}
