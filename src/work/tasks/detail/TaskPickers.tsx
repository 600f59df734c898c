/*
 * Provides the controls that show and change a task's status, priority and due time. All three are
 * built on Picker, which draws the button, holds the open state and calls its child function for
 * the popup. Status and priority offer a menu and report a choice at once. The due time has a date
 * field, presets and a removal button, and also keeps a pending pick, because its popup stays open
 * while the server answers.
 */
import { ChevronDown, Clock } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { momentFromField, momentToField } from '~/foundation/dates/local-days'
import { formatDateTimeNumeric } from '~/foundation/format/time'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { DateTimeField } from '~/foundation/kit/date-fields/DateTimeField'
import { tagTones } from '~/foundation/kit/marks/Tag'
import { Menu } from '~/foundation/kit/popups/Menu'
import { Popover } from '~/foundation/kit/popups/Popover'
import { type TaskPriority, type TaskStatus, taskPriorities, taskStatuses } from '~/platform/bridge/tool-records/tasks'
import { TaskPriorityDot, TaskStatusDot } from '../Dots'
import { type DuePreset, dueOfPreset, duePresets } from '../due'
import { priorityLabels, statusLabels } from '../labels'

/**
 * Typed by status, so a status added to the type fails to compile until it has a look here.
 */
const statusLooks: Record<TaskStatus, string> = {
  todo: tagTones.slate,
  in_progress: tagTones.indigo,
  done: tagTones.emerald,
  cancelled: 'border-slate-200 bg-slate-50 text-muted line-through',
}

export function TaskStatusPill({ status, onChange }: { status: TaskStatus; onChange(status: TaskStatus): void }) {
  const items = taskStatuses.map((choice) => ({
    label: statusLabels[choice],
    icon: <TaskStatusDot status={choice} />,
    checked: choice === status,
    struck: choice === 'cancelled',
    // Choosing the current status again does nothing, which spares the server a change without
    // effect.
    onSelect: () => choice !== status && onChange(choice),
  }))
  return (
    <Picker
      label="상태"
      icon={<TaskStatusDot status={status} />}
      text={statusLabels[status]}
      look={classes('rounded-full', statusLooks[status])}
    >
      {(popup) => <Menu {...popup} items={items} />}
    </Picker>
  )
}

export function TaskPriorityPicker({ priority, onChange }: { priority: TaskPriority; onChange(priority: TaskPriority): void }) {
  const items = taskPriorities.map((choice) => ({
    label: priorityLabels[choice],
    icon: <TaskPriorityDot priority={choice} />,
    checked: choice === priority,
    // As with the status, the current priority is not sent again.
    onSelect: () => choice !== priority && onChange(choice),
  }))
  return (
    <Picker label="우선순위" icon={<TaskPriorityDot priority={priority} />} text={priorityLabels[priority]}>
      {(popup) => <Menu {...popup} items={items} />}
    </Picker>
  )
}

export function TaskDuePicker({ due, onChange }: { due: string | null; onChange(due: string | null): Promise<unknown> }) {
  // The field holds a pick until the server has answered: a time picked meanwhile belongs to the new day.
  const [pending, setPending] = useState<string>()
  // Say the due is the 10th at 9:00. Picking the 12th makes the 12th at 9:00 pending, so picking
  // 15:00 before the answer gives the 12th at 15:00, not the 10th.
  async function pick(picked: string | null) {
    // A field without a complete moment changes nothing; the due time is removed only by the
    // button below.
    if (!picked) return
    setPending(picked)
    await onChange(picked)
    // Only the latest pick may clear itself. When the 9:00 answer arrives while 15:00 is pending,
    // the values differ and 15:00 stays in the field. Once its own answer is in, the field shows
    // the stored due again, also when the save failed.
    setPending((latest) => (latest === picked ? undefined : latest))
  }
  // Built from the stored due, not the pending one, so the button changes only after the server
  // has answered.
  const text = due ? formatDateTimeNumeric(Date.parse(due)) : '마감 없음'
  return (
    <Picker label="마감" icon={<Clock size={14} />} text={text} look={classes(plainLook, !due && 'text-muted')}>
      {(popup) => (
        <Popover {...popup} className="w-72">
          <div className="flex flex-col gap-2 p-3">
            <DateTimeField
              aria-label="마감 일시"
              value={momentToField(pending ?? due)}
              onChange={(local) => void pick(momentFromField(local))}
            />
            <div className="grid grid-cols-3 gap-1.5">
              {duePresets.map((preset) => (
                <DuePresetButton key={preset.label} preset={preset} onPick={(picked) => void pick(picked)} />
              ))}
            </div>
            {due && (
              <Button
                variant="plain-danger"
                size="small"
                onClick={() => {
                  // Goes past pick, which ignores null, and the popup closes without waiting for
                  // the answer.
                  void onChange(null)
                  popup.onClose()
                }}
              >
                마감 제거
              </Button>
            )}
          </div>
        </Popover>
      )}
    </Picker>
  )
}

function DuePresetButton({ preset, onPick }: { preset: DuePreset; onPick(due: string): void }) {
  return (
    <Button size="small" onClick={() => onPick(dueOfPreset(preset))}>
      {preset.label}
    </Button>
  )
}

/**
 * A look that is passed to Picker replaces this default, so the due picker has to include it when
 * it adds the muted colour.
 */
const plainLook = 'rounded-8 border-line-strong hover:bg-hover'

interface PickerProps {
  label: string
  icon: ReactNode
  text: string
  look?: string
  /**
   * Called only while the popup is open, so the anchor is an element that is already mounted, and
   * closing unmounts what was returned.
   */
  children(popup: { anchor: HTMLElement; label: string; onClose(): void }): ReactNode
}

/** A button that shows a field's value and opens what changes it. */
function Picker({ label, icon, text, look = plainLook, children }: PickerProps) {
  // Serves as the open state too: null means closed, and a second click on the button sets it back
  // to null.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null)
  return (
    <>
      <button
        type="button"
        aria-label={`${label}: ${text}`}
        aria-expanded={anchor !== null}
        onClick={(event) => setAnchor(anchor ? null : event.currentTarget)}
        className={classes('flex h-7 items-center gap-1.5 border pr-2 pl-2.5 font-medium text-small transition-colors narrow:h-9', look)}
      >
        {icon}
        {text}
        <ChevronDown size={14} />
      </button>
      {anchor && children({ anchor, label, onClose: () => setAnchor(null) })}
    </>
  )
}
