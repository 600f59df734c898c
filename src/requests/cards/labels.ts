/*
 * Turns the codes of request cards into the Korean words shown for them.
 */
import { entryOf } from '~/foundation/store/entry-of'
import type { AckExclusion } from '~/platform/bridge/tool-records/request-cards'

/** Why somebody is not among the signers or assignees. */
const excludedReasonLabels: Readonly<Record<string, string>> = {
  bot: '봇/서비스',
  external: '외부 게스트',
  display: '장치 계정',
  departed: '퇴사',
  system: '시스템 계정',
  test: '테스트 계정',
  unregistered: '조직관리 미등록',
  manual: '요청자 제외',
}

/**
 * A reason without a label is shown as its raw code.
 */
export const excludedReasonLabel = (reason: string): string => entryOf(excludedReasonLabels, reason) ?? reason

/** "요청자 제외 · 휴직 중" */
export const exclusionText = ({ reason, note }: AckExclusion): string => excludedReasonLabel(reason) + (note && ` · ${note}`)

const signatureModeLabels = { pin: 'PIN 서명', name: '이름 서명', simple: '확인' }

/**
 * Null and unknown modes both end as "-", since a null is looked up as an empty string, which is
 * no key here.
 */
export const signatureModeLabel = (mode: string | null): string => entryOf(signatureModeLabels, mode ?? '') ?? '-'
