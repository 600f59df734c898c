/*
 * Lists the teams with at most one open, and adds their members singly or all at once. The tab
 * remembers which team is open, while each row loads and keeps its own members. Both ways of
 * adding rest on the same test of who is in already, so the rows and the button for the whole team
 * agree.
 */
import { ChevronRight } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { useNamesakes } from '~/foundation/people/namesakes'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import { AttendeeSearchRow } from './AttendeeSearchRow'
import { type AttendeeTabProps, colleagueAttendee } from './attendee'
import { fetchIamTeamMembers, groupByRole, type Team, type TeamMember } from './teams'

export function TeamAttendeeTab({ teams, ...picking }: AttendeeTabProps & { teams: readonly Team[] }) {
  // One id for all rows: opening a team closes the one before it, and pressing the open team sets
  // this to undefined.
  const [openId, setOpenId] = useState<string>()
  return (
    <ul className="-mx-2 min-h-0 flex-1 overflow-y-auto">
      {teams.map((team) => (
        <TeamRow
          key={team.id}
          team={team}
          isOpen={team.id === openId}
          onToggle={() => setOpenId(team.id === openId ? undefined : team.id)}
          {...picking}
        />
      ))}
    </ul>
  )
}

interface TeamRowProps extends AttendeeTabProps {
  team: Team
  isOpen: boolean
  onToggle(): void
}

function TeamRow({ team, isOpen, onToggle, existingKeys, onAdd }: TeamRowProps) {
  const myTag = useAppStore((state) => state.settings?.user_tag)
  // The members are fetched at the first opening, and kept.
  const [wasOpened, setWasOpened] = useState(false)
  // The key is null until the first opening, so a long list of teams does not load every team's
  // members. It stays the team's id after closing.
  const load = useLoad(wasOpened ? team.id : null, fetchIamTeamMembers)
  const members = load.data
  // Looks across the whole team and not within one role, so an owner and a guest of the same name
  // are told apart too.
  const tagOfNamesake = useNamesakes(members ?? [])
  // The signed-in user counts as added, which disables their own row and keeps them out of addAll.
  const isAdded = ({ user_tag }: TeamMember) => user_tag === myTag || existingKeys.has(user_tag)

  function addAll(everybody: TeamMember[]) {
    // The toast counts only these. In a team of five with oneself and one person already added, it
    // reports three.
    const missing = everybody.filter((member) => !isAdded(member))
    if (missing.length === 0) return void toast('추가할 새 구성원이 없습니다', 'info')
    // All go in one call. The list's handler adds to the attendees of its last render, so separate
    // calls in a loop would each start from the same list and the last would replace the others.
    onAdd(...missing.map(colleagueAttendee))
    toast(`${missing.length}명을 참석자로 추가했습니다`, 'success')
  }

  return (
    <li>
      <div className="flex items-center gap-1 pr-2">
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => {
            // Stays true from here on, so the press that closes the row changes only the open id.
            setWasOpened(true)
            onToggle()
          }}
          className="flex h-9 min-w-0 flex-1 items-center gap-1.5 rounded-6 px-2 -outline-offset-2 transition-colors hover:bg-hover narrow:h-11"
        >
          <ChevronRight size={16} className={classes('text-faint transition-transform', isOpen && 'rotate-90')} />
          <span className="truncate font-medium text-ink">{team.name}</span>
          {team.member_count !== undefined && <span className="shrink-0 text-muted text-small">· {team.member_count}명</span>}
        </button>
        {isOpen && members && members.length > 0 && (
          <Button size="small" onClick={() => addAll(members)}>
            팀 전원
          </Button>
        )}
      </div>
      {isOpen && (
        <div className="pb-2 pl-5.5">
          <LoadFailure load={load} />
          {load.isLoading && <p className="p-2 text-muted text-small">구성원 불러오는 중…</p>}
          {members?.length === 0 && <p className="p-2 text-muted text-small">구성원이 없습니다</p>}
          {groupByRole(members ?? []).map((group) => (
            <div key={group.label}>
              <h3 className="px-2 pt-1.5 text-caption text-muted">{group.label}</h3>
              {group.members.map((member) => (
                <AttendeeSearchRow
                  key={member.user_tag}
                  person={member}
                  detail={tagOfNamesake(member)}
                  isAdded={isAdded(member)}
                  onAdd={onAdd}
                />
              ))}
            </div>
          ))}
        </div>
      )}
    </li>
  )
}
