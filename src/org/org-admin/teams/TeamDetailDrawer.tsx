/*
 * Shows one team in a side drawer: lead, members and management, stacked in that order.
 * `useIamDetail` loads the team by `id` and gives the `writes` that all three sections share, so a
 * write under way in one can disable the buttons of the others. Until the detail is there, the
 * header falls back to a plain title and the body to a loading mark.
 */
import { SideDrawer } from '~/foundation/kit/panels/SideDrawer'
import { Loading } from '~/foundation/kit/states/Loading'
import type { IamTeam, IamWhoami } from '../iam/records'
import { holds } from '../iam/rights'
import { iamApi } from '../iam/service'
import { useIamDetail } from '../iam/use-iam-detail'
import { KeyText, UnitIcon, UnitKindTag } from '../pieces/badges'
import { TeamLead, TeamManagement, TeamMembers } from './team-sections'

interface TeamDetailDrawerProps {
  id: string
  me: IamWhoami
  /** All loaded units, to merge into. */
  teams: readonly IamTeam[]
  onClose(): void
  onChanged(): unknown
}

export function TeamDetailDrawer({ id, me, teams, onClose, onChanged }: TeamDetailDrawerProps) {
  const { detail, writes, leave } = useIamDetail(id, iamApi.team, { onClose, onChanged })
  const team = detail?.team
  // Missing parts drop out together with their separator: a description 'A' and the department
  // 'sales' give 'A · 부서 sales', the department alone '부서 sales'. With neither the text is empty
  // and its paragraph isn't drawn.
  const about = [team?.description, team?.department_slug && `부서 ${team.department_slug}`].filter(Boolean).join(' · ')
  return (
    <SideDrawer
      width={480}
      title={team?.name ?? '팀'}
      subtitle={team && <KeyText>{team.slug}</KeyText>}
      icon={team && <UnitIcon unit={team} />}
      headerExtra={team && <UnitKindTag kind={team.kind} />}
      onClose={onClose}
    >
      {detail ? (
        <div className="space-y-5">
          {about && <p className="text-soft">{about}</p>}
          <TeamLead detail={detail} mayEdit={holds(me, 'teams.edit')} writes={writes} />
          <TeamMembers detail={detail} mayManage={holds(me, 'teams.member.manage')} writes={writes} />
          <TeamManagement team={detail.team} teams={teams} me={me} writes={writes} onGone={leave} />
        </div>
      ) : (
        <Loading />
      )}
    </SideDrawer>
  )
}
