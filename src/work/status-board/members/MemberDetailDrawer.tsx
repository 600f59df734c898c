/*
 * Shows one member in a side drawer: the ace award if there is one, leave and events, today's
 * texts, and earlier entries. Everything about today comes from the entry passed in, so it shows
 * at once. Only the history is loaded, by its own component, so a slow or failed load affects that
 * section and not the rest.
 */
import { Crown, Sparkles } from 'lucide-react'
import type { ReactNode } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useLoad } from '~/foundation/async/use-load'
import { Tag } from '~/foundation/kit/marks/Tag'
import { SideDrawer } from '~/foundation/kit/panels/SideDrawer'
import { Loading } from '~/foundation/kit/states/Loading'
import { useDisplayName } from '~/foundation/people/names'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import type { DailyAce, StatusBoardEntry } from '~/platform/bridge/tool-records/status-board'
import { writtenSections } from '../sections'
import { formatDayLabelKo } from '../seoul-day'
import { fetchHistory } from '../service'
import { Ago, EntryLines, EventLines, LeaveLine, SourceChip } from './EntryPieces'
import { noDepartment } from './labels'

interface MemberDetailDrawerProps {
  entry: StatusBoardEntry
  /** The day's ace, when it is this member. */
  ace: DailyAce | null
  onClose(): void
}

export function MemberDetailDrawer({ entry, ace, onClose }: MemberDetailDrawerProps) {
  // Display only; the avatar and the history go by the tag.
  const name = useDisplayName(entry.user_tag, entry.display_name)
  // Unlike the card, this lists all events and marks the all-day ones. The schedule section
  // appears if there is either leave or an event. In today's section the two notes are
  // independent: an 'auto' entry without any text shows both.
  return (
    <SideDrawer
      width={400}
      title={name}
      subtitle={entry.department ?? noDepartment}
      icon={<ProfileAvatar tag={entry.user_tag} display={entry.display_name} sizeClass="size-7" textClass="text-micro" clickable={false} />}
      headerExtra={<SourceChip entry={entry} />}
      onClose={onClose}
    >
      {ace && (
        <Section title="오늘의 에이스" icon={<Crown size={14} className="text-amber-600" />}>
          <AceDetails ace={ace} />
        </Section>
      )}
      {(entry.leave || entry.important_events.length > 0) && (
        <Section title="일정">
          {entry.leave && <LeaveLine text={`오늘 휴가/부재 · ${entry.leave.label}`} />}
          <EventLines events={entry.important_events} marksAllDay />
        </Section>
      )}
      <Section title="오늘 현황">
        <EntryLines texts={entry} />
        {writtenSections(entry).length === 0 && <p className="text-muted">공유된 내용이 없습니다.</p>}
        {entry.status === 'auto' && <p className="text-muted text-small">할일·일정에서 자동 요약된 내용입니다(본인 미작성).</p>}
      </Section>
      <Section title="최근 공유 이력">
        <History tag={entry.user_tag} />
      </Section>
    </SideDrawer>
  )
}

/**
 * The title serves twice, as the visible heading and as the section's accessible name.
 */
function Section({ title, icon, children }: { title: string; icon?: ReactNode; children: ReactNode }) {
  return (
    <section aria-label={title} className="mb-6 space-y-2">
      <h3 className="flex items-center gap-1.5 font-semibold text-small text-soft">
        {icon}
        {title}
      </h3>
      {children}
    </section>
  )
}

function AceDetails({ ace }: { ace: DailyAce }) {
  // Any source other than 'ai' is labelled as chosen by rule. The separator depends on
  // `decided_at`, so that without a time the source doesn't end in a loose dot.
  return (
    <div className="space-y-1.5 rounded-8 border border-amber-200 bg-amber-50 p-3">
      <p className="flex items-center gap-1.5 font-semibold text-amber-800">
        <Tag tone="amber">{ace.slot_label}</Tag>
        {ace.title && <Sparkles size={14} />}
        {ace.title}
      </p>
      {ace.reason && <p>“{ace.reason}”</p>}
      <p className="text-muted text-small">
        {ace.source === 'ai' ? 'AI 선정' : '규칙 선정'}
        {ace.decided_at && ' · '}
        <Ago time={ace.decided_at} />
      </p>
      <div className="border-amber-200 border-t pt-2 text-small text-soft">
        <p className="font-semibold">이렇게 뽑아요</p>
        <p>· 하루 두 번(점심·퇴근), 그날 공유·자동요약된 업무 내용으로 선정</p>
        <p>· 분량이 아니라 실제 성과·난이도·기여도로 공정하게 평가</p>
        <p>· 최근 뽑힌 분은 다른 동료에게 기회를 줘 편중을 막아요</p>
      </div>
    </div>
  )
}

function History({ tag }: { tag: string }) {
  // Keyed by the member's tag, so the history belongs to the member shown and not to the drawer.
  const load = useLoad(tag, fetchHistory)
  const { data: history, isLoading, error } = load
  // Loading and failure have to be ruled out before the emptiness test. `!history?.length` is also
  // true when there is no data yet, and would then claim that the member has written nothing.
  if (isLoading) return <Loading />
  if (error !== undefined) return <LoadFailure load={load} />
  if (!history?.length) return <p className="text-muted">최근 직접 작성한 이력이 없습니다.</p>
  // The date is the key, which relies on a member having at most one entry a day. Each day's texts
  // go through `EntryLines` unmuted, like today's above.
  return history.map((day) => (
    <div key={day.date} className="space-y-1 rounded-8 border border-line p-3">
      <p className="flex justify-between text-small">
        <span className="font-semibold text-ink">{formatDayLabelKo(day.date)}</span>
        <span className="text-muted">
          <Ago time={day.updated_at} />
        </span>
      </p>
      <EntryLines texts={day} />
    </div>
  ))
}
