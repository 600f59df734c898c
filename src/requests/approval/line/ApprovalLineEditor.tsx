/*
 * Edits an approval line that the parent owns: rows are added by search, loaded from a stored
 * line, moved, changed or removed. The component keeps no copy of the line. An edit is handed to
 * `onChange` as an array and shows once the parent passes it back as `line`. The step numbers
 * aren't part of the rows; `lineToSteps` derives them at each render, so moving a row or changing
 * its parallel flag renumbers those below.
 */
import { ChevronDown, ChevronUp, X } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { PluginContext } from '~/foundation/plugins/context'
import { approvalStepTypes } from '~/platform/bridge/tool-records/approvals'
import { stepTypeLabels } from '../labels'
import { type ApprovalLineEntry, lineToSteps, moveRow } from './line'
import { StoredLines } from './StoredLines'
import { UserSearch } from './UserSearch'
import { useStoredLines } from './use-stored-lines'

interface ApprovalLineEditorProps {
  ctx: PluginContext
  line: ApprovalLineEntry[]
  onChange(line: ApprovalLineEntry[]): void
  /**
   * Passed straight on to the search field, so the parent learns of a name that was typed but not
   * picked.
   */
  onType(text: string): void
}

/**
 * Rows are keyed by `approver_tag`, so a line must hold an approver once only. `takenTags` keeps
 * the search from adding the same one again.
 */
export function ApprovalLineEditor({ ctx, line, onChange, onType }: ApprovalLineEditorProps) {
  const stored = useStoredLines(ctx)
  // One step comes back per row, in the same sequence, so `steps[place]` belongs to `line[place]`.
  // Three rows of which the second is parallel are numbered 1, 1, 2.
  const steps = lineToSteps(line)
  return (
    <div className="space-y-2">
      <StoredLines stored={stored} line={line} onApply={onChange} />
      <UserSearch
        placeholder="결재자 검색 (이름/태그)"
        takenTags={line.map((row) => row.approver_tag)}
        onType={onType}
        onPick={({ tag, name }) =>
          onChange([...line, { approver_tag: tag, approver_name: name, approver_sub: null, type: 'approval', parallel: false }])
        }
      />
      {line.length === 0 ? (
        <p className="text-muted text-small">
          {stored.hasAny
            ? '결재선 불러오기로 기존 결재선을 쓰거나, 결재자를 검색해 새로 구성하세요'
            : '결재자를 검색해 결재선을 구성하세요'}
        </p>
      ) : (
        <ol className="divide-y divide-well">
          {line.map((row, place) => (
            <LineRow
              key={row.approver_tag}
              row={row}
              order={steps[place]?.order}
              isFirst={place === 0}
              onChange={(change) => onChange(line.with(place, { ...row, ...change }))}
              onMove={(by) => onChange(moveRow(line, place, by))}
              onRemove={() => onChange(line.toSpliced(place, 1))}
            />
          ))}
        </ol>
      )}
    </div>
  )
}

/**
 * A row doesn't know its place. It reports what should happen, and the editor applies that to the
 * place it rendered the row at.
 */
interface LineRowProps {
  row: ApprovalLineEntry
  order: number | undefined
  /**
   * Disables the parallel box. The flag itself may still be set after a move to the top:
   * `lineToSteps` ignores it there, and it counts again once the row moves down.
   */
  isFirst: boolean
  /**
   * Takes just the changed fields; the editor lays them over the row as it stands.
   */
  onChange(change: Partial<ApprovalLineEntry>): void
  /**
   * -1 is up and 1 is down. At either end `moveRow` returns the line as it was, so the buttons
   * need no check for the first or last row.
   */
  onMove(by: 1 | -1): void
  onRemove(): void
}

function LineRow({ row, order, isFirst, onChange, onMove, onRemove }: LineRowProps) {
  return (
    <li className="flex flex-wrap items-center gap-x-3 gap-y-1 py-1.5">
      <span className="grid size-6 place-items-center rounded-full bg-indigo-100 font-semibold text-caption text-indigo-700">{order}</span>
      <span className="min-w-0 flex-1 narrow:basis-3/4">
        <span className="block truncate font-medium text-ink">{row.approver_name}</span>
        <span className="block truncate text-muted text-small leading-4">{row.approver_tag}</span>
      </span>
      <SelectField
        aria-label="결재 구분"
        value={row.type}
        onChange={(event) => onChange({ type: event.target.value === 'agreement' ? 'agreement' : 'approval' })}
      >
        {optionsOf(approvalStepTypes.map((type) => [type, stepTypeLabels[type]]))}
      </SelectField>
      <span {...tooltip('이전 단계와 동시 처리(병렬)')} className="flex">
        <Checkbox label="동시" checked={row.parallel} disabled={isFirst} onChange={(parallel) => onChange({ parallel })} />
      </span>
      <span className="ml-auto flex">
        <IconButton size="small" label="위로" onClick={() => onMove(-1)}>
          <ChevronUp />
        </IconButton>
        <IconButton size="small" label="아래로" onClick={() => onMove(1)}>
          <ChevronDown />
        </IconButton>
        <IconButton size="small" label="결재선에서 빼기" onClick={onRemove}>
          <X />
        </IconButton>
      </span>
    </li>
  )
}
