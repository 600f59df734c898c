/*
 * Lists the members with a search, a status filter and a refresh, and opens the dialogs for
 * inviting and for a single member. The typed search is debounced before it joins the status in
 * the list request, and the answer feeds both the count line and the table. A clicked row passes
 * its tag up, which mounts the detail dialog. Both dialogs get the reload of the list as their
 * callback for changes, so the table follows what is done in them.
 */
import { User, UserPlus } from 'lucide-react'
import { useState } from 'react'
import { useDebounced } from '~/foundation/async/pacing/debounce'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { FilterSelect } from '~/foundation/kit/page/FilterSelect'
import { PageBody } from '~/foundation/kit/page/Page'
import { Toolbar } from '~/foundation/kit/page/Toolbar'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { Column } from '~/foundation/kit/table/columns'
import { Table } from '~/foundation/kit/table/Table'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import { choosableStatuses, memberStatusLabel, userKindLabel } from '../iam/labels'
import type { IamMember, IamWhoami } from '../iam/records'
import { holds } from '../iam/rights'
import { iamApi } from '../iam/service'
import { useIamLoad } from '../iam/use-iam-load'
import { gradeLabelsOf } from '../leadership/grades'
import { AccountTypeTag, MemberStatusBadge, PositionBadge } from '../pieces/badges'
import { TabContent } from '../pieces/TabContent'
import { InviteMemberDialog } from './InviteMemberDialog'
import { MemberDetailDialog } from './MemberDetailDialog'

/**
 * Sent as the limit of the request and also used for the note under the toolbar, so the two must
 * stay one value.
 */
const mostRows = 200
const searchDelayMs = 200

/**
 * The empty value stands for no filter: it is falsy, so the mark (필터됨) stays off while it is
 * chosen.
 */
const statusFilters = [{ value: '', label: '전체 상태' }, ...choosableStatuses.map((value) => ({ value, label: memberStatusLabel(value) }))]

/**
 * Kept outside the component because no cell depends on its state, so every render hands the table
 * the same array.
 */
const columns: Column<IamMember>[] = [
  { key: 'name', label: '이름', kind: 'title', cell: (member) => <MemberName member={member} /> },
  { key: 'status', label: '상태', kind: 'status', width: 88, cell: (member) => <MemberStatusBadge status={member.status} /> },
  { key: 'team', label: '팀', width: 112, cell: (member) => member.primary_team?.name },
  { key: 'grade', label: '직급', width: 96, cell: (member) => member.grade },
  {
    key: 'position',
    label: '직책',
    width: 96,
    cell: (member) => <PositionBadge position={member.position} label={member.position_label} />,
  },
  { key: 'roles', label: '역할', wideOnly: true, cell: (member) => member.roles.join(', ') },
  {
    key: 'kind',
    label: '유형',
    width: 128,
    // The account type adds nothing for an employee, so such a row shows just the user kind.
    cell: (member) => (
      <span>
        {userKindLabel(member.user_kind)} <AccountTypeTag type={member.account_type} />
      </span>
    ),
  },
]

