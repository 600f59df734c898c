import { formatScore } from '../kit/score'
import type { ScoreOutcome } from '../records'

/** What stands under the game until the next score is handed in. */
export function outcomeText({ error, flagged, isCompanyRecord, personalBest, rank, score }: ScoreOutcome, unit: string): string {
  if (error) return `${error} · 점수는 이 기기에 저장되었습니다.`
  const points = formatScore(score) + unit
  if (flagged) return '점수가 기록되었지만 검토 대기 상태입니다.'
  if (isCompanyRecord) return `전사 신기록! 현재 1위 — ${points}`
  if (personalBest) return `개인 최고 경신! 현재 ${rank ?? '-'}위`
  return `기록 저장됨 — ${points} · 현재 ${rank ?? '-'}위`
}

/** What a notice tells everywhere in the messenger; nothing for an ordinary score. */
export function recordNotice({ isCompanyRecord, personalBest, score }: ScoreOutcome, unit: string): string | undefined {
  const points = formatScore(score) + unit
  if (isCompanyRecord) return `🏆 전사 신기록! ${points}`
  return personalBest ? `개인 최고 기록 경신! ${points}` : undefined
}
