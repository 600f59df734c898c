import { List, Star, X } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { FilterDropdown } from '../shared/FilterDropdown'
import { useProjectsT } from '../texts/use-projects-t'
import { isFiltered, noFilters, type ProjectSort } from './list-rules'
import type { ProjectListState } from './use-project-list'

function optionsOf<Value>(facet: readonly { value: Value; count: number }[]) {
  return facet.map((entry) => ({ ...entry, label: String(entry.value) }))
}

export function ProjectFilters({ list, unreadChannels }: { list: ProjectListState; unreadChannels: number }) {
  const t = useProjectsT()
  const { choice, choose, facets } = list
  const allLabel = t('projects.filterAll')
  return (
    <div className="@container shrink-0 border-line border-b">
      <div className="flex flex-col gap-2 @lg:px-5 px-4 pt-1 pb-3">
        <SegmentedTabs
          size="md"
          fullCounts
          className="self-start"
          items={[
            { key: 'mine', label: t('projects.scopeMineShort'), icon: <Star size={14} />, count: list.my_count },
            {
              key: 'all',
              label: t('projects.scopeAllShort'),
              icon: <List size={14} />,
              count: choice.scope === 'all' ? list.total : undefined,
            },
          ]}
          selected={choice.scope}
          onSelect={(scope) => choose({ scope })}
        />
        <div className="flex items-center gap-2">
          <div className="min-w-0 max-w-120 flex-1">
            <SearchField
              placeholder={t('projects.searchPlaceholder')}
              clearLabel={t('projects.clearSearch')}
              value={choice.search}
              onSearch={(search) => choose({ search })}
            />
          </div>
          <ProjectSortMenu sort={choice.sort} onChange={(sort) => choose({ sort })} />
        </div>
        <div className="flex flex-wrap items-center gap-1.5">
          <FilterDropdown
            label={t('projects.filterYear')}
            allLabel={allLabel}
            options={optionsOf(facets.years)}
            value={choice.year}
            onChange={(year) => choose({ year })}
          />
          <FilterDropdown
            label={t('projects.filterContract')}
            allLabel={allLabel}
            options={optionsOf(facets.contract_statuses)}
            value={choice.contract}
            onChange={(contract) => choose({ contract })}
          />
          <FilterDropdown
            label={t('projects.filterProgress')}
            allLabel={allLabel}
            options={optionsOf(facets.progress_statuses)}
            value={choice.progress}
            onChange={(progress) => choose({ progress })}
          />
          {(unreadChannels > 0 || choice.unreadOnly) && (
            <ToggleButton
              pressed={choice.unreadOnly}
              {...tooltip(t('projects.unreadBadge', { n: unreadChannels }))}
              onClick={() => choose({ unreadOnly: !choice.unreadOnly })}
            >
              <StatusDot tone="indigo" />
              {t('projects.unreadOnly')} {unreadChannels > 0 && unreadChannels}
            </ToggleButton>
          )}
          {isFiltered(choice) && (
            <Button variant="plain" size="small" icon={<X size={14} />} onClick={() => choose(noFilters)}>
              {t('projects.clearFilters')}
            </Button>
          )}
        </div>
      </div>
    </div>
  )
}

function ProjectSortMenu({ sort, onChange }: { sort: ProjectSort; onChange(sort: ProjectSort): void }) {
  const t = useProjectsT()
  return (
    <FilterDropdown<ProjectSort>
      label={t('projects.sortLabel')}
      options={[
        { value: '-project_code', label: t('projects.sortCodeDesc') },
        { value: 'project_code', label: t('projects.sortCodeAsc') },
        { value: '-order_amount', label: t('projects.sortAmountDesc') },
        { value: 'order_amount', label: t('projects.sortAmountAsc') },
      ]}
      value={sort}
      onChange={(chosen) => onChange(chosen ?? sort)}
    />
  )
}
