import type { PluginContext } from '~/foundation/plugins/context'
import type { GanttNode } from '../records'

/** What each section of the editor gets. */
export interface SectionProps {
  node: GanttNode
  ctx: PluginContext
  /** One change at a time in the whole editor. `run` shows its failure, until what has the same name succeeds. */
  change: { isBusy: boolean; run(name: string, work: () => Promise<void>): Promise<boolean> }
  /** Asks for the timeline to be loaded anew. */
  onChanged(): void
}
