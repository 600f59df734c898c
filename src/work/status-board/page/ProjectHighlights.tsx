/*
 * Shows the company's projects for the year as totals and progress chips, with highlights below
 * once they are asked for. The summary arrives ready as a prop, while the highlights live in local
 * state, which a click fills through fetchHighlights. Success and failure both end in that same
 * state, so one block renders either.
 */
import { FolderKanban, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { Tag } from '~/foundation/kit/marks/Tag'
import type { BoardHighlights, ProjectsSummary } from '~/platform/bridge/tool-records/status-board'
import { fetchHighlights } from '../service'

/**
 * Found anywhere in the value and in any case, so "On Hold" matches. Without a g flag, test()
 * keeps no position between calls, which makes sharing the pattern across chips sound.
 */
const delayWordPattern = /지연|보류|hold|지체|중단/i
/**
 * The first eight in the summary's order are shown; the rest are dropped without a mark.
 */
const mostChips = 8
/**
 * Has the shape of a real answer, so that a failure needs no rendering of its own.
 */
const failed: BoardHighlights = { bullets: ['하이라이트를 불러오지 못했습니다.'], ai: false, generated_at: '' }

/** The year's projects by progress. Highlights are fetched on request, and belong to one date: key it by that. */
export function ProjectHighlights({ summary, date }: { summary: ProjectsSummary; date: string }) {
  const [highlights, setHighlights] = useState<BoardHighlights>()
  // State changes only once the request ends, so earlier bullets stay in view during a new one; a
  // failure then replaces them.
  const ask = useAction(async () => setHighlights(await fetchHighlights(date)), { onFailure: () => setHighlights(failed) })
  const dueSoon = summary.attention.due_soon
  return (
    <section aria-label="회사 프로젝트 진행 현황" className="space-y-2.5 rounded-8 border border-line p-3">
      <div className="flex items-start gap-2">
        <FolderKanban size={16} className="mt-1.25 text-accent" />
        <div className="flex min-w-0 flex-1 flex-wrap items-baseline gap-x-2 pt-0.75">
          <h2 className="font-semibold text-ink">회사 프로젝트 진행 현황 ({summary.year}년)</h2>
          <p className="text-muted text-small">
            전체 {summary.total} · 진행중 {summary.active}
            {dueSoon > 0 && (
              <>
                {' · '}
                <span className="text-amber-700">마감임박 {dueSoon}</span>
              </>
            )}
          </p>
        </div>
        <Button size="small" icon={<Sparkles size={14} />} busy={ask.isBusy} onClick={() => ask.run()}>
          AI 하이라이트
        </Button>
      </div>
      {summary.by_progress.length > 0 && (
        <div className="flex flex-wrap gap-1.5">
          {summary.by_progress.slice(0, mostChips).map(({ value, count }) => {
            const tone = delayWordPattern.test(value) ? 'rose' : 'slate'
            return (
              <Tag key={value} tone={tone} className="py-0.5">
                <StatusDot tone={tone} />
                {value} <b>{count}</b>
              </Tag>
            )
          })}
        </div>
      )}
      {highlights && (
        <div className="border-line border-t pt-2.5">
          <h3 className="mb-1 font-semibold text-small text-soft">AI 하이라이트{!highlights.ai && ' (규칙 기반)'}</h3>
          <p className="whitespace-pre-line">{highlights.bullets.map((bullet) => `• ${bullet}`).join('\n')}</p>
        </div>
      )}
    </section>
  )
}
