/*
 * Turns a report into the title and Markdown body of a channel message. The body runs from the
 * week and team through the sections in their fixed order, one bullet per filled item, to a
 * closing line of mentions. Nothing is sent or changed here.
 */
import { importSource, isFilled, type WeeklyReport, type WeeklyReportItem } from './report'
import { sectionKeys, weeklySections } from './sections'
import { weekRangeLabel } from './weeks'

const bullets = { pending: '- ', done: '- [x] ', cancelled: '- [~] ' }

function itemLine(item: WeeklyReportItem): string {
  const from = importSource(item)
  const credit = from ? ` _[${from.display_name}]_` : ''
  const link = item.ref ? ` ([link](${item.ref}))` : ''
  // An item without a status gets the plain bullet of a pending one.
  return bullets[item.status ?? 'pending'] + item.text.trim() + credit + link
}

export function mentionsOf(tags: readonly string[]): string[] {
  return tags
    .map((tag) => tag.trim())
    .filter(Boolean)
    .map((tag) => (tag.startsWith('@') ? tag : `@${tag}`))
}

/** What a submission posts into the channel. */
export function reportToMessage(report: WeeklyReport, ccTags: readonly string[] = []): { title: string; body: string } {
  const { period, team, sections, aggregated_from: gathered = [] } = report
  // The empty string at the end separates the header from the first section.
  const lines = [`📅 **${period}** · ${weekRangeLabel(period)}`, ...(team ? [`팀: ${team}`] : []), '']
  for (const key of sectionKeys) {
    const { markdownEmoji, label } = weeklySections[key]
    if (sections[key].length > 0) lines.push(`### ${markdownEmoji} ${label}`, ...sections[key].filter(isFilled).map(itemLine), '')
  }
  const mentions = mentionsOf(ccTags)
  if (mentions.length > 0) lines.push('', `cc: ${mentions.join(' ')}`)
  return {
    title: `[주간보고] ${report.display_name} · ${period}${gathered.length > 0 ? ` · 팀 ${gathered.length}명 취합` : ''}`,
    body: lines.join('\n').trim(),
  }
}
