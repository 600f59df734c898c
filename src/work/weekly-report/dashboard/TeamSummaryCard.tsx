// biome-ignore-all lint/suspicious/noArrayIndexKey: the lines hold no state, and two of them may read alike
import type { ReactNode } from 'react'
import { SectionCard } from '~/foundation/dashboard/SectionCard'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { TeamSummary } from './team-summary'

/**
 * Limits the lines drawn, not the count: the block's title still gives the number of all issues.
 */
const shownIssues = 4

/**
 * Draws one team's finished summary in three blocks. The order and length of the active members
 * and keywords are taken as they come; only the issues are cut here. Six issues give four lines, a
 * note of two more and a 6 in the title. The keyword serves as React key, so a word may appear
 * only once in hotKeywords.
 */
export function TeamSummaryCard({ summary }: { summary: TeamSummary }) {
  // memberCount takes in those who have yet to submit, so the subtitle can read 2/3 when one
  // report is outstanding.
  const { team, submittedCount, memberCount, mostActive, hotKeywords, issues } = summary
  return (
    <SectionCard title={team} subtitle={`${submittedCount}/${memberCount} 제출`}>
      <div className="grid @2xl:grid-cols-3 gap-4">
        <SummaryBlock title="활발한 멤버">
          {mostActive.map(({ display_name, doneCount }, place) => (
            <p key={place} className="truncate">
              {display_name} <span className="text-muted">· {doneCount}개</span>
            </p>
          ))}
          {mostActive.length === 0 && <SummaryEmptyNote text="제출자 없음" />}
        </SummaryBlock>
        <SummaryBlock title="자주 언급된 키워드">
          <div className="flex flex-wrap gap-1">
            {hotKeywords.map(({ word, count }) => (
              <Tag key={word} {...tooltip(`${count}회 언급`)} className="max-w-full">
                <span className="truncate">{word}</span> <b className="font-semibold">{count}</b>
              </Tag>
            ))}
          </div>
          {hotKeywords.length === 0 && <SummaryEmptyNote text="키워드 부족" />}
        </SummaryBlock>
        <SummaryBlock title={`이슈 (${issues.length})`}>
          {issues.slice(0, shownIssues).map(({ display_name, text }, place) => (
            <p key={place} {...tooltip(`${display_name}: ${text}`)} className="truncate narrow:whitespace-normal">
              <span className="text-amber-700">⚠</span> <span className="text-muted">{display_name}:</span> {text}
            </p>
          ))}
          {issues.length > shownIssues && <p className="text-muted text-small">외 {issues.length - shownIssues}건</p>}
          {issues.length === 0 && <SummaryEmptyNote text="없음 · 양호" />}
        </SummaryBlock>
      </div>
    </SectionCard>
  )
}

/**
 * A grid item does not shrink below the width of its content by default. min-w-0 lifts that limit;
 * without it a long line would widen the column and truncate would have nothing to cut.
 */
function SummaryBlock({ title, children }: { title: string; children: ReactNode }) {
  return (
    <div className="min-w-0">
      <h4 className="mb-1 font-semibold text-caption text-muted uppercase">{title}</h4>
      {children}
    </div>
  )
}

/**
 * Takes the place of the lines in a block that has none, so that a lack of data is stated and does
 * not look like a failed load.
 */
function SummaryEmptyNote({ text }: { text: string }) {
  return <p className="text-muted text-small italic">{text}</p>
}
