/*
 * Draws the controls that narrow and sort the rest-day picks: categories, a search field, the sort
 * and a row of areas. It keeps no state; each control passes a full copy of `typed` with one
 * property changed to onChange. An area is no filter of its own but a ready-made search text, so
 * it shares the field with what the user types.
 */
import { MapPin } from 'lucide-react'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { restPickCategories } from '~/platform/bridge/tool-records/rest-picks'
import { restPickCategoryLabels } from './labels'
import type { PickChoice, PickState } from './pick-store'

/**
 * The buttons appear in this order, with 'all' in front of the known categories.
 */
const categories = ['all', ...restPickCategories] as const

const sorts = [
  { key: 'top', label: '인기순' },
  { key: 'new', label: '최신순' },
] as const

interface PickFiltersProps extends Pick<PickState, 'counts' | 'areas'> {
  /** Its `search` is the text in the field. */
  typed: PickChoice
  /**
   * Decides which area is pressed. It is separate from `typed.search`, so the areas need not
   * follow each keystroke. Clicking the area equal to it clears the search; clicking another puts
   * that name in the field.
   */
  settledSearch: string
  onChange(typed: PickChoice): void
}

/**
 * Clicking the pressed category selects it again; the way out is 'all', unlike an area, which a
 * second click releases.
 */
export function PickFilters({ typed, settledSearch, counts, areas, onChange }: PickFiltersProps) {
  return (
    <div className="space-y-2">
      <div className="flex flex-wrap items-center gap-2">
        <div className="flex grow gap-1.5">
          {categories.map((category) => {
            // The sum over categories is stored under `total`, so 'all' has to be mapped to it. A
            // count of 0 leaves just the label.
            const count = counts[category === 'all' ? 'total' : category]
            return (
              <ToggleButton key={category} pressed={typed.category === category} onClick={() => onChange({ ...typed, category })}>
                {category === 'all' ? '전체' : restPickCategoryLabels[category].label} {count > 0 && <b>{count}</b>}
              </ToggleButton>
            )
          })}
        </div>
        <div className="flex min-w-0 items-center gap-2 @max-xl:w-full">
          <SearchField
            className="min-w-0 flex-1"
            placeholder="이름·지역·태그 검색"
            clearLabel="검색 지우기"
            value={typed.search}
            onSearch={(search) => onChange({ ...typed, search })}
          />
          <SegmentedTabs label="정렬" size="md" items={sorts} selected={typed.sort} onSelect={(sort) => onChange({ ...typed, sort })} />
        </div>
      </div>
      {areas.length > 0 && (
        <div className="scrollbar-none -m-1 flex items-center gap-1.5 overflow-x-auto p-1">
          <MapPin size={14} className="text-faint" />
          {areas.map(({ name, count }) => (
            <ToggleButton
              key={name}
              className="not-narrow:h-6.5"
              pressed={name === settledSearch}
              onClick={() => onChange({ ...typed, search: name === settledSearch ? '' : name })}
            >
              {name} {count}
            </ToggleButton>
          ))}
        </div>
      )}
    </div>
  )
}
