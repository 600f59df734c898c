/*
 * Shows one item with its history and dependencies, and offers what can be changed by hand. The
 * panel saves nothing itself: each change goes out through a callback, and the new state comes
 * back in the item it is given. Only the progress slider keeps a value of its own, from the first
 * move until the item's progress changes or the save is refused. Decisions, updates and
 * dependencies are left to their own components.
 */
import { Trash2 } from 'lucide-react'
import { Fragment, type ReactNode, useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Slider } from '~/foundation/kit/choices/Slider'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { DetailHeading, DetailPanel, DetailSection } from '~/foundation/kit/page/DetailPanel'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { VisionItem, VisionProject } from '../data/records'
import { priorityLabels, statusLabels, type VisionStatus, visionStatuses } from '../data/vocabulary'
import { highlightMatches } from '../items/highlight'
import { ProjectChip } from '../items/ProjectChip'
import { DecisionList } from './DecisionList'
import { fullTime } from './times'
import { UpdateList } from './UpdateList'
import { VisionDependencies } from './VisionDependencies'

interface VisionItemDetailProps {
  item: VisionItem
  /** Missing when the item names none that exists. */
  project: VisionProject | undefined
  projects: readonly VisionProject[]
  allItems: readonly VisionItem[]
  /**
   * Marks its matches in the title alone; the description is shown without them.
   */
  searchQ: string
  /** Answers whether it was saved. */
  onProgress(progress: number): Promise<boolean>
  onStatus(status: VisionStatus): void
  onAddDecision(text: string): Promise<boolean>
  onPickDecision(): void
  onMove(projectId: string): void
  onDelete(): void
  onJump(itemId: string): void
  onClose(): void
}

/** One item in full, with what can be changed by hand. Its priority is changed in the list. */
export function VisionItemDetail(props: VisionItemDetailProps) {
  const { item, project, allItems, searchQ, onAddDecision, onPickDecision, onJump, onClose } = props
  return (
    <DetailPanel label="항목 상세" title={<Origin item={item} project={project} />} onClose={onClose}>
      {/* Lines of a length that can be read, between dividers as wide as the pane. */}
      <div className="divide-y divide-line *:pr-[max(16px,100%-704px)]">
        <DetailSection>
          <DetailHeading>{highlightMatches(item.title, searchQ)}</DetailHeading>
          <p className="text-muted">{item.category}</p>
          {item.description && <p className="mt-3 whitespace-pre-line text-body text-reading">{item.description}</p>}
          {item.effort && (
            <p className="mt-3 text-soft">
              예상 노력: <span className="font-mono text-ink">{item.effort}</span>
            </p>
          )}
        </DetailSection>
        <DetailSection>
          <Choices {...props} />
          <ProgressSlider item={item} onCommit={props.onProgress} />
        </DetailSection>
        <DecisionList itemId={item.id} decisions={item.decisions} onAdd={onAddDecision} onPick={onPickDecision} />
        <UpdateList updates={item.updates} />
        <DetailSection title="의존성 chain">
          <VisionDependencies item={item} allItems={allItems} onJump={onJump} />
        </DetailSection>
        <p className="px-4 py-3 font-mono text-caption text-muted">
          생성 {fullTime(item.created_at)} · 수정 {fullTime(item.updated_at)}
          {item.completed_at && ` · 완료 ${fullTime(item.completed_at)}`}
        </p>
      </div>
    </DetailPanel>
  )
}

function Origin({ item, project }: Pick<VisionItemDetailProps, 'item' | 'project'>) {
  const facts: ReactNode[] = [item.id, item.source, priorityLabels[item.priority]]
  return (
    <div className="flex items-center gap-2 font-mono font-normal text-muted text-small">
      {project && <ProjectChip project={project} />}
      <span className="min-w-0 truncate">
        {facts.map((fact, place) => (
          <Fragment key={place}>
            {place > 0 && ' · '}
            {fact}
          </Fragment>
        ))}
      </span>
    </div>
  )
}

