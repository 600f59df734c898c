/*
 * Draws the rows of a list from which people are chosen: one that can be ticked, and one for
 * somebody who can't be. Neither keeps state. Ticks and typed reasons go up to the caller under
 * the person's tag and come back as props, and both rows mark the search text in the name.
 */
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { classes } from '~/foundation/kit/classes'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Tag } from '~/foundation/kit/marks/Tag'
import { useDisplayName } from '~/foundation/people/names'
import { highlightMatch } from '~/foundation/people-search/highlight'
import type { RosterCandidate } from '~/platform/bridge/tool-records/request-cards'
import { excludedReasonLabel } from '../labels'

interface CandidateRowProps {
  candidate: RosterCandidate
  /** The search text, to be marked in the name. */
  query: string
}

/**
 * `reason` has an effect only together with `onReasonChange`, since the field that shows it is
 * drawn for lists that take reasons.
 */
interface RosterCandidateRowProps extends CandidateRowProps {
  selected: boolean
  onToggle(tag: string): void
  reason?: string
  onReasonChange?(tag: string, reason: string): void
}

export function RosterCandidateRow({ candidate, query, selected, onToggle, reason = '', onReasonChange }: RosterCandidateRowProps) {
  const tag = candidate.user_tag
  const name = useDisplayName(tag, candidate.display_name)
  // In a list without reasons an unticked person is simply not chosen, and gets no strike-through,
  // mark or field. Where reasons are taken, unticking means leaving somebody out. The check for
  // undefined also guards the call in the field below.
  const isLeftOut = onReasonChange !== undefined && !selected
  return (
    <li>
      <Checkbox
        checked={selected}
        onChange={() => onToggle(tag)}
        className="w-full rounded-6 px-2 hover:bg-hover"
        label={
          <span className="flex min-w-0 flex-1 items-center justify-between gap-2 py-0.5">
            <span className="min-w-0">
              <span className={classes('block truncate', isLeftOut ? 'text-muted line-through' : 'text-ink')}>
                {highlightMatch({ text: name, query })}
              </span>
              <span className="block truncate text-muted text-small">{tag}</span>
            </span>
            {isLeftOut && <Tag tone="amber">제외</Tag>}
          </span>
        }
      />
      {isLeftOut && (
        <TextField
          aria-label={`${name} 제외 사유`}
          placeholder="제외 사유(예: 시스템 계정 · 선택)"
          value={reason}
          onChange={(event) => onReasonChange(tag, event.target.value)}
          className="mr-2 mb-2 ml-8"
        />
      )}
    </li>
  )
}

/**
 * Has no checkbox, so the person can't be ticked by way of this row. Without a reason from the
 * roster, the general label stands in.
 */
export function ExcludedCandidateRow({ candidate, query }: CandidateRowProps) {
  const name = useDisplayName(candidate.user_tag, candidate.display_name)
  return (
    <li className="flex h-8 items-center justify-between gap-2 pr-2 pl-8 text-muted">
      <span className="truncate">{highlightMatch({ text: name, query })}</span>
      <Tag>{candidate.reason ? excludedReasonLabel(candidate.reason) : '제외'}</Tag>
    </li>
  )
}