export function MembersTab({ me }: { me: IamWhoami }) {
  const [search, setSearch] = useState('')
  const [status, setStatus] = useState('')
  // The field stays bound to search and reacts to each key, while the request uses q, so typing a
  // name does not ask the server once per letter.
  const q = useDebounced(search, searchDelayMs)
  const list = useIamLoad({ q, status, limit: mostRows }, iamApi.members, { failed: '회원 목록 로드 실패' })
  // Counts the matches the server reports, not the rows received. It is 0 until the first answer,
  // so the count line reads 0명 meanwhile.
  const total = list.data?.total ?? 0
  // The dialogs do without these two when they can't be loaded.
  const roles = useLoad('roles', iamApi.roles).data ?? []
  // Left undefined while loading or after a failure; gradeLabelsOf has to cope with that, as it is
  // called whenever the detail dialog opens.
  const leadership = useLoad('leadership', iamApi.leadership).data
  const [isInviting, setInviting] = useState(false)
  // Holds the tag and not the member, so the dialog stays open when a reload replaces the rows or
  // the member drops out of the filter. An undefined tag means closed, and closing unmounts the
  // dialog with its state.
  const [openTag, setOpenTag] = useState<string>()

  // The count line tests the undebounced search, so (필터됨) appears with the first letter, before
  // the filtered list arrives. With a total of 350 it adds that the first 200 are shown; with
  // exactly 200 it adds nothing.
  return (
    <PageBody>
      <Toolbar
        search={<SearchField placeholder="이름·태그·이메일 검색" value={search} onSearch={setSearch} />}
        actions={
          <>
            <RefreshButton loading={list.isLoading} onClick={list.reload} />
            {holds(me, 'members.invite') && (
              <Button variant="primary" icon={<UserPlus size={14} />} onClick={() => setInviting(true)}>
                회원 초대
              </Button>
            )}
          </>
        }
      >
        <FilterSelect label="상태 필터" options={statusFilters} value={status} onChange={setStatus} />
      </Toolbar>
      <HrFeedNotice />
      <p role="status" className="text-muted text-small">
        {total}명{(search || status) && ' (필터됨)'}
        {total > mostRows && ` · 처음 ${mostRows}명 표시`}
      </p>
      <TabContent load={list}>{({ members }) => <MemberTable members={members} onOpen={setOpenTag} />}</TabContent>
      {isInviting && <InviteMemberDialog roles={roles} onClose={() => setInviting(false)} onDone={list.reload} />}
      {openTag && (
        <MemberDetailDialog
          tag={openTag}
          me={me}
          roles={roles}
          grades={gradeLabelsOf(leadership)}
          onClose={() => setOpenTag(undefined)}
          onChanged={list.reload}
        />
      )}
    </PageBody>
  )
}

function MemberTable({ members, onOpen }: { members: IamMember[]; onOpen(tag: string): void }) {
  return (
    <Table
      label="회원 목록"
      columns={columns}
      rows={members}
      rowClassName={() => 'narrow:py-1.5'}
      rowKey={(member) => member.user_tag}
      onOpen={(member) => onOpen(member.user_tag)}
      empty={<EmptyState icon={<User size={20} />} title="회원이 없습니다" />}
    />
  )
}

/**
 * The tag stands in for a missing name and for a missing email, so a member with neither shows it
 * on both lines.
 */
function MemberName({ member }: { member: IamMember }) {
  return (
    <span className="flex items-center gap-2.5">
      <ProfileAvatar tag={member.user_tag} display={member.display_name} sizeClass="size-8" />
      <span className="min-w-0">
        <span className="block truncate">{member.display_name || member.user_tag}</span>
        <span className="block truncate font-normal text-muted text-small">{member.email || member.user_tag}</span>
      </span>
    </span>
  )
}

/**
 * Fixed text, shown whatever the list is doing; the interval and the steps it names are not read
 * from any setting. The *: classes style its direct children, so the bold parts must remain
 * immediate children of the paragraph.
 */
function HrFeedNotice() {
  return (
    <p className="rounded-8 border border-line bg-sunken px-3 py-2 text-small text-soft *:font-semibold *:text-ink">
      <b>🔗 Kestrom(경영관리) 인사 연동</b> — 직급·직책·입사일·재직상태는 <b>Kestrom 인사카드가 기준</b>이며 10분마다 자동 반영됩니다(재직 +
      이메일 보유 직원만). 신규 입사자는 <b>① Kestrom 인사카드 등록 → ② Parlora 계정 발급(회사 이메일과 동일) → ③ 첫 로그인</b> 순서로
      진행하면 자동 연결됩니다. Kestrom 퇴사 처리는 여기에도 반영되며(복직은 수동), 주민등록번호·계좌 등 민감정보는 Kestrom에만 저장되고
      Parlora으로 전송되지 않습니다.
    </p>
  )
}
