/*
 * Lists the teams as cards and opens the dialog for a new one or the drawer for an existing one.
 * The loaded list is the shared state: the cards draw it, the drawer takes its merge targets from
 * it, and both dialog and drawer get its `reload` to call after a change. Creating is offered to
 * holders of 'teams.create' alone, while opening a card needs no right here.
 */
import { Users } from 'lucide-react'
import { useState } from 'react'
import { Tag } from '~/foundation/kit/marks/Tag'
import { leadTitleOf } from '../iam/labels'
import type { IamTeam, IamWhoami } from '../iam/records'
import { holds } from '../iam/rights'
import { iamApi } from '../iam/service'
import { useIamLoad } from '../iam/use-iam-load'
import { CrownMark, UnitIcon, UnitKindTag } from '../pieces/badges'
import { CardHead, CardsTab } from '../pieces/CardsTab'
import { CreateTeamDialog } from './CreateTeamDialog'
import { TeamDetailDrawer } from './TeamDetailDrawer'

export function TeamsTab({ me }: { me: IamWhoami }) {
  const teams = useIamLoad('teams', () => iamApi.teams())
  const [isCreating, setCreating] = useState(false)
  // Just the id is kept, and the drawer loads the details itself. With 't1' open, `close`
  // remembers 't1'; called after 't2' has been opened, it finds another id and leaves that drawer
  // alone.
  const [openId, setOpenId] = useState<string>()
  // A late answer closes only what it was for.
  const close = () => setOpenId((shown) => (shown === openId ? undefined : shown))
  return (
    <>
      <CardsTab
        load={teams}
        noun="팀"
        icon={<Users size={20} />}
        onCreate={holds(me, 'teams.create') ? () => setCreating(true) : undefined}
        onOpen={setOpenId}
      >
        {(team) => <TeamCard team={team} />}
      </CardsTab>
      {isCreating && <CreateTeamDialog onClose={() => setCreating(false)} onDone={teams.reload} />}
      {openId && <TeamDetailDrawer id={openId} me={me} teams={teams.data ?? []} onClose={close} onChanged={teams.reload} />}
    </>
  )
}

/**
 * The lead's name falls back to the user tag when it is empty as well as when it is missing, and
 * so do the members' names. The number of members is the record's own `member_count`, not the
 * length of `members`. A team without members leaves the last row empty, which `empty:hidden` then
 * takes out of the layout.
 */
function TeamCard({ team }: { team: IamTeam }) {
  const leadTitle = leadTitleOf(team.kind)
  return (
    <>
      <CardHead icon={<UnitIcon unit={team} />} name={team.name} slug={team.slug}>
        <UnitKindTag kind={team.kind} />
      </CardHead>
      {team.description && <span className="line-clamp-2 text-small text-soft">{team.description}</span>}
      <span className="text-muted text-small">
        {team.lead_user_tag ? (
          <span className="flex items-center gap-1">
            <CrownMark />
            {leadTitle} <span className="font-medium text-ink">{team.lead_display_name || team.lead_user_tag}</span>
          </span>
        ) : (
          <span className="block">{leadTitle} 미지정</span>
        )}
        멤버 {team.member_count}명{team.department_slug && ` · 부서 ${team.department_slug}`}
      </span>
      <span className="flex flex-wrap gap-1 empty:hidden">
        {team.members.map(({ user_tag, display_name }) => (
          <Tag key={user_tag} tone={user_tag === team.lead_user_tag ? 'amber' : 'slate'}>
            {user_tag === team.lead_user_tag && <CrownMark />}
            {display_name || user_tag}
          </Tag>
        ))}
      </span>
    </>
  )
}
