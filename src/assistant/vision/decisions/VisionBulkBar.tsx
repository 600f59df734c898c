/*
 * Offers moving, a change of status and deletion for the ticked items, and reports each choice
 * through a callback without changing anything itself. Both menus go through ActionMenu, which
 * answers with a position; the bar looks that position up in the same array that the options were
 * made from, so the two must keep the same order.
 */
import { Trash2, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { VisionProject } from '../data/records'
import { statusLabels, type VisionStatus, visionStatuses } from '../data/vocabulary'

interface VisionBulkBarProps {
  selectedCount: number
  projects: readonly VisionProject[]
  currentProjectId: string | undefined
  onClear(): void
  onMove(projectId: string): void
  onSetStatus(status: VisionStatus): void
  onDelete(): void
}

/** What can be done with all ticked items at once. */
export function VisionBulkBar(props: VisionBulkBarProps) {
  const { selectedCount, projects, currentProjectId, onClear, onMove, onSetStatus, onDelete } = props
  // Archived projects and the current one are no targets. When no current project is given, each
  // one that isn't archived is offered; when none is left, the menu is not shown.
  const targets = projects.filter(({ id, archived }) => !archived && id !== currentProjectId)
  return (
    <div role="toolbar" aria-label="선택한 항목" className="flex shrink-0 items-center gap-1.5 bg-accent-row py-1.5 pr-5 pl-3 text-small">
      <IconButton label="선택 해제 (Esc)" onClick={onClear}>
        <X />
      </IconButton>
      <span className="mr-auto whitespace-nowrap font-semibold text-accent-ink">{selectedCount}개 선택</span>
      {targets.length > 0 && (
        <ActionMenu label="다른 프로젝트로 이동" caption="이동" onChoose={(index) => targets[index] && onMove(targets[index].id)}>
          {targets.map(({ id, name }) => (
            <option key={id}>{name}</option>
          ))}
        </ActionMenu>
      )}
      <ActionMenu label="상태 일괄 변경" caption="상태" onChoose={(index) => visionStatuses[index] && onSetStatus(visionStatuses[index])}>
        {visionStatuses.map((status) => (
          <option key={status}>{statusLabels[status]}</option>
        ))}
      </ActionMenu>
      <Button variant="plain-danger" icon={<Trash2 size={14} />} {...tooltip('일괄 삭제')} onClick={onDelete}>
        삭제
      </Button>
    </div>
  )
}

interface ActionMenuProps {
  label: string
  /** Stands in the field whatever was chosen before. */
  caption: string
  /**
   * The position among the children, without the caption. It is -1 for the caption itself, where
   * the callers' lookup finds nothing and no action follows.
   */
  onChoose(index: number): void
  children: ReactNode
}

/**
 * The value stays empty, so the field returns to its caption after a choice and the same action
 * can be chosen again. The caption is option 0, hence the subtraction: the second status has
 * selectedIndex 2, which becomes 1 and finds in_progress.
 */
function ActionMenu({ label, caption, onChoose, children }: ActionMenuProps) {
  return (
    <SelectField
      actsAtOnce
      aria-label={label}
      {...tooltip(label)}
      value=""
      onChange={(event) => onChoose(event.target.selectedIndex - 1)}
      className="field-sizing-content font-medium text-small"
    >
      <option value="">{caption}</option>
      {children}
    </SelectField>
  )
}
