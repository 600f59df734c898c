/*
 * Shows the filters of the receipt list and reports every edit to the parent. It keeps no state of
 * its own: values come in through `filters`, and a change goes out through `onChange` and shows
 * once the parent passes it back.
 */
import { DateField } from '~/foundation/kit/date-fields/DateField'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { ProjectCodePicker } from '../project-picker/ProjectCodePicker'
import type { ReceiptFilters } from '../records'

interface ReceiptFilterFieldsProps {
  filters: ReceiptFilters
  /**
   * While this is undefined, the list of statuses offers only "모든 상태".
   */
  statuses: Record<string, string> | undefined
  /**
   * Receives only the field that changed, such as `{ status: 'draft' }`, so the parent has to
   * merge it into the other filters.
   */
  onChange(change: Partial<ReceiptFilters>): void
}

export function ReceiptFilterFields({ filters, statuses, onChange }: ReceiptFilterFieldsProps) {
  // An empty string means no restriction by status, which is why `filtering` compares with it. The
  // end date is given the start date as `since`, so the two fields depend on each other in that
  // direction only.
  return (
    <div className="grid grid-cols-1 gap-2">
      <SearchField placeholder="상호/영수증번호" value={filters.q} onSearch={(q) => onChange({ q })} />
      <div className="grid grid-cols-1 gap-2 @max-2xl:grid-cols-2">
        <SelectField
          aria-label="상태"
          className="w-full"
          filtering={filters.status !== ''}
          value={filters.status}
          onChange={(event) => onChange({ status: event.target.value })}
        >
          <option value="">모든 상태</option>
          {statuses && optionsOf(Object.entries(statuses))}
        </SelectField>
        <ProjectCodePicker
          placeholder="모든 프로젝트"
          value={filters.project_code}
          onChange={(project_code) => onChange({ project_code })}
        />
      </div>
      <div className="flex items-center gap-1 text-muted">
        <DateField looksBack aria-label="시작일" className="flex-1" value={filters.from} onChange={(from) => onChange({ from })} />
        ~
        <DateField
          looksBack
          since={filters.from}
          aria-label="종료일"
          className="flex-1"
          value={filters.to}
          onChange={(to) => onChange({ to })}
        />
      </div>
    </div>
  )
}
