/*
 * Lays out a day's board in two forms: the working day with projects, ace and filtered colleagues,
 * and the rest day with only those who have work to show. Each form picks its colleagues through
 * member-list and hands them to MemberCards, which puts the user's own card in front and renders
 * the blocks. The shared props travel on in `cards`, so both forms pass them down unchanged.
 */
import type { ReactNode } from 'react'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import type { BoardCounts, StatusBoardDay, StatusBoardEntry } from '~/platform/bridge/tool-records/status-board'
import { AceBanner } from '../aces/AceBanner'
import { MemberCard } from '../members/MemberCard'
import { type BoardFilters, colleaguesAtWork, listColleagues, ownEntry } from '../members/member-list'
import { BoardColumn, CardBlocks } from './BoardColumn'
import { ProjectHighlights } from './ProjectHighlights'

interface CardsProps {
  board: StatusBoardDay
  /** The user's tag; empty when there is none. */
  me: string
  onOpen(entry: StatusBoardEntry): void
  /** For the user's own card, on the day that can be written. */
  onEdit?(): void
}

export function WorkingDay({ date, filters, ...cards }: CardsProps & { date: string; filters: BoardFilters }) {
  // These are read from `cards` and not taken out of it, since MemberCards needs them too.
  const { board, me, onOpen } = cards
  const ace = board.worker_of_day
  // The filters reach colleagues alone; the user's own card stands whatever they say.
  const colleagues = listColleagues(board.updates, me, filters)
  // Searches all updates, not the filtered list, so the ace opens even when a filter hides that
  // card. An ace without an entry opens nothing.
  const openAce = () => {
    const entry = board.updates.find(({ user_tag }) => user_tag === ace?.user_tag)
    if (entry) onOpen(entry)
  }
  // The text for no match needs an empty `me`, because otherwise the user's own card is still
  // there.
  return (
    <BoardColumn>
      <ProjectHighlights summary={board.projects_summary} date={date} />
      {ace && <AceBanner worker={ace} isMe={ace.user_tag === me} onOpen={openAce} />}
      <Heading title="직원별 업무 현황">{board.counts && <Counts counts={board.counts} />}</Heading>
      <MemberCards {...cards} colleagues={colleagues} />
      {!me && colleagues.length === 0 && <p className="py-8 text-center text-muted">조건에 맞는 직원이 없습니다.</p>}
    </BoardColumn>
  )
}

/** Who works on a day off. The children stand on top. */
export function RestDayWorkLog({ children, ...cards }: CardsProps & { children: ReactNode }) {
  // The user's card is shown here even with nothing written, so the empty text below speaks of
  // other colleagues.
  const colleagues = colleaguesAtWork(cards.board.updates, cards.me)
  return (
    <BoardColumn>
      {children}
      <Heading title="오늘 근무 기록">쉬는 날에 근무한 분들이에요</Heading>
      <MemberCards {...cards} colleagues={colleagues} />
      {colleagues.length === 0 && <p className="py-8 text-center text-muted">오늘 근무를 남긴 다른 동료는 아직 없어요.</p>}
    </BoardColumn>
  )
}

/**
 * The children stand inside a paragraph, so they must be text or inline elements.
 */
function Heading({ title, children }: { title: string; children: ReactNode }) {
  return (
    <div className="mt-2 flex flex-wrap items-baseline gap-x-2">
      <h2 className="font-semibold text-ink text-reading">{title}</h2>
      <p className="text-muted text-small">{children}</p>
    </div>
  )
}

/**
 * Leave and departures appear only above zero; the other numbers are shown even at 0.
 */
function Counts({ counts }: { counts: BoardCounts }) {
  return (
    <>
      {counts.total}명 · <span className="text-emerald-700">작성 {counts.posted}</span> ·{' '}
      <span className="text-sky-700">자동 {counts.auto}</span> · 미작성 {counts.missing}
      {counts.on_leave > 0 && (
        <>
          {' · '}
          <span className="text-teal-700">휴가 {counts.on_leave}</span>
        </>
      )}
      {counts.departed > 0 && ` · 퇴사 ${counts.departed}`}
    </>
  )
}

function MemberCards({ board, me, colleagues, onOpen, onEdit }: CardsProps & { colleagues: StatusBoardEntry[] }) {
  const ace = board.worker_of_day
  // An empty `me` must skip ownEntry, which would otherwise make up a card for nobody. Both
  // colleague lists leave out `me`, so the own card's key does not occur twice.
  const entries = me ? [ownEntry(board.updates, me), ...colleagues] : colleagues
  const cards = entries.map((entry) => (
    <RowBoundary key={entry.user_tag} record={entry}>
      <MemberCard
        entry={entry}
        isMe={entry.user_tag === me}
        ace={entry.user_tag === ace?.user_tag ? ace : null}
        onOpen={onOpen}
        onEdit={entry.user_tag === me ? onEdit : undefined}
      />
    </RowBoundary>
  ))
  return <CardBlocks cards={cards} />
}
