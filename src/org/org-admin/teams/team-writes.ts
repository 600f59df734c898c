/*
 * Builds the writes of the team sections as plain data: what to send, what to say afterwards and,
 * for merging and archiving, a question to ask. Nothing is sent here; `send` runs when the
 * caller's `write` calls it.
 */
import { leadTitleOf } from '../iam/labels'
import type { IamTeam } from '../iam/records'
import { iamApi } from '../iam/service'
import type { Write } from '../iam/use-writes'

export const appointLead = (id: string, kind: string, tag: string | null): Write => ({
  send: () => iamApi.updateTeam(id, { lead_user_tag: tag }),
  done: leadTitleOf(kind) + (tag ? '을 지정했습니다' : ' 지정을 해제했습니다'),
})

export const leadPlaceholder = (kind: string): string => `${leadTitleOf(kind)}으로 지정할 회원…`

/** The kind that a switch leads to, and the same as the words of its button and notice. */
export const otherKind = (kind: string) => (kind === 'division' ? { kind: 'team', into: '팀으로' } : { kind: 'division', into: '본부로' })

/**
 * From 'division' this sends the kind 'team' and says '팀으로 지정했습니다'; from any other kind it sends
 * 'division'.
 */
export function switchKind(id: string, current: string): Write {
  const { kind, into } = otherKind(current)
  return { send: () => iamApi.updateTeam(id, { kind }), done: `${into} 지정했습니다` }
}

export const mergeInto = (team: IamTeam, target: IamTeam): Write<{ moved_members: number }> => ({
  question: [
    `‘${team.name}’ 을(를) ‘${target.name}’ 에 통폐합합니다.`,
    '',
    `· 모든 멤버·주 소속·하위 조직이 ‘${target.name}’ 으로 이동합니다.`,
    `· ‘${team.name}’ 은(는) 보관 처리됩니다(이력 보존).`,
    '',
    '진행할까요?',
  ].join('\n'),
  // The order matters: the first team is absorbed, the second remains.
  send: () => iamApi.mergeTeam(team.id, target.id),
  // An answer with `moved_members` 3 reads '통폐합 완료 — 멤버 3명 이동'.
  done: (answer) => `통폐합 완료 — 멤버 ${answer.moved_members}명 이동`,
})

export const archiveTeam = (team: IamTeam): Write => ({
  question: '이 팀을 보관할까요?',
  send: () => iamApi.deleteTeam(team.id),
  done: '팀이 보관되었습니다',
})
