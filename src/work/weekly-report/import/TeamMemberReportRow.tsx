/*
 * Shows one colleague in the import list as a collapsible row: a header with name, team and
 * submission state, and under it one checkbox per importable item, grouped by section. The choice
 * itself is not held here. The parent passes in `leftOut`, the row derives each checkbox state
 * from it and reports a change through `onChoose`, and the new state arrives with the next render.
 * Only whether the row is expanded is local state.
 */
import { ChevronDown, ChevronRight, User } from 'lucide-react'
import { useState } from 'react'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { classes } from '~/foundation/kit/classes'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { sectionKeys, weeklySections } from '../model/sections'
import { type ImportMember, offersOf } from './team-import'

interface TeamMemberReportRowProps {
  member: ImportMember
  /** The keys of the offers that are not chosen. */
  leftOut: ReadonlySet<string>
  /**
   * Gets one key from an item's checkbox, or all the keys of the member from the header's.
   * `isChosen` is the opposite of being in `leftOut`.
   */
  onChoose(keys: string[], isChosen: boolean): void
}

export function TeamMemberReportRow({ member, leftOut, onChoose }: TeamMemberReportRowProps) {
  const hasReport = member.report !== null
  const [isExpanded, setIsExpanded] = useState(true)
  const offers = offersOf(member)
  const keys = offers.map(({ key }) => key)
  const chosenCount = keys.filter((key) => !leftOut.has(key)).length
  // Without the check for more than 0, a submitted report with no filled items would count as
  // fully chosen, since 0 equals 0. With three offers and one left out, `chosenCount` is 2: the
  // header checkbox is indeterminate, and a click on it chooses all three.
  const isAllChosen = chosenCount > 0 && chosenCount === keys.length
  const toggleLabel = isAllChosen ? '전체 해제' : '전체 선택'
  const Chevron = isExpanded ? ChevronDown : ChevronRight
  // Filtering `sectionKeys`, not the offers, keeps the fixed section order and drops sections that
  // have nothing to import.
  const sections = sectionKeys.filter((key) => offers.some(({ section }) => section === key))

  return (
    <li aria-label={member.display_name}>
      <div className="flex items-center gap-2 pr-2">
        <button
          type="button"
          disabled={!hasReport}
          aria-expanded={hasReport ? isExpanded : undefined}
          onClick={() => setIsExpanded(!isExpanded)}
          className="flex h-14 min-w-0 flex-1 items-center gap-2 rounded-6 text-left -outline-offset-2 disabled:opacity-60"
        >
          <Chevron size={16} className={classes('text-muted', !hasReport && 'invisible')} />
          <span
            className={classes(
              'grid size-8 shrink-0 place-items-center rounded-full',
              hasReport ? 'bg-emerald-50 text-emerald-600' : 'bg-well text-faint',
            )}
          >
            <User size={16} />
          </span>
          <span className="min-w-0">
            <span className="block truncate font-semibold text-ink">{member.display_name}</span>
            <span className="block truncate text-muted text-small">
              {member.team} ·{' '}
              {hasReport ? (
                <span className="text-emerald-700">제출 · {offers.length}개 항목</span>
              ) : (
                <span className="text-rose-700">미제출</span>
              )}
            </span>
          </span>
        </button>
        {hasReport && (
          <Checkbox
            aria-label={toggleLabel}
            {...tooltip(toggleLabel)}
            checked={isAllChosen}
            indeterminate={chosenCount > 0 && !isAllChosen}
            onChange={() => onChoose(keys, !isAllChosen)}
          />
        )}
      </div>
      {isExpanded &&
        sections.map((sectionKey) => (
          <FieldGroup key={sectionKey} label={weeklySections[sectionKey].label} className="mb-3 ml-6 grid gap-1">
            {offers
              .filter(({ section }) => section === sectionKey)
              .map(({ key, item }) => (
                <Checkbox
                  key={key}
                  label={<span className="wrap-anywhere whitespace-pre-wrap">{item.text}</span>}
                  checked={!leftOut.has(key)}
                  onChange={(isChosen) => onChoose([key], isChosen)}
                />
              ))}
          </FieldGroup>
        ))}
    </li>
  )
}
