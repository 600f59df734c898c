/*
 * Draws the suggestions below the recipient field, grouped by source under headings. The
 * candidates, the highlight and the search state come from the `Suggestions` object, and the keys
 * are handled by the field, which keeps the focus. This side scrolls the highlighted row into view
 * and reports a chosen candidate. Row ids are built from the list's id and the row's place, and
 * the field builds the same ids for `aria-activedescendant`, so the two must agree.
 */
import { BookUser, Building2, Clock, Star, Users } from 'lucide-react'
import { type ReactNode, useEffect } from 'react'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { DropDownHeading, DropDownRow } from '~/foundation/pickers/drop-down/DropDownRow'
import { RecipientAvatar } from './RecipientAvatar'
import type { RecipientCandidate, SuggestionSource } from './suggestions'
import type { Suggestions } from './use-suggestions'

/**
 * Partial, because a source such as 'typed' has no icon; its heading then shows the label alone.
 */
const groupIcons: Partial<Record<SuggestionSource, ReactNode>> = {
  frequent: <Star size={12} />,
  personal: <BookUser size={12} />,
  shared: <Building2 size={12} />,
  team: <Users size={12} />,
  pending: <Clock size={12} className="text-amber-600" />,
}

interface SuggestionListProps {
  /** Each row's accessible id is this and its place. */
  id: string
  label: string
  suggestions: Suggestions
  onChoose(candidate: RecipientCandidate): void
}

export function SuggestionList({ id, label, suggestions, onChoose }: SuggestionListProps) {
  // `rows` runs through the candidates of all groups, and `highlighted` is a place in it, not
  // within a group. A row's place is found with `indexOf`, by identity, so both must hold the same
  // objects. With groups of 2 and 3, the first row of the second group has place 2.
  const { groups, rows, highlighted, highlight, isSearching } = suggestions
  // Needed because the focus stays in the input, so the browser does not scroll to the row by
  // itself. 'nearest' leaves a row that is already visible where it is, and without a highlighted
  // row no element is found and nothing happens.
  useEffect(() => {
    document.getElementById(`${id}${highlighted}`)?.scrollIntoView({ block: 'nearest' })
  }, [id, highlighted])
  // The prevented mouse down keeps the focus in the input. Without that, a press on a row would
  // blur the field first, and the list depends on that focus.
  return (
    <div
      id={id}
      role="listbox"
      aria-label={label}
      tabIndex={-1}
      onMouseDown={(event) => event.preventDefault()}
      className="absolute top-full left-20 z-20 mt-0.5 max-h-64 w-96 max-w-[calc(100%-96px)] scroll-pt-14 overflow-y-auto rounded-8 bg-sheet p-1 shadow-2 narrow:inset-x-2 narrow:w-auto narrow:max-w-none"
    >
      {isSearching && <p className="px-2 py-1 text-muted text-small">검색 중…</p>}
      {groups.map((group) => (
        <fieldset key={group.source} aria-label={group.label} className="min-w-0">
          <DropDownHeading>
            <span className="flex items-center gap-1.5">
              {groupIcons[group.source]}
              {group.label}
            </span>
          </DropDownHeading>
          {group.candidates.map((candidate) => (
            <DropDownRow
              key={candidate.key}
              list={{ id, highlighted, highlight }}
              index={rows.indexOf(candidate)}
              onChoose={() => onChoose(candidate)}
            >
              <CandidateLines candidate={candidate} />
            </DropDownRow>
          ))}
        </fieldset>
      ))}
    </div>
  )
}

/**
 * Gives the upper line and, where there is one, the lower line of a row.
 */
function linesOf(candidate: RecipientCandidate): (string | null)[] {
  if (candidate.kind === 'team') return [candidate.name, candidate.sub]
  const { source, name, email, sub } = candidate
  // An address just typed has a single line, so the lower one is undefined and is not drawn.
  if (source === 'typed') return [`${email} 추가`]
  // With a name, the address and `sub` share the lower line, and the filter drops the separator if
  // one is missing. Without a name the address moves up and `sub` stands alone.
  return name ? [name, [email, sub].filter(Boolean).join(' · ')] : [email, sub]
}

function CandidateLines({ candidate }: { candidate: RecipientCandidate }) {
  const [first, second] = linesOf(candidate)
  return (
    <span className="flex items-center gap-2">
      {candidate.kind === 'team' ? (
        <span className="grid size-5.5 shrink-0 place-items-center rounded-6 bg-indigo-50 text-indigo-600">
          <Users size={13} />
        </span>
      ) : (
        <RecipientAvatar person={candidate} size={22} />
      )}
      <span className="min-w-0 flex-1">
        <span className="block truncate">{first}</span>
        {second && <span className="block truncate text-muted text-small">{second}</span>}
      </span>
      {candidate.kind === 'team' && <Tag tone="indigo">팀 펼치기</Tag>}
      {candidate.source === 'pending' && (
        <Tag tone="amber" {...tooltip('받은 메일에서 자동 수집된 미승인 주소')}>
          미승인
        </Tag>
      )}
    </span>
  )
}
