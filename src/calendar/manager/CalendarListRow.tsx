/*
 * Shows one calendar in the manager's list: a wide button that switches its visibility, and beside
 * it controls to export or delete it. Both of these run through useAction with an error text of
 * their own, and report success by a toast once the bridge call has resolved. The row keeps no
 * copy of the calendar, so a deletion shows up when the owner has reloaded the list through
 * onDeleted.
 */
import { Check, Download, Globe, Lock, Trash2 } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { saveTextFile } from '~/foundation/files/save-file'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { RowControls } from '~/foundation/kit/lists/RowControls'
import { toast } from '~/foundation/toast/toast'
import type { CalendarInfo } from '~/platform/bridge/tool-records/calendar'
import { Fact } from '../events/marks'

/**
 * The export is awaited while the arguments are evaluated, so if it rejects, neither the file nor
 * the success toast comes about.
 */
async function exportCalendarIcs({ id, name }: CalendarInfo) {
  saveTextFile(`${name}.ics`, await api.calendar.exportIcs(id), 'text/calendar;charset=utf-8')
  toast('캘린더를 내보냈습니다 (.ics)', 'success')
}

/**
 * Declining the question ends the action normally, without a toast. The list is reloaded last,
 * after the deletion has resolved, since an earlier reload could still bring the calendar back.
 */
async function deleteCalendar({ id, name }: CalendarInfo, onDeleted: () => Promise<void>) {
  if (!(await askConfirmation({ title: `'${name}' 캘린더를 삭제할까요? (일정은 보존)`, confirmLabel: '삭제', variant: 'danger' }))) return
  await api.calendar.deleteCalendar(id)
  toast('캘린더를 삭제했습니다', 'success')
  await onDeleted()
}

interface CalendarListRowProps {
  calendar: CalendarInfo
  /**
   * Fills the box with the calendar's colour and sets aria-pressed; when false, the border alone
   * keeps the colour.
   */
  isVisible: boolean
  onToggle(): void
  onDeleted(): Promise<void>
}

/**
 * The controls stand next to the toggle and not inside it, because a button can't contain buttons
 * and their clicks would switch the calendar too. Delete is left out for the default calendar,
 * even for someone who can manage it.
 */
export function CalendarListRow({ calendar, isVisible, onToggle, onDeleted }: CalendarListRowProps) {
  const { name, color, visibility, can_manage, is_default } = calendar
  const exporting = useAction(exportCalendarIcs, { errorText: '내보내기 실패: ' })
  const deleting = useAction(deleteCalendar, { errorText: '삭제 실패: ' })
  return (
    <li className="has-row-controls flex items-center rounded-6 pr-1.5 transition-colors hover:bg-hover">
      <button
        type="button"
        aria-pressed={isVisible}
        onClick={onToggle}
        className="flex min-w-0 flex-1 items-center gap-3 rounded-6 px-2.5 py-1.5 text-left -outline-offset-2"
      >
        <span
          className="grid size-4 shrink-0 place-items-center rounded-4 border-[1.5px] text-white"
          style={{ borderColor: color, backgroundColor: isVisible ? color : undefined }}
        >
          {isVisible && <Check size={12} strokeWidth={2.5} />}
        </span>
        <span className="min-w-0 text-muted text-small">
          <span className={classes('block truncate text-base narrow:text-[15px]', isVisible && 'font-medium text-ink')}>{name}</span>
          {visibility === 'public' ? <Fact icon={<Globe />}>공개</Fact> : <Fact icon={<Lock />}>비공개</Fact>}
        </span>
      </button>
      <RowControls>
        <IconButton label="ICS 내보내기" size="small" onClick={() => exporting.run(calendar)}>
          <Download />
        </IconButton>
        {can_manage && !is_default && (
          <IconButton label="삭제" size="small" onClick={() => deleting.run(calendar, onDeleted)}>
            <Trash2 />
          </IconButton>
        )}
      </RowControls>
    </li>
  )
}
