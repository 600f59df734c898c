/*
 * Turns the verdict of a run into a coloured tag.
 */
import { Tag, type TagTone } from '~/foundation/kit/marks/Tag'
import { entryOf } from '~/foundation/store/entry-of'

const verdicts: Record<string, [label: string, tone: TagTone]> = {
  pass: ['통과', 'emerald'],
  fail: ['실패', 'rose'],
  aborted: ['중단', 'rose'],
  blocked: ['전제미충족', 'amber'],
}

export function VerdictBadge({ verdict }: { verdict: string }) {
  // A verdict that the table lacks reads as in progress, so a new final verdict needs an entry.
  const [label, tone] = entryOf(verdicts, verdict) ?? ['진행중', 'indigo']
  return <Tag tone={tone}>{label}</Tag>
}
