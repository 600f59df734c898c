/*
 * Turns what a user entered about a mail's channels into the payload of a send request, or into an
 * error that names the field concerned. A mail marked as having no channel is judged by its reason
 * alone; otherwise its targets are cleaned of blanks and repeats, and at least one must remain.
 */
import type { ChannelTarget } from './targets'

/** Why a mail may be sent without a channel. */
export const noChannelReasons = [
  { code: 'personal', label: '개인·사적 메일' },
  { code: 'confidential', label: '대외비·비공개 정보' },
  { code: 'hr', label: '인사·채용 관련' },
  { code: 'vendor', label: '단순 외부 행정(청구·문의 회신 등)' },
  { code: 'test', label: '테스트 발송' },
  { code: 'other', label: '기타(사유 직접 입력)' },
] as const

const shortestOtherReason = 4
export const longestReason = 300

export function noChannelReasonLabel(code: string | null | undefined): string {
  if (!code) return '사유 없음'
  // An unlisted code is shown as it is, so a record with such a code still has a label.
  return noChannelReasons.find((reason) => reason.code === code)?.label ?? code
}

interface RegistrationInput {
  targets: readonly ChannelTarget[]
  /** The mail belongs to no channel, for the reason below. */
  noChannel: boolean
  reasonCode: string
  reasonText: string
}

/** What a send request carries: the channels, or the reason why there is none. */
export type RegistrationPayload =
  { channel_targets: Pick<ChannelTarget, 'slug' | 'name' | 'kind'>[] } | { no_channel: { reason_code: string; reason_text: string | null } }

export type TargetValidationResult =
  { ok: true; payload: RegistrationPayload } | { ok: false; field: 'targets' | 'reason' | 'reasonText'; error: string }

/** Every mail is registered with a channel, or says why it cannot be. */
export function validateChannelTargets({ targets, noChannel, reasonCode, reasonText }: RegistrationInput): TargetValidationResult {
  // Returns before the targets are looked at, so any still chosen are ignored. The text is trimmed
  // first, so blanks don't count towards its length.
  if (noChannel) return validateReason(reasonCode, reasonText.trim())
  const bySlug = new Map<string, Pick<ChannelTarget, 'slug' | 'name' | 'kind'>>()
  for (const target of targets) {
    const slug = target.slug.trim()
    // The first target with a slug wins: ' notice' and 'notice ' both become 'notice', with the
    // first one's name and kind.
    if (slug && !bySlug.has(slug)) bySlug.set(slug, { slug, name: target.name || target.slug, kind: target.kind })
  }
  if (bySlug.size === 0) {
    return { ok: false, field: 'targets', error: '채널·프로젝트를 지정하거나, 등록할 수 없는 메일이면 「채널 없음」을 체크하세요' }
  }
  return { ok: true, payload: { channel_targets: [...bySlug.values()] } }
}

function validateReason(code: string, text: string): TargetValidationResult {
  if (!code) return { ok: false, field: 'reason', error: '「채널 없음」 사유를 선택하세요' }
  if (code === 'other' && text.length < shortestOtherReason) {
    return { ok: false, field: 'reasonText', error: `기타 사유는 ${shortestOtherReason}자 이상 입력하세요` }
  }
  if (text.length > longestReason) return { ok: false, field: 'reasonText', error: `사유는 ${longestReason}자를 넘을 수 없습니다` }
  // An empty text is sent as null.
  return { ok: true, payload: { no_channel: { reason_code: code, reason_text: text || null } } }
}
