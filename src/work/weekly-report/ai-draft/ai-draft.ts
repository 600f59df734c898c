/*
 * Turns an order into one summarize request, and its answer into either a draft with a notice or a
 * failure with a message. Merging the draft into a report is a separate step that makes no
 * request, so the caller decides whether it happens. Foreseen failures are returned as values,
 * while a rejected bridge call goes through to the caller.
 */
import { type AiReportDraft, readWeeklyReportAnswer } from '~/platform/bridge/tool-records/weekly-report'
import { isFilled, newReportItemId, type WeeklyReport, type WeeklyReportItem } from '../model/report'
import { perSection, sectionKeys } from '../model/sections'
import { parseIsoWeek } from '../model/weeks'

interface DraftOrder {
  period: string
  displayName: string
  includesMessages: boolean
  repositories: string[]
  githubUsername: string
}

type DraftOutcome =
  { kind: 'drafted'; draft: AiReportDraft; notice: string; warnings: string[] } | { kind: 'failed'; error: string; warnings?: string[] }

const failed = (error: string, warnings?: string[]): DraftOutcome => ({ kind: 'failed', error, warnings })

export async function generateAiDraft({
  period,
  displayName,
  includesMessages,
  repositories,
  githubUsername,
}: DraftOrder): Promise<DraftOutcome> {
  // With neither messages nor repositories there is nothing to summarise, so no request is made.
  if (!includesMessages && repositories.length === 0) return failed('메시지 포함을 켜거나 GitHub 저장소를 하나 이상 선택/입력하세요.')
  const { start, end } = parseIsoWeek(period)
  if (!api.weeklyReport?.summarize) return failed('이 환경에서는 AI 초안 생성을 사용할 수 없습니다.')

  // An empty username spreads to nothing, so github_author is then missing from the request and
  // not sent as an empty string.
  const { ok, unavailable, error, draft, warnings, stats } = readWeeklyReportAnswer(
    await api.weeklyReport.summarize({
      period,
      from: start.toISOString(),
      to: end.toISOString(),
      github_urls: repositories,
      ...(githubUsername && { github_author: githubUsername }),
      include_messages: includesMessages,
      display_name: displayName,
    }),
  )
  // Tested before ok, so that a missing server AI gets its own advice and not the answer's error
  // text.
  if (unavailable) return failed('서버 AI가 설정되지 않아 자동요약을 사용할 수 없습니다. 관리자에게 문의하세요.')
  if (!ok || !draft) return failed(error ?? 'AI 초안 생성에 실패했습니다.')
  // Uses the same isFilled filter as applyAiDraft, so the number in the notice equals the lines
  // that will be added.
  const count = sectionKeys.flatMap((key) => draft[key]).filter(isFilled).length
  if (count === 0) return failed('요약할 활동을 찾지 못했습니다. 기간·GitHub 저장소·username을 확인하세요.', warnings)
  const sources = stats ? ` (메시지 ${stats.messageCount}·커밋 ${stats.commitCount}·PR ${stats.prCount})` : ''
  return { kind: 'drafted', draft, notice: `AI 초안 ${count}개 항목 추가됨${sources}`, warnings: warnings ?? [] }
}

/**
 * A reference naming github.com in any letter case makes the line 'github', and everything else is
 * 'manual'. A reference to another site is still kept.
 */
function itemOf({ text, ref }: AiReportDraft['done'][number]): WeeklyReportItem {
  return { id: newReportItemId(), text: text.trim(), source: ref && /github\.com/i.test(ref) ? 'github' : 'manual', ...(ref && { ref }) }
}

/** The draft's lines go below what is there. */
export function applyAiDraft(report: WeeklyReport, draft: AiReportDraft): WeeklyReport {
  // Builds a new report object around the joined sections. Lines are not compared, so applying the
  // same draft twice adds its lines twice.
  return { ...report, sections: perSection((key) => [...report.sections[key], ...draft[key].filter(isFilled).map(itemOf)]) }
}
