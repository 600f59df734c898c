/*
 * Draws one item of a section as a growing text box with a delete button and, for plans, a status
 * choice. The row keeps no state of its own: typing, choosing and removing are passed to the
 * parent, which hands back a changed item. Keyboard and blur handling together see to it that
 * emptied rows disappear without the focus getting lost.
 */
import { X } from 'lucide-react'
import type { KeyboardEvent } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { GrowingTextArea } from '~/foundation/kit/fields/GrowingTextArea'
import { isComposing } from '~/foundation/kit/layers/keys'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { importSource, isFilled, type PlanStatus, planStatuses, type WeeklyReportItem } from '../model/report'

interface ReportItemRowProps {
  item: WeeklyReportItem
  /** The text box's accessible name. */
  label: string
  placeholder: string
  /** The last row stays when it is left empty. */
  isLast: boolean
  showsStatus: boolean
  /**
   * Carries just the changed fields; the parent merges them into the item.
   */
  onUpdate(change: Partial<WeeklyReportItem>): void
  onRemove(): void
  onEnter(): void
}

/** Keeps the keyboard in the list when a row goes. */
function focusNeighbour(field: HTMLElement): void {
  // The row above is preferred, as Backspace moves backwards; the first row falls back on the one
  // below. The caret goes to the end of the text.
  const row = field.closest('li')
  const neighbour = (row?.previousElementSibling ?? row?.nextElementSibling)?.querySelector('textarea')
  neighbour?.focus()
  neighbour?.setSelectionRange(neighbour.value.length, neighbour.value.length)
}

export function ReportItemRow({ item, label, placeholder, isLast, showsStatus, onUpdate, onRemove, onEnter }: ReportItemRowProps) {
  // Set for an item taken from someone else's report. Its mark shows the first code point of the
  // name, so a leading emoji is not cut in half, or a dot when the name is empty.
  const from = importSource(item)

  const onKeyDown = (press: KeyboardEvent<HTMLTextAreaElement>) => {
    // Shift+Enter is left to the text box, where it breaks the line.
    if (isEnter(press) && !press.shiftKey) {
      press.preventDefault()
      onEnter()
    } else if (press.key === 'Backspace' && !item.text && !isLast && !isComposing(press.nativeEvent)) {
      // Without this the same key press could also delete a character in the neighbour, which has
      // the focus by then.
      press.preventDefault()
      // Must come before the removal, while the row still has its neighbours in the page. Moving
      // the focus also blurs this row, which can ask for its removal as well; the parent filters
      // by id, so asking twice does no harm.
      focusNeighbour(press.currentTarget)
      onRemove()
    }
  }

  return (
    <li
      className={classes(
        'has-row-controls flex items-start gap-1.5 border-l-2 py-1 focus-within:bg-sunken hover:bg-sunken',
        from ? 'border-accent-line pl-1' : 'rounded-6 border-transparent',
      )}
    >
      <span className="grid h-6 w-5 shrink-0 place-items-center">
        {from ? (
          <span
            {...tooltip(`${from.display_name} 의 보고에서 가져옴`)}
            className="grid size-5 place-items-center rounded-full bg-avatar text-avatar-ink text-micro"
          >
            {[...from.display_name][0] ?? '·'}
          </span>
        ) : (
          <span className="size-1 rounded-full bg-faint" />
        )}
      </span>
      <div className="min-w-0 flex-1">
        {from && <p className="truncate text-caption text-muted">from {from.display_name}</p>}
        <GrowingTextArea
          value={item.text}
          aria-label={label}
          placeholder={placeholder}
          onChange={(event) => onUpdate({ text: event.target.value })}
          onKeyDown={onKeyDown}
          onBlur={() => !isFilled(item) && !isLast && onRemove()}
          className="block w-full bg-transparent py-px text-body text-reading outline-none placeholder:text-muted narrow:text-[16px]"
        />
        {showsStatus && isFilled(item) && (
          <PlanStatusToggle status={item.status ?? 'pending'} onChange={(status) => onUpdate({ status })} />
        )}
      </div>
      <IconButton label="삭제" size="small" className="row-control narrow:-my-1.5" onClick={onRemove}>
        <X />
      </IconButton>
    </li>
  )
}

/**
 * Needs a label for each of planStatuses, which also sets the order of the choices.
 */
const statusLabels = { pending: '진행', done: '완료', cancelled: '취소' }
const statusChoices = planStatuses.map((key) => ({ key, label: statusLabels[key] }))

/**
 * An item without a status is shown as pending; nothing is stored until a choice is made.
 */
function PlanStatusToggle({ status, onChange }: { status: PlanStatus; onChange(status: PlanStatus): void }) {
  return <SegmentedTabs label="계획 상태" items={statusChoices} selected={status} onSelect={onChange} className="mt-1" />
}
