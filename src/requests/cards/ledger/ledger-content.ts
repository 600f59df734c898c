/*
 * Turns a signing request into the texts of its ledger, with no drawing or measuring.
 * ledgerContentOf puts together the summary, the notice, one row per roster entry and the list of
 * excluded people, and the helpers above it settle wording, dates and colors. Missing values
 * become a dash or a fixed phrase, so that the rows hold nothing but strings.
 */
import { twoDigits } from '~/foundation/dates/local-days'
import { formatExactTime, formatHalfDayTime } from '~/foundation/format/time'
import type { AckRequestDetail, AckRosterEntry } from '~/platform/bridge/tool-records/request-cards'
import { exclusionText, signatureModeLabel } from '../labels'
import { signingProgress } from '../notices/signatures'

export const ledgerName = '확인·서명 대장'
export const ledgerFooter = `Parlora ${ledgerName} · 본 문서는 자동 생성된 서명 기록입니다.`
export const continuationHead = (title: string) => `${ledgerName} — ${title} (계속)`

/** The signers' table; the widths add up to the page's content width. */
export const ledgerColumns = [
  { key: 'number', head: '#', width: 56 },
  { key: 'name', head: '이름', width: 230 },
  { key: 'tag', head: '아이디', width: 330 },
  { key: 'state', head: '상태', width: 130 },
  { key: 'signedAt', head: '서명 일시', width: 244 },
  { key: 'mode', head: '방식', width: 110 },
] as const

/**
 * Has one text for each column key, plus the color for the state, which has no column of its own.
 */
export type LedgerRow = Record<(typeof ledgerColumns)[number]['key'] | 'stateColor', string>
export type LedgerContent = ReturnType<typeof ledgerContentOf>

/** "2026. 03. 05. 오전 09:05" */
function formatSignedAt(iso: string | null): string {
  if (!iso) return '-'
  const date = new Date(iso)
  // A date that can't be parsed is printed as it came rather than as NaN.
  if (Number.isNaN(date.getTime())) return iso
  // Uses the machine's local time zone. getMonth counts from 0, so March is 2 and prints as "03".
  return `${date.getFullYear()}. ${twoDigits(date.getMonth() + 1)}. ${twoDigits(date.getDate())}. ${formatHalfDayTime(date)}`
}

function stateOf({ acked, content_valid, waived }: AckRosterEntry): Pick<LedgerRow, 'state' | 'stateColor'> {
  // Signing is looked at before the waiver, so somebody who signed and was released later still
  // counts as signed. A signature whose content is no longer valid asks for a new one.
  if (acked) return content_valid ? { state: '서명', stateColor: '#059669' } : { state: '재서명 필요', stateColor: '#d97706' }
  return waived ? { state: '대상해제(퇴사)', stateColor: '#94a3b8' } : { state: '미서명', stateColor: '#dc2626' }
}

/**
 * `place` is the position after sorting, so the numbers run from 1 down the printed table and
 * don't follow the roster's own order.
 */
function rowOf(entry: AckRosterEntry, place: number): LedgerRow {
  return {
    number: String(place + 1),
    name: entry.name ?? '-',
    tag: entry.tag,
    ...stateOf(entry),
    signedAt: entry.acked ? formatSignedAt(entry.acked_at) : '-',
    mode: entry.acked ? signatureModeLabel(entry.signature_mode) : '-',
  }
}

function summaryOf(detail: AckRequestDetail): [label: string, value: string][] {
  // Released signers are mentioned only when there are some.
  const { signed, base, percent, released } = signingProgress(detail.counts)
  return [
    ['작성자', detail.requester_name ?? detail.requester_tag],
    ['생성 일시', formatSignedAt(detail.created_at)],
    ['마감', detail.deadline ? formatSignedAt(detail.deadline) : '없음'],
    ['상태', detail.status === 'closed' ? '마감' : '진행 중'],
    ['서명 현황', `${signed} / ${base} 명 (${percent}%)${released > 0 ? ` · 대상 해제(퇴사) ${released}명` : ''}`],
    ['서명 방식', signatureModeLabel(detail.signature_mode)],
    ['내용 해시(SHA-256)', detail.content_hash],
  ]
}

/** What the ledger says of a request, before any of it is measured. */
export function ledgerContentOf(detail: AckRequestDetail, issuedAt: Date) {
  // Those who signed come first. The sort is stable, so the roster's order holds within both
  // groups, and toSorted leaves the roster itself unchanged.
  return {
    title: detail.title,
    summary: summaryOf(detail),
    noticeHeading: '공지 내용',
    notice: detail.body || '(내용 없음)',
    signersHeading: `서명 명단 (${detail.counts.total}명)`,
    signers: detail.roster.toSorted((one, other) => Number(other.acked) - Number(one.acked)).map(rowOf),
    excludedHeading: `대상 제외 (${detail.excluded.length}명)`,
    excluded: detail.excluded.map((person) => `· ${person.user_name ?? person.user_tag} (${person.user_tag}) — ${exclusionText(person)}`),
    issued: `발행 시각: ${formatExactTime(issuedAt)}`,
  }
}
