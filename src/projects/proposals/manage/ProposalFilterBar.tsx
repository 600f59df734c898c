/*
 * Renders the search field, the stage dropdown, the toggle for the user's own proposals and a
 * reset button above the proposal list. It holds no state: the controls show values from the list
 * state they are given, and report a change by passing a partial filter to its filter function,
 * which merges it and schedules the reload. The reset button is there only while a filter is in
 * force.
 */
import { UserRound, X } from 'lucide-react'
import { pipelineStages } from '~/foundation/dashboard/project-status'
import { Button } from '~/foundation/kit/buttons/Button'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { Toolbar } from '~/foundation/kit/page/Toolbar'
import { FilterDropdown } from '../../shared/FilterDropdown'
import { useStageLabel } from '../../shared/stage-label'
import { useProposalsT } from '../use-proposals-t'
import { noFilters, type ProposalListState } from './use-proposal-list'

export function ProposalFilterBar({ list: { filters, filter, isFiltered, stageCounts } }: { list: ProposalListState }) {
  const t = useProposalsT()
  const stageLabel = useStageLabel()
  // A stage without proposals gets no count instead of a zero: with facets of 3 for lead and 0 for
  // won, lead carries 3 and won carries undefined.
  const stages = pipelineStages.map((stage) => ({
    value: stage,
    label: stageLabel(stage),
    count: stageCounts.find(({ value, count }) => value === stage && count > 0)?.count,
  }))
  return (
    <Toolbar
      className="border-line border-b px-5 pb-2 *:first:@max-sm:basis-full narrow:px-4"
      search={<SearchField placeholder={t('projects.proposals.search')} value={filters.search} onSearch={(search) => filter({ search })} />}
    >
      <FilterDropdown
        label={t('projects.proposals.filterStage')}
        allLabel={t('projects.proposals.filterAll')}
        options={stages}
        value={filters.stage}
        onChange={(stage) => filter({ stage })}
      />
      <ToggleButton pressed={filters.mine} onClick={() => filter({ mine: !filters.mine })}>
        <UserRound size={14} />
        {t('projects.proposals.mineOnly')}
      </ToggleButton>
      {isFiltered && (
        <Button variant="plain" icon={<X size={14} />} className="px-2!" onClick={() => filter(noFilters)}>
          {t('projects.proposals.filterAll')}
        </Button>
      )}
    </Toolbar>
  )
}
