/*
 * Shows the ace of the day as a single wide button: avatar with crown, name, slot label, and a
 * title and reason where the host gives them. It holds no state; the caller says whether the ace
 * is the user and what a click opens.
 */
import { Crown, Info, Sparkles, Trophy } from 'lucide-react'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useDisplayName } from '~/foundation/people/names'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import type { DailyAce } from '~/platform/bridge/tool-records/status-board'
import './light-sweep.css'

/**
 * Shown as a tooltip on the info icon. The icon lies inside the button, so clicking it also opens
 * the card, as the text's last sentence suggests.
 */
const criteria =
  '선정 기준 — 하루 두 번(점심·퇴근), 그날 공유·자동요약된 업무를 AI가 읽고 분량이 아닌 실제 성과·난이도·기여로 공정하게 뽑아요. 최근 뽑힌 분은 다른 동료에게 기회를 드려요. (자세히는 카드를 눌러보세요)'

/**
 * Everything inside is built from spans, since a button may hold only phrasing content, and the
 * avatar is told not to be clickable so that no control nests in another. Name, title and reason
 * are each cut to one line.
 */
export function AceBanner({ worker, isMe, onOpen }: { worker: DailyAce; isMe: boolean; onOpen(): void }) {
  const name = useDisplayName(worker.user_tag, worker.display_name)
  return (
    <button
      type="button"
      onClick={onOpen}
      className="light-sweep relative flex w-full items-center gap-3 overflow-clip rounded-8 border border-amber-200 bg-amber-50 p-3 text-left transition-colors hover:bg-amber-100"
    >
      <span className="relative flex">
        <ProfileAvatar tag={worker.user_tag} display={worker.display_name} sizeClass="size-11" textClass="text-base" clickable={false} />
        <Crown size={16} className="absolute -top-2 -right-1.5 rotate-25 fill-amber-300 text-amber-600" />
      </span>
      <span className="relative min-w-0 flex-1">
        <span className="flex items-center gap-1.5 font-semibold text-amber-800 text-small">
          <Trophy size={14} />
          오늘의 에이스
          <Tag tone="amber">{worker.slot_label}</Tag>
          <span role="img" aria-label="에이스 선정 기준" {...tooltip(criteria)}>
            <Info size={14} />
          </span>
        </span>
        <span className="flex items-center gap-1.5">
          <span className="truncate text-ink text-title">{name}</span>
          {isMe && <Tag tone="indigo">나</Tag>}
          {worker.title && (
            <span className="flex min-w-0 items-center gap-1 font-medium text-amber-800">
              <Sparkles size={14} />
              <span className="truncate">{worker.title}</span>
            </span>
          )}
        </span>
        {worker.reason && <span className="block truncate text-small text-soft">{worker.reason}</span>}
      </span>
    </button>
  )
}