/**
 * The two lists count differently: the one for the status begins with a real status, so its
 * position is used as it is, while the one for moving begins with a prompt.
 */
function Choices({ item, projects, onStatus, onMove, onDelete }: VisionItemDetailProps) {
  const targets = projects.filter(({ id, archived }) => !archived && id !== item.project_id)
  return (
    <div className="mb-3 flex flex-wrap items-center gap-x-4 gap-y-2">
      <Choice label="상태" value={item.status} onChoose={(index) => onStatus(visionStatuses[index] ?? item.status)}>
        {optionsOf(visionStatuses.map((status) => [status, statusLabels[status]]))}
      </Choice>
      {targets.length > 0 && (
        <Choice
          label="이동"
          value=""
          onChoose={(index) => {
            // The prompt is option 0, so the first project has position 1 and is found at 0.
            // Choosing the prompt looks up -1, finds nothing and moves nothing.
            const target = targets[index - 1]
            if (target) onMove(target.id)
          }}
        >
          <option value="">다른 프로젝트로</option>
          {optionsOf(targets.map(({ id, name }) => [id, name]))}
        </Choice>
      )}
      <Button variant="plain-danger" icon={<Trash2 size={14} />} {...tooltip('항목 삭제')} onClick={onDelete} className="ml-auto">
        삭제
      </Button>
    </div>
  )
}

interface ChoiceProps {
  label: string
  value: string
  /**
   * Gets the raw position in the list, counting a prompt if there is one.
   */
  onChoose(index: number): void
  children: ReactNode
}

function Choice({ label, value, onChoose, children }: ChoiceProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the list is in the field.
    <label className="flex items-center gap-2 font-medium text-small text-soft">
      {label}
      <SelectField
        actsAtOnce
        value={value}
        onChange={(event) => onChoose(event.target.selectedIndex)}
        className="field-sizing-content max-w-56"
      >
        {children}
      </SelectField>
    </label>
  )
}

/**
 * Moves end on multiples of this, but the stored progress may lie between them.
 */
const progressStep = 5

/** Saves the shown value when the pointer lets go. The keys only move it. */
export function ProgressSlider({ item, onCommit }: { item: VisionItem; onCommit(progress: number): Promise<boolean> }) {
  // Names the item and its progress together, so that a change of either makes a moved value out
  // of date.
  const stored = `${item.id} ${item.progress}`
  const [moved, setMoved] = useState({ from: stored, value: item.progress })
  // The moved value counts only while the item is as it was at the move. If an agent raises M-1
  // from 40 to 55, the texts no longer match and 55 is shown, without an effect to reset the
  // state.
  const value = moved.from === stored ? moved.value : item.progress
  // Rounds in the direction of the move, so that one from an odd value always gets somewhere. From
  // 98, a step up to 99 gives 19.8, then 20, so 100; a step down to 97 gives 19.4, then 19, so 95.
  const move = (to: number) => {
    const steps = to / progressStep
    setMoved({ from: stored, value: (to > value ? Math.ceil(steps) : Math.floor(steps)) * progressStep })
  }
  // Letting go without a move commits the shown value as well. After a refusal the item's progress
  // returns only if the refused value is still the one set: if 40 is refused when the slider has
  // gone on to 60, it stays at 60. After a success nothing is set, since the saved progress
  // arrives with the item.
  const commit = async () => {
    // What was refused is not what the item has.
    if (!(await onCommit(value))) setMoved((now) => (now.value === value ? { from: stored, value: item.progress } : now))
  }
  return (
    <Slider
      label="진행률"
      // With its usual steps the field would take 98 for 100, and a press at its end would change nothing.
      step={value % progressStep ? 1 : progressStep}
      value={value}
      valueText={`${value}%`}
      onChange={move}
      onPointerUp={() => void commit()}
    />
  )
}
