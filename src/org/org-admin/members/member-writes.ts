/*
 * Describes each change to a member as a Write: the call to send, the messages for success and
 * failure and, for leaving and returning, a question. Nothing is sent when one is built; the
 * caller hands it to write, which runs it.
 */
import { accountTypeLabels, labelOf } from '../iam/labels'
import type { IamMemberDetail } from '../iam/records'
import { iamApi, type MemberPatch } from '../iam/service'
import type { Write } from '../iam/use-writes'

type Member = IamMemberDetail['member']

/**
 * Falls back to the tag, so a question never names an empty person: kim without a display name
 * becomes ‘kim’.
 */
const quotedName = (member: Member) => `‘${member.display_name || member.user_tag}’`

/**
 * Each patch holds just the one changed field, so the other fields are not sent back with values
 * that may be out of date.
 */
const update = (member: Member, patch: MemberPatch, done: string): Write => ({
  send: () => iamApi.updateMember(member.user_tag, patch),
  done,
  failed: '변경 실패',
})

export const changeStatus = (member: Member, status: string) => update(member, { status }, '상태가 변경되었습니다')

export const changeGrade = (member: Member, grade: string) =>
  update(member, { grade }, grade ? '직급이 변경되었습니다' : '직급을 미지정으로 바꿨습니다')

export const changeAccountType = (member: Member, type: string) =>
  update(member, { account_type: type }, `${labelOf(accountTypeLabels, type)} 계정으로 지정했습니다`)

export const offboard = (member: Member): Write<{ vacated_leads: unknown[]; disabled_devices: number }> => ({
  question: [
    `${quotedName(member)} 님을 퇴사 처리합니다.`,
    '',
    '· 로그인·권한이 차단되고 모든 기기 연결이 해제됩니다.',
    '· 맡고 있던 팀장·본부장·대표 직책이 해제됩니다(직책→팀원).',
    "· 과거 메시지에는 '(퇴사)' 표식이 표시됩니다.",
    '',
    '되돌릴 수 있습니다(재입사). 진행할까요?',
  ].join('\n'),
  send: () => iamApi.offboardMember(member.user_tag),
  // The message is built from the answer, as only the server knows how many leads and devices were
  // affected.
  done: (answer) => `퇴사 처리 완료 — 직책 ${answer.vacated_leads.length}건 해제, 기기 ${answer.disabled_devices}대 연결 해제`,
  failed: '퇴사 처리 실패',
})

export const reinstate = (member: Member): Write => ({
  question: `${quotedName(member)} 님을 재입사 처리합니다(퇴사 해제).\n직책은 자동 복원되지 않으니 필요하면 다시 지정하세요. 진행할까요?`,
  send: () => iamApi.reinstateMember(member.user_tag),
  done: '재입사 처리했습니다',
  failed: '재입사 실패',
})

export const assignRole = (member: Member, roleSlug: string): Write => ({
  send: () => iamApi.assignRole(member.user_tag, { role_slug: roleSlug }),
  done: '역할이 부여되었습니다',
  failed: '부여 실패',
})

export const revokeRole = (member: Member, assignmentId: string): Write => ({
  send: () => iamApi.revokeRole(member.user_tag, assignmentId),
  done: '역할이 회수되었습니다',
  failed: '회수 실패',
})
