/*
 * Draws the search field, the project scope toggle and the two selects above the item list, and
 * keeps no state of its own. Each control sends only its own changed field through `onFilter`, so
 * the caller has to merge that part into the whole filter and pass it back.
 */
import { Layers } from 'lucide-react'
import type { Ref } from 'react'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { FilterSelect } from '~/foundation/kit/page/FilterSelect'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { priorityLabels, statusLabels, visionPriorities, visionStatuses } from '../data/vocabulary'
import type { ItemFilter } from './filter'

/**
 * `as const` keeps 'all' a literal type; as a plain string the chosen value wouldn't fit
 * `ItemFilter`.
 */
const priorityChoices = [
  { value: 'all' as const, label: '전체' },
  ...visionPriorities.map((priority) => ({ value: priority, label: priorityLabels[priority] })),
]
/**
 * Here the 'all' entry bears the name of the field itself.
 */
const statusChoices = [
  { value: 'all' as const, label: '상태' },
  ...visionStatuses.map((status) => ({ value: status, label: statusLabels[status] })),
]

interface FilterRowProps {
  filter: ItemFilter
  onFilter(changes: Partial<ItemFilter>): void
  searchRef: Ref<HTMLInputElement>
}

export function FilterRow({ filter, onFilter, searchRef }: FilterRowProps) {
  const { search, allProjects, priority, status } = filter
  // Names what a click will do, not what holds now: while all projects are searched, it offers the
  // current one only.
  const toggleLabel = allProjects ? '현재 프로젝트만 검색' : '전체 프로젝트 검색'
  return (
    <div className="flex shrink-0 flex-wrap gap-2 px-5 py-3">
      <SearchField
        ref={searchRef}
        className="min-w-0 grow basis-28"
        placeholder={allProjects ? '전체 프로젝트 검색' : '현재 프로젝트 검색'}
        value={search}
        onSearch={(text) => onFilter({ search: text })}
      />
      <ToggleButton
        pressed={allProjects}
        aria-label={toggleLabel}
        {...tooltip(toggleLabel)}
        onClick={() => onFilter({ allProjects: !allProjects })}
      >
        <Layers size={16} />
      </ToggleButton>
      <FilterSelect label="우선순위" options={priorityChoices} value={priority} onChange={(chosen) => onFilter({ priority: chosen })} />
      <FilterSelect label="상태" options={statusChoices} value={status} onChange={(chosen) => onFilter({ status: chosen })} />
    </div>
  )
}
