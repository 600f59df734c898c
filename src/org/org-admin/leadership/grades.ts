/*
 * Turns grade definitions into rows of text and back. `gradeRowsOf` and `withNewGradeRow` supply
 * the rows for editing, and `checkGradeRows` tidies them and stops at the first fault. Nothing is
 * changed in place; each function returns new rows or definitions.
 */
import { splitAtCommas } from '~/foundation/text/comma-list'
import { defaultGrades } from '../iam/labels'
import type { IamGradeDef, IamLeadership } from '../iam/records'

/** A definition as it is typed. */
export interface GradeRow {
  /** Tells rows apart while their codes change. */
  key: number
  label: string
  code: string
  /**
   * Text, so that a half-typed or wrong number can stand until the check.
   */
  rank: string
  aliases: string
  isExecutive: boolean
}

export const noGradeLeft = '직급을 하나 이상 남겨주세요'

/**
 * A letter first, then up to 29 more characters: 1 to 30 in all.
 */
const codeForm = /^[a-z][a-z0-9_-]{0,29}$/
const rankStep = 10

export const juniorFirst = (defs: readonly IamGradeDef[]): IamGradeDef[] => defs.toSorted((a, b) => a.rank - b.rank)

/** The grades that a member can be given. */
export function gradeLabelsOf(leadership: Pick<IamLeadership, 'grade_defs' | 'grades'> | undefined): string[] {
  // An empty list of definitions falls through to the plain labels, just as a missing one does.
  if (leadership?.grade_defs?.length) return juniorFirst(leadership.grade_defs).map(({ label }) => label)
  return leadership?.grades.length ? leadership.grades : defaultGrades
}

export const gradeRowsOf = (defs: readonly IamGradeDef[]): GradeRow[] =>
  juniorFirst(defs).map(({ label, code, rank, aliases, is_executive }, key) => ({
    key,
    label,
    code,
    rank: String(rank),
    aliases: aliases.join(', '),
    isExecutive: is_executive,
  }))

export function withNewGradeRow(rows: readonly GradeRow[]): GradeRow[] {
  // Rows are appended or removed but not reordered, so the last key is the highest and one more is
  // unique.
  const last = rows.at(-1)
  const rank = (Number(last?.rank) || 0) + rankStep
  return [...rows, { key: (last?.key ?? 0) + 1, label: '', code: '', rank: String(rank), aliases: '', isExecutive: false }]
}

/** The definitions to send, or the first thing wrong with the rows. Doubles are the server's to refuse. */
export function checkGradeRows(rows: readonly GradeRow[]): { defs: IamGradeDef[] } | { warning: string } {
  const defs: IamGradeDef[] = []
  for (const row of rows) {
    const code = row.code.trim().toLowerCase()
    const label = row.label.trim()
    // A blank rank becomes 0 and passes; `7.5` and `-1` are refused below.
    const rank = Number(row.rank)
    // Tests the tidied code but quotes it as typed.
    if (!codeForm.test(code)) return { warning: `코드가 올바르지 않습니다: "${row.code}" (영문 소문자 슬러그)` }
    if (!label) return { warning: '표시명(한글)을 입력해주세요' }
    if (!Number.isInteger(rank) || rank < 0) return { warning: `서열 숫자가 올바르지 않습니다: ${row.label}` }
    defs.push({ code, label, rank, is_executive: row.isExecutive, aliases: splitAtCommas(row.aliases) })
  }
  return defs.length > 0 ? { defs } : { warning: noGradeLeft }
}

export const remapNotice = ({ mapped, unmapped }: { mapped: number; unmapped: number }): string =>
  `직급 체계를 저장했습니다 (매핑 ${mapped}명${unmapped ? ` · 미매핑 ${unmapped}명` : ''})`
