/*
 * Offers the people of a roster for choosing, with a search field above them. The choice belongs
 * to the caller, who passes it in as `selected` and hears of changes through `onToggle`; just the
 * search text is kept here. That text narrows the roster, which is then split into rows that can
 * be ticked and rows that can't. An error or a roster that is still loading takes the place of the
 * whole list.
 */
import { useState } from 'react'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { matchesPersonQuery } from '~/foundation/people-search/person-match'
import { leftToPick } from '~/foundation/pickers/unpicked'
import { ExcludedCandidateRow, RosterCandidateRow } from './CandidateRows'
import type { RosterPreview } from './use-ack-roster-preview'

interface RosterCandidateListProps extends RosterPreview {
  errorText?: string
  /** For a conversation without anybody eligible. */
  emptyText?: string
  /**
   * Holds tags. The list reads it and leaves changing it to the caller.
   */
  selected: ReadonlySet<string>
  onToggle(tag: string): void
  /** Gets what was typed since the last choice: a name that is left there was not chosen. */
  onType?(text: string): void
  /** Why somebody is left out, by tag. Without them the list asks for no reasons. */
  reasons?: ReadonlyMap<string, string>
  onReasonChange?(tag: string, reason: string): void
}

/** Chooses whom a request is made of; those who can't be chosen stand below, with the reason. */
export function RosterCandidateList({
  candidates,
  error,
  errorText = '대상자 목록을 불러오지 못했습니다.',
  emptyText = '대상 가능한 직원이 없습니다.',
  selected,
  onToggle,
  onType,
  reasons,
  onReasonChange,
}: RosterCandidateListProps) {
  // Stands before the early returns, as React needs the same hooks on each render.
  const [search, setSearch] = useState('')
  // Comes before the check for candidates: the other way round, an error without a roster would
  // look like endless loading.
  if (error) return <NoticeStrip level="warn">{errorText}</NoticeStrip>
  if (!candidates) {
    return (
      <p role="status" className="flex h-8 items-center gap-2 text-muted">
        <Spinner /> 대상자 불러오는 중…
      </p>
    )
  }

  const type = (text: string) => {
    setSearch(text)
    // Taken from the whole roster and not from the rows found, so people ticked earlier count even
    // while the search hides them.
    const chosen = candidates.filter(({ user_tag }) => selected.has(user_tag))
    onType?.(leftToPick(text, chosen))
  }
  const toggle = (tag: string) => {
    onToggle(tag)
    // A tick settles what was typed, so the caller hears of an empty text. The search field keeps
    // its text, and the next person can be ticked from the same results.
    onType?.('')
  }
  // Trimmed for matching alone; the field keeps the spaces as typed.
  const query = search.trim()
  const found = candidates.filter((candidate) => matchesPersonQuery(query, candidate))
  // Split after the search, so somebody who can't be chosen is still found and shown with the
  // reason. If no eligible row is left, the message depends on whether the full roster has one.
  const eligible = found.filter((candidate) => candidate.eligible)
  const excluded = found.filter((candidate) => !candidate.eligible)
  return (
    <div className="flex flex-col gap-2">
      <SearchField placeholder="이름·초성(ㄴㄷㄹ)·아이디 검색" value={search} onSearch={type} />
      <ul className="relative max-h-52 overflow-y-auto rounded-8 border border-line p-1">
        {eligible.length === 0 && (
          <li className="px-2 py-2.5 text-muted">
            {candidates.some((candidate) => candidate.eligible) ? '검색 결과가 없습니다.' : emptyText}
          </li>
        )}
        {eligible.map((candidate) => (
          <RosterCandidateRow
            key={candidate.user_tag}
            candidate={candidate}
            query={query}
            selected={selected.has(candidate.user_tag)}
            onToggle={toggle}
            reason={reasons?.get(candidate.user_tag)}
            onReasonChange={onReasonChange}
          />
        ))}
        {excluded.map((candidate) => (
          <ExcludedCandidateRow key={candidate.user_tag} candidate={candidate} query={query} />
        ))}
      </ul>
      <p className="text-muted text-small">
        조직·권한관리에 등록된 재직 직원만 대상이 됩니다. 봇·테스트·외부·장치·퇴사·미등록 계정은 자동 제외됩니다.
      </p>
    </div>
  )
}
