/*
 * A toggle button that opens a popover with a searchable list of checkboxes, by which the calendar
 * is narrowed to some employees. The selection belongs to the caller: a tick, the cross beside the
 * button and the clear button in the list all hand the next list of tags to `onChange`. Only the
 * popover's anchor and the search text are kept here.
 */
import { Users, X } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { toggled } from '~/foundation/kit/choices/toggled'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { Popover } from '~/foundation/kit/popups/Popover'
import { DropDownNote } from '~/foundation/pickers/drop-down/DropDownRow'
import { type Employee, searchEmployees, sortedByName } from '../rules'

interface EmployeeFilterProps {
  employees: Employee[]
  /** User tags; none means everyone. */
  selected: readonly string[]
  onChange(selected: readonly string[]): void
}

export function EmployeeFilter(props: EmployeeFilterProps) {
  const { selected, onChange } = props
  // The button's own element doubles as the open flag: null is closed, and a second click sets it
  // back to null.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null)
  return (
    <div className="ml-auto flex items-center gap-0.5">
      <ToggleButton
        pressed={selected.length > 0}
        aria-expanded={anchor !== null}
        onClick={(event) => setAnchor(anchor ? null : event.currentTarget)}
      >
        <Users size={14} />
        {selected.length > 0 ? `직원 ${selected.length}명` : '직원 전체'}
      </ToggleButton>
      {selected.length > 0 && (
        <IconButton size="small" label="선택 해제(전체 보기)" onClick={() => onChange([])}>
          <X />
        </IconButton>
      )}
      {anchor && (
        <Popover anchor={anchor} placement="bottom-end" label="직원 선택" className="w-64" onClose={() => setAnchor(null)}>
          <EmployeeList {...props} />
        </Popover>
      )}
    </div>
  )
}

/**
 * Mounted only while the popover is open, so the search text starts empty at each opening, while
 * the selection outlives it.
 */
function EmployeeList({ employees, selected, onChange }: EmployeeFilterProps) {
  const [search, setSearch] = useState('')
  // The search narrows the rows, not the selection. With three people selected and one row listed,
  // the button still counts three, and clearing drops all three.
  const listed = sortedByName(searchEmployees(employees, search))
  return (
    <div className="p-2">
      <SearchField autoFocus placeholder="직원 검색" value={search} onSearch={setSearch} />
      <div className="my-1 flex items-center justify-between pl-2">
        <span className="text-muted text-small">{listed.length}명</span>
        <Button size="small" variant="plain" onClick={() => onChange([])}>
          전체 보기(선택 해제)
        </Button>
      </div>
      <div className="flex max-h-72 flex-col overflow-y-auto">
        {listed.map(({ user_tag, display_name }) => (
          <Checkbox
            key={user_tag}
            label={display_name}
            className="min-h-8 shrink-0 rounded-6 px-2 hover:bg-hover narrow:min-h-11"
            checked={selected.includes(user_tag)}
            onChange={() => onChange(toggled(selected, user_tag))}
          />
        ))}
        {listed.length === 0 && <DropDownNote>검색 결과 없음</DropDownNote>}
      </div>
    </div>
  )
}
