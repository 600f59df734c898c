/*
 * Draws the toolbar above the display cards: search, four selects, the select-all button and a
 * reset that appears while something is filtered. It holds no state. Each control sends a complete
 * new filter up through onFilter, and the parent filters the list and hands the result back as
 * shown. That list feeds the count and the pressed state of the select-all button.
 */
import { Square, SquareCheckBig } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { FilterSelect } from '~/foundation/kit/page/FilterSelect'
import { Toolbar } from '~/foundation/kit/page/Toolbar'
import type { SignageDisplay } from '../records'
import { type DisplayFilter, isAllSelected, isFiltering, noFilter } from './display-filter'
import type { DisplaysData } from './load-displays'

interface DisplayFiltersProps {
  data: DisplaysData
  filter: DisplayFilter
  onFilter(filter: DisplayFilter): void
  /**
   * The displays left after filtering, not the whole list. Selecting all therefore concerns these.
   */
  shown: readonly SignageDisplay[]
  selected: readonly string[]
  onSelectAll(): void
}

interface Option {
  value: string
  label: string
}

/** A refresh may take the chosen one out of use; it stays to be seen and changed. */
function optionsOf(all: string, options: Option[], chosen: string): Option[] {
  // If the region 'A' was chosen and a refresh brings only 'B' and 'C', 'A' is added at the end.
  // Its own value has to serve as the label, which for a group is the _id, since the name went
  // with the group.
  const isMissing = chosen !== '' && !options.some(({ value }) => value === chosen)
  return [{ value: '', label: all }, ...options, ...(isMissing ? [{ value: chosen, label: chosen }] : [])]
}

/**
 * The const assertion keeps the values as the literals that the filter's state accepts; as plain
 * strings they would not fit it.
 */
const states = [
  { value: '', label: '전체 상태' },
  { value: 'online', label: '온라인' },
  { value: 'offline', label: '오프라인' },
] as const

export function DisplayFilters({ data, filter, onFilter, shown, selected, onSelectAll }: DisplayFiltersProps) {
  // Regions and tags come along with the display list, while the groups are a list of their own
  // and are matched by _id.
  const { regions, tags } = data.facets
  // Lays one change over the current filter, so choosing a tag leaves the search and the other
  // selects as they were.
  const set = (change: Partial<DisplayFilter>) => onFilter({ ...filter, ...change })
  return (
    <Toolbar
      className="px-5 pb-3 narrow:px-4"
      search={<SearchField placeholder="이름·위치 검색" value={filter.search} onSearch={(search) => set({ search })} />}
      actions={
        <Button
          variant="plain"
          aria-pressed={isAllSelected(selected, shown)}
          icon={isAllSelected(selected, shown) ? <SquareCheckBig size={14} /> : <Square size={14} />}
          onClick={onSelectAll}
        >
          전체 선택 ({shown.length})
        </Button>
      }
    >
      <FilterSelect
        label="지역"
        options={optionsOf(
          '전체 지역',
          regions.map((region) => ({ value: region, label: region })),
          filter.region,
        )}
        value={filter.region}
        onChange={(region) => set({ region })}
      />
      <FilterSelect
        label="태그"
        options={optionsOf(
          '전체 태그',
          tags.map((tag) => ({ value: tag, label: `#${tag}` })),
          filter.tag,
        )}
        value={filter.tag}
        onChange={(tag) => set({ tag })}
      />
      <FilterSelect
        label="그룹"
        options={optionsOf(
          '전체 그룹',
          data.groups.map(({ _id, name }) => ({ value: _id, label: name })),
          filter.group,
        )}
        value={filter.group}
        onChange={(group) => set({ group })}
      />
      <FilterSelect label="상태" options={states} value={filter.state} onChange={(state) => set({ state })} />
      {isFiltering(filter) && (
        <Button variant="plain" onClick={() => onFilter(noFilter)}>
          필터 해제
        </Button>
      )}
    </Toolbar>
  )
}
