/*
 * Holds the three sections of a team's drawer: its lead, its members, and its management by change
 * of kind, merger or archiving. They draw from the records passed in and keep only unsent choices
 * in their own state. Changes go through the caller's `write`, mostly built by the helpers in
 * `team-writes`, and `isBusy` blocks further ones meanwhile. Controls appear by right, so a viewer
 * without rights sees lead and members but no management.
 */
import { UserPlus } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { tellPeopleApart } from '~/foundation/people/namesakes'
import { EmployeePicker } from '~/foundation/pickers/EmployeePicker'
import { labelOf, leadTitleOf, teamKindLabels, teamRoleLabels } from '../iam/labels'
import type { IamTeam, IamTeamDetail, IamWhoami } from '../iam/records'
import { holds } from '../iam/rights'
import { iamApi } from '../iam/service'
import type { Writes } from '../iam/use-writes'
import { BoundedList, RemoveButton } from '../pieces/BoundedList'
import { CrownMark } from '../pieces/badges'
import { AppointButtons, AppointPicker, PersonName } from '../pieces/people'
import { ActionRow, ArchiveRow, EmptyBox, Section } from '../pieces/sections'
import { appointLead, archiveTeam, leadPlaceholder, mergeInto, otherKind, switchKind } from './team-writes'

interface DetailProps {
  detail: IamTeamDetail
  writes: Writes
}

/**
 * Shows the lead, or the picker in its place while one is being chosen. The appoint buttons stay
 * hidden during picking, so the two are never offered together.
 */
export function TeamLead({ detail: { team, members }, mayEdit, writes: { write, isBusy } }: DetailProps & { mayEdit: boolean }) {
  const [isPicking, setPicking] = useState(false)
  const holder = team.lead_user_tag
  // The lead need not be among the members. Then there is no record to take a name from, and the
  // row shows the bare tag without a namesake key.
  const lead = members.find(({ user_tag }) => user_tag === holder)
  // Shared by the buttons and the picker, so both appoint through the same write; a null tag
  // removes the lead.
  const post = { holder, isBusy, onAppoint: (tag: string | null) => write(appointLead(team.id, team.kind, tag)) }
  return (
    <Section title={leadTitleOf(team.kind)} actions={mayEdit && !isPicking && <AppointButtons {...post} onEdit={() => setPicking(true)} />}>
      {isPicking ? (
        <AppointPicker {...post} placeholder={leadPlaceholder(team.kind)} onClose={() => setPicking(false)} />
      ) : (
        <div className="flex h-10 items-center gap-2 rounded-8 border border-line px-3 text-muted">
          {holder ? (
            <>
              <PersonName tag={holder} name={lead?.display_name ?? holder} namesakeKey={lead && tellPeopleApart(members)(lead)} />
              <CrownMark />
            </>
          ) : (
            '미지정'
          )}
        </div>
      )}
    </Section>
  )
}

/**
 * Lists the members and, for those who may manage them, adds a remove button to each row and a
 * form for adding one below.
 */
