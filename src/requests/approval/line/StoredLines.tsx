/*
 * Offers the recent line and the named presets in a fold-out list, and a row for naming the
 * current line. The stored lines and the actions on them come from `stored`; kept here are only
 * whether the list is open and the name being typed. A chosen line is converted by `stepsToLine`
 * and handed to `onApply` whole, to take the place of the current one rather than be added to it.
 */
import { FolderOpen, Save, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { TextField } from '~/foundation/kit/fields/TextField'
import { consumeEscape } from '~/foundation/kit/layers/keys'
import { MenuSeparator } from '~/foundation/kit/popups/Menu'
import type { LineStep } from '~/platform/bridge/tool-records/approvals'
import { type ApprovalLineEntry, approverName, stepsToLine } from './line'
import type { StoredLinesState } from './use-stored-lines'

interface StoredLinesProps {
  stored: StoredLinesState
  line: ApprovalLineEntry[]
  onApply(line: ApprovalLineEntry[]): void
}

/** Loads a stored line into the editor, and saves the editor's line under a name. */
export function StoredLines({ stored, line, onApply }: StoredLinesProps) {
  const { presets, recent, hasAny } = stored
  const [isMenuOpen, setIsMenuOpen] = useState(false)
  /** Null while the naming row is closed. */
  const [name, setName] = useState<string | null>(null)

  const apply = (steps: LineStep[]) => {
    // Stored steps carry order numbers, while the editor's rows carry a parallel flag: orders 1,
    // 1, 2 become false, true, false. Missing names are filled with the tag on the way.
    onApply(stepsToLine(steps))
    setIsMenuOpen(false)
  }
  const save = async () => {
    const trimmed = name?.trim() ?? ''
    // The row closes only if the save answers truthy and the name isn't blank. Otherwise it stays
    // open with what was typed, ready for another try.
    if ((await stored.save.run(trimmed, line)) && trimmed) setName(null)
  }

  return (
    <>
      <div className="flex gap-2">
        <Button
          size="small"
          icon={<FolderOpen size={14} />}
          disabled={!hasAny}
          aria-expanded={isMenuOpen}
          onClick={() => setIsMenuOpen(!isMenuOpen)}
        >
          결재선 불러오기
        </Button>
        {line.length > 0 && name === null && (
          <Button size="small" variant="plain" icon={<Save size={14} />} onClick={() => setName('')}>
            현재 결재선 저장
          </Button>
        )}
      </div>
      {isMenuOpen && hasAny && (
        <div className="max-h-60 overflow-y-auto rounded-8 border border-line-strong p-1">
          {recent.length > 0 && <StoredLine name="최근 사용한 결재선" steps={recent} onApply={() => apply(recent)} />}
          {recent.length > 0 && presets.length > 0 && <MenuSeparator />}
          {presets.map((preset) => (
            <div key={preset._id} className="flex items-center gap-1 pr-1">
              <StoredLine
                name={preset.name}
                steps={preset.steps}
                onApply={() => {
                  // The line is applied and the list closed before the preset is touched, so
                  // neither waits for that call.
                  apply(preset.steps)
                  // Only presets are touched; the recent line is applied without an id. `void`
                  // marks that the result is deliberately not awaited.
                  void stored.touch.run(preset._id)
                }}
              />
              <IconButton size="small" label="프리셋 삭제" onClick={() => stored.remove.run(preset._id)}>
                <Trash2 />
              </IconButton>
            </div>
          ))}
        </div>
      )}
      {name !== null && (
        <div className="flex gap-2">
          <TextField
            autoFocus
            aria-label="결재선 이름"
            placeholder="결재선 이름 (예: 팀장→본부장)"
            className="min-w-0 flex-1"
            value={name}
            onChange={(event) => setName(event.target.value)}
            onKeyDown={(event) => {
              // Escape drops the typed name just as the cancel button does, and the next opening
              // starts blank. Other keys are left to the field.
              if (isEnter(event)) void save()
              else if (consumeEscape(event)) setName(null)
            }}
          />
          <Button variant="plain" onClick={() => setName(null)}>
            취소
          </Button>
          <Button busy={stored.save.isBusy} onClick={save}>
            저장
          </Button>
        </div>
      )}
    </>
  )
}

/**
 * The preview goes through `stepsToLine` as well, so it shows the approvers in the sequence, and
 * with the names, that they will have in the editor. Parallel steps aren't told apart: orders 1,
 * 1, 2 read as three names joined by arrows.
 */
function StoredLine({ name, steps, onApply }: { name: string; steps: LineStep[]; onApply(): void }) {
  return (
    <button type="button" onClick={onApply} className="block w-full min-w-0 rounded-6 px-2 py-1 text-left -outline-offset-2 hover:bg-hover">
      <span className="block truncate font-medium text-ink">{name}</span>
      <span className="block truncate text-muted text-small">{stepsToLine(steps).map(approverName).join(' → ')}</span>
    </button>
  )
}
