/*
 * Turns the single overlay value that the parent holds into the matching dialog, so two of them
 * cannot be open at once. The project editor and the concierge are components of their own,
 * because each calls a hook that is needed only while it is open. Each dialog gets the same
 * onClose.
 */
import type { PluginContext } from '~/foundation/plugins/context'
import { AgentAuditLogDialog } from '../audit/AgentAuditLogDialog'
import { VisionConcierge } from '../concierge/VisionConcierge'
import type { VisionItem } from '../data/records'
import { DecisionFromMessageDialog } from '../decisions/DecisionFromMessageDialog'
import { ProjectEditModal } from '../projects/ProjectEditModal'
import { useVisionSettings } from '../settings/settings'
import { VisionExportDialog } from '../transfer/VisionExportDialog'
import { useProjectActions } from './use-project-actions'
import type { Roadmap } from './use-roadmap'

/** What lies over the roadmap. A project without an id is a new one. */
export type Overlay =
  { kind: 'project'; id?: string } | { kind: 'decision'; item: VisionItem } | { kind: 'exchange' | 'audit' | 'concierge' }

interface OverlaysProps {
  ctx: PluginContext
  overlay: Overlay
  roadmap: Roadmap
  /**
   * The promised boolean goes back to the dialog as the result of its onSelect.
   */
  onAddDecision(item: VisionItem, text: string, ref: string): Promise<boolean>
  onClose(): void
}

export function Overlays({ ctx, overlay, roadmap, onAddDecision, onClose }: OverlaysProps) {
  const { reload } = roadmap
  // The switch covers all five kinds and has no default, so a new kind needs a case of its own
  // here.
  switch (overlay.kind) {
    case 'project':
      return <ProjectEditor ctx={ctx} roadmap={roadmap} projectId={overlay.id} onClose={onClose} />
    case 'decision': {
      // The item is the one stored when the overlay was opened; it is not looked up again in the
      // roadmap.
      const { item } = overlay
      return (
        <DecisionFromMessageDialog
          itemId={item.id}
          itemTitle={item.title}
          onSelect={(text, ref) => onAddDecision(item, text, ref)}
          onClose={onClose}
        />
      )
    }
    case 'exchange':
      // An import writes through ctx and not through the roadmap, so the dialog is given reload to
      // have the roadmap read again.
      return <VisionExportDialog ctx={ctx} onImported={reload} onClose={onClose} />
    case 'audit':
      return <AgentAuditLogDialog ctx={ctx} onClose={onClose} />
    case 'concierge':
      return <Concierge ctx={ctx} roadmap={roadmap} onClose={onClose} />
  }
}

/** Follows the settings while it is open. */
function Concierge({ roadmap: { items, projects }, ...dialog }: Pick<OverlaysProps, 'ctx' | 'roadmap' | 'onClose'>) {
  // Just the settings of the AI provider are picked, and aiProvider goes on under the name
  // provider.
  const { aiProvider: provider, ollamaEndpoint, ollamaModel, claudeEndpoint, claudeModel } = useVisionSettings()
  const config = { provider, ollamaEndpoint, ollamaModel, claudeEndpoint, claudeModel }
  return <VisionConcierge {...dialog} items={items} projects={projects} config={config} />
}

interface ProjectEditorProps {
  ctx: PluginContext
  roadmap: Roadmap
  projectId: string | undefined
  onClose(): void
}

function ProjectEditor({ ctx, roadmap, projectId, onClose }: ProjectEditorProps) {
  // The actions receive onClose as well, so they can close the editor themselves.
  const { save, toggleArchived, remove } = useProjectActions(ctx, roadmap, onClose)
  // Undefined for a new project, and also if the id is not in the roadmap. Save is then called
  // with undefined, and the modal gets no handler for deleting or archiving.
  const project = roadmap.projects.find(({ id }) => id === projectId)
  return (
    <ProjectEditModal
      project={project}
      onClose={onClose}
      onSave={(fields) => save(project, fields)}
      onDelete={project && (() => void remove(project))}
      onArchiveToggle={project && (() => void toggleArchived(project))}
    />
  )
}