export function TeamMembers({ detail: { team, members }, mayManage, writes: { write, isBusy } }: DetailProps & { mayManage: boolean }) {
  // Empty means that nobody is chosen, which keeps the add button disabled.
  const [chosen, setChosen] = useState('')
  const [role, setRole] = useState('member')
  const add = async () => {
    // The choice is cleared only once the write has succeeded, so after a failure the same person
    // can be sent again. The role stays selected either way, ready for the next member.
    if (await write({ send: () => iamApi.addTeamMember(team.id, { user_tag: chosen, role }), done: '멤버가 추가되었습니다' })) setChosen('')
  }
  const remove = (tag: string) => write({ send: () => iamApi.removeTeamMember(team.id, tag) })
  // Built once from the whole list and then asked for each row, because whether a name needs
  // telling apart depends on the other members.
  const keyOfNamesake = tellPeopleApart(members)
  return (
    <Section title={`멤버 ${members.length}`}>
      {members.length === 0 ? (
        <EmptyBox>아직 멤버가 없습니다</EmptyBox>
      ) : (
        <BoundedList label="팀 멤버" items={members} itemKey={(member) => member.user_tag}>
          {(member) => {
            // The lead's row shows the lead title in place of the member role.
            const isLead = member.user_tag === team.lead_user_tag
            return (
              <>
                <PersonName tag={member.user_tag} name={member.display_name} namesakeKey={keyOfNamesake(member)} />
                {isLead && <CrownMark />}
                <span className="shrink-0 grow text-right text-muted text-small">
                  {isLead ? leadTitleOf(team.kind) : labelOf(teamRoleLabels, member.role)}
                </span>
                {mayManage && <RemoveButton label="팀에서 제거" disabled={isBusy} onClick={() => remove(member.user_tag)} />}
              </>
            )
          }}
        </BoundedList>
      )}
      {mayManage && (
        <div className="flex justify-end gap-1.5 narrow:flex-wrap">
          <EmployeePicker className="grow narrow:basis-full" placeholder="이름 또는 이메일로 검색…" value={chosen} onChange={setChosen} />
          <SelectField aria-label="팀 역할" className="min-w-22" value={role} onChange={(event) => setRole(event.target.value)}>
            {optionsOf(teamRoleLabels)}
          </SelectField>
          <Button variant="primary" icon={<UserPlus size={14} />} disabled={!chosen || isBusy} onClick={() => void add()}>
            추가
          </Button>
        </div>
      )}
    </Section>
  )
}

interface TeamManagementProps {
  team: IamTeam
  teams: readonly IamTeam[]
  me: IamWhoami
  writes: Writes
  /** The unit was merged or archived. */
  onGone(): void
}

/**
 * Offers changing the kind and merging to holders of 'teams.edit', archiving to holders of
 * 'teams.delete', and draws nothing for someone with neither. Merging and archiving hand `onGone`
 * to `write`, since the drawer's team is then no longer current; a change of kind doesn't, so the
 * drawer can stay open.
 */
export function TeamManagement({ team, teams, me, writes: { write, isBusy }, onGone }: TeamManagementProps) {
  const [targetId, setTargetId] = useState('')
  const mayEdit = holds(me, 'teams.edit')
  const mayArchive = holds(me, 'teams.delete')
  if (!mayEdit && !mayArchive) return null
  // A team can't be merged into itself or into an archived one.
  const targets = teams.filter(({ id, archived }) => id !== team.id && !archived)
  // Looked up anew on each render. If the chosen team has been archived or has left the list after
  // a reload, the id finds nothing and the merge button is disabled, though `targetId` still holds
  // it. The empty id of the placeholder option works the same way.
  const target = targets.find(({ id }) => id === targetId)
  return (
    <div className="border-line border-t pt-4">
      <Section title="팀 관리">
        {mayEdit && (
          <>
            <ActionRow label="조직 단위" hint={`현재 ${labelOf(teamKindLabels, team.kind)}`}>
              <Button size="small" disabled={isBusy} onClick={() => void write(switchKind(team.id, team.kind))}>
                {otherKind(team.kind).into} 전환
              </Button>
            </ActionRow>
            <div className="flex gap-1.5 pt-2">
              <SelectField
                aria-label="통폐합 대상"
                className="w-full"
                value={targetId}
                onChange={(event) => setTargetId(event.target.value)}
              >
                <option value="">통폐합 대상 팀 선택…</option>
                {optionsOf(targets.map(({ id, name }) => [id, name]))}
              </SelectField>
              <Button disabled={!target || isBusy} onClick={() => target && void write(mergeInto(team, target), onGone)}>
                통폐합
              </Button>
            </div>
            <p className="pb-2 text-muted text-small">이 팀을 선택한 팀으로 흡수하고 이 팀은 보관합니다(이력 보존·원복 가능).</p>
          </>
        )}
        {mayArchive && <ArchiveRow label="팀 보관" disabled={isBusy} onArchive={() => write(archiveTeam(team), onGone)} />}
      </Section>
    </div>
  )
}
