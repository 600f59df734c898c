/*
 * Offers a toggle for each source and a chip for each portal. The choice belongs to the parent: a
 * click only hands a changed list to `onChange`. Counts and portals come with the loaded timeline.
 */
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { toggled } from '~/foundation/kit/choices/toggled'
import { ColorDot } from './ColorDot'
import { type GanttSource, type GanttTimelineData, ganttSourceKeys, ganttSourceLabels } from './records'

interface SourcePanelProps {
  sources: GanttSource[]
  onChange(sources: GanttSource[]): void
  /**
   * Undefined until a timeline has loaded; the toggles then work without counts, and no portals
   * are listed.
   */
  meta: GanttTimelineData['meta'] | undefined
}

/** Which sources the timeline shows, and how the portals among them are doing. */
export function SourcePanel({ sources, onChange, meta }: SourcePanelProps) {
  // The count is compared with 0 instead of being used as the condition itself, since React would
  // print a bare 0. A missing count is treated as 0 and hidden.
  return (
    <div className="flex flex-wrap items-center gap-2">
      {ganttSourceKeys.map((source) => (
        <ToggleButton key={source} pressed={sources.includes(source)} onClick={() => onChange(toggled(sources, source))}>
          {ganttSourceLabels[source]}
          {(meta?.counts[source] ?? 0) > 0 && <span className="font-normal">{meta?.counts[source]}</span>}
        </ToggleButton>
      ))}
      {meta?.portals.map(({ id, name, color, sync_status }) => (
        <span key={id} className="flex h-6 max-w-full items-center gap-1.5 rounded-full bg-well px-2.5 text-small text-soft">
          <ColorDot color={color} />
          <span className="truncate">{name}</span>
          <span className={sync_status === 'error' ? 'text-rose-700' : 'text-muted'}>{sync_status}</span>
        </span>
      ))}
    </div>
  )
}
