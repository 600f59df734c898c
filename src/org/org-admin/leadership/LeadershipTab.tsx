/*
 * Loads the leadership record once and hands its parts to the cards for the head of the
 * organisation, the grades and the units. Each card does its own writes and calls the shared
 * `reload` afterwards. The load round serves as a key, so a new round mounts the cards and rows
 * afresh and closes open pickers and editors. A record with `grade_defs`, even an empty list, gets
 * the editor of definitions; one without gets the plain list.
 */
import { Fragment } from 'react'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { PageBody } from '~/foundation/kit/page/Page'
import type { IamLeader, IamWhoami } from '../iam/records'
import { holds } from '../iam/rights'
import { iamApi } from '../iam/service'
import { useIamLoad } from '../iam/use-iam-load'
import { EmptyBox, Section } from '../pieces/sections'
import { TabContent } from '../pieces/TabContent'
import { useFirstFew } from '../pieces/use-first-few'
import { CeoPicker } from './CeoPicker'
import { GradeDefsEditor } from './GradeDefsEditor'
import { GradeListEditor } from './GradeListEditor'
import { LeadAssignments } from './LeadAssignments'
import { LeadershipRulesCard } from './LeadershipRulesCard'
import { unitTreeOf } from './unit-tree'

export function LeadershipTab({ me }: { me: IamWhoami }) {
  const load = useIamLoad('leadership', iamApi.leadership)
  const { reload } = load
  // Covers the head of the organisation and the grades. Leads and unit kinds depend on
  // `teams.edit` instead, so a person may be able to change one half of the tab and just read the
  // other.
  const mayManage = holds(me, 'org.settings.manage')
  return (
    <PageBody>
      <TabContent load={load}>
        {({ ceo, grade_defs, grades, unmapped_grades, leaders }) => (
          <div className="max-w-4xl space-y-5">
            <header className="flex items-center gap-2">
              <div className="min-w-0 flex-1">
                <h2 className="text-ink text-title">직책 체계</h2>
                <p className="text-muted text-small">대표 · 본부장 · 팀장을 지정합니다 (그 외는 팀원)</p>
              </div>
              <RefreshButton loading={load.isLoading} onClick={reload} />
            </header>
            <LeadershipRulesCard />
            <Fragment key={load.round}>
              <CeoPicker ceo={ceo} mayManage={mayManage} reload={reload} />
              {grade_defs ? (
                <GradeDefsEditor defs={grade_defs} unmapped={unmapped_grades} mayManage={mayManage} reload={reload} />
              ) : (
                <GradeListEditor grades={grades} mayManage={mayManage} reload={reload} />
              )}
            </Fragment>
            <Units round={load.round} leaders={leaders} mayEdit={holds(me, 'teams.edit')} reload={reload} />
          </div>
        )}
      </TabContent>
    </PageBody>
  )
}

interface UnitsProps {
  leaders: readonly IamLeader[]
  /** Another one closes the rows' pickers. */
  round: number
  mayEdit: boolean
  reload(): unknown
}

const card = 'divide-y divide-well rounded-8 border border-line'

/**
 * `round` is a prop that keys the inner `Section`, not a key on `Units` itself: the rows are
 * mounted anew while the state held here survives. `rights` passes `mayEdit` and `reload` on to
 * each row.
 */
function Units({ leaders, round, ...rights }: UnitsProps) {
  // Units that are neither division nor team appear in neither list, so the empty box can show
  // even when `leaders` is not empty.
  const { divisions, looseTeams } = unitTreeOf(leaders)
  // Limits each list separately. At 8 there can be 8 divisions, 8 teams under each and 8 loose
  // teams: 8 + 64 + 8 = 80 rows.
  const shown = useFirstFew(8)
  return (
    <Section key={round} title="본부 · 팀">
      {divisions.length + looseTeams.length === 0 && <EmptyBox>팀이 없습니다. ‘팀’ 탭에서 팀을 만들고 본부로 지정할 수 있습니다.</EmptyBox>}
      {divisions.slice(0, shown).map(({ division, teams }) => (
        <div key={division.team_id} className={card}>
          <LeadAssignments prominent unit={division} {...rights} />
          {teams.slice(0, shown).map((team) => (
            <div key={team.team_id} className="pl-8 narrow:pl-4">
              <LeadAssignments unit={team} {...rights} />
            </div>
          ))}
        </div>
      ))}
      {looseTeams.length > 0 && (
        <div className={card}>
          {divisions.length > 0 && <h4 className="px-3 py-2 font-medium text-muted text-small">본부 미소속 팀</h4>}
          {looseTeams.slice(0, shown).map((team) => (
            <LeadAssignments key={team.team_id} unit={team} {...rights} />
          ))}
        </div>
      )}
    </Section>
  )
}
