/*
 * Draws the pieces from which the hall of fame is put together: the viewer's own standing, one
 * award, one leaderboard line and one achievement. Each card takes a single record as a prop and
 * holds no state, so what it shows changes only with its props or with the name that
 * useDisplayName finds. Looks and tier words come from aceTierStyles. Awards, rows and
 * achievements bring their tier with them, while the viewer's own is worked out from the win
 * count.
 */
import { Check, Crown, Lock, Medal, Sparkle, Star } from 'lucide-react'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import { ProgressBar } from '~/foundation/kit/states/ProgressBar'
import { useDisplayName } from '~/foundation/people/names'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import type { AceAchievement, AceAward, AceHallOfFame, AceLeaderboardEntry, AceTier } from '~/platform/bridge/tool-records/status-board'
import { formatDayLabelKo } from '../seoul-day'
import { aceSlotWord, aceTierStyles, tierOfWins } from './tiers'
import './light-sweep.css'

/**
 * Read with rank - 1, so ranks 1 to 3 get gold, silver and bronze. Rank 4 reads index 3, which is
 * undefined, and that is how a row knows to print the number instead.
 */
const medalColors = ['text-yellow-500', 'text-slate-400', 'text-amber-700']

/**
 * The lookup has no fallback: a tier without an entry in aceTierStyles would throw here while
 * rendering.
 */
function AceTierChip({ tier }: { tier: AceTier }) {
  const { chip, label } = aceTierStyles[tier]
  return <Tag colors={chip}>{label}</Tag>
}

/**
 * Takes strings as well as numbers because a rank is passed as '#3' and a win count as 3. It
 * doesn't shrink, so a long title beside it is cut off first.
 */
function Figure({ value, caption, color = 'text-ink' }: { value: string | number; caption: string; color?: string }) {
  return (
    <p className="shrink-0 text-center">
      <span className={classes('block text-title', color)}>{value}</span>
      <span className="block text-caption text-muted">{caption}</span>
    </p>
  )
}

/**
 * Asks only for the two name fields, so a whole award and a holder from a preview both fit without
 * being converted.
 */
function SmallAvatar({ of, className }: { of: { user_tag: string; display_name: string | null }; className?: string }) {
  return (
    <ProfileAvatar
      tag={of.user_tag}
      display={of.display_name}
      sizeClass="size-6"
      textClass="text-micro"
      showPresence={false}
      className={className}
    />
  )
}

/**
 * Three outcomes: nothing without a record of the viewer, an invitation at zero wins, and the
 * summary from one win on. With win_count 5 and rank 3 it shows the gold chip, 5 and #3; with rank
 * null the second figure is left out.
 */
export function MyAceSummary({ data: { me } }: { data: AceHallOfFame }) {
  if (!me) return null
  // Has to come before the tier is worked out, since tierOfWins answers 'bronze' for 0 too.
  if (me.win_count === 0) {
    return (
      <p className="flex items-center gap-2 rounded-8 bg-sunken p-3 text-small text-soft">
        <Star size={16} className="text-amber-500" />
        아직 에이스로 뽑힌 적이 없어요 — 오늘의 업무를 공유해 도전해보세요!
      </p>
    )
  }
  return (
    <div className="flex items-center gap-3 rounded-8 bg-sunken p-3">
      <Crown size={18} className="text-amber-600" />
      <div className="min-w-0 flex-1">
        <p className="flex items-center gap-1.5 font-semibold text-ink">
          내 에이스 <AceTierChip tier={tierOfWins(me.win_count)} />
        </p>
        {me.best_title && <p className="truncate text-small text-soft">{me.best_title}</p>}
      </div>
      <Figure value={me.win_count} caption="누적" />
      {me.rank !== null && <Figure value={`#${me.rank}`} caption="순위" />}
    </div>
  )
}

/**
 * The reason and the repeat line are optional. title_seen counts from 1 for a title given for the
 * first time, which gets no line; 3 reads as the third time.
 */
export function AceAwardCard({ award }: { award: AceAward }) {
  const name = useDisplayName(award.user_tag, award.display_name)
  // The level is spread into a list of indexes to draw the sparkles: silver has level 2, so the
  // keys are 0 and 1. Gold and legendary both draw three, and differ by their colors, their label
  // and the moving light that only legendary gets.
  const { frame, level, text } = aceTierStyles[award.tier]
  return (
    <div className={classes('relative space-y-1.5 overflow-clip rounded-8 border p-3', frame, award.tier === 'legendary' && 'light-sweep')}>
      <div className="flex items-center gap-1.5">
        <span className={classes('flex', text)}>
          {[...Array(level).keys()].map((mark) => (
            <Sparkle key={mark} size={12} className="fill-current" />
          ))}
        </span>
        <h3 className="truncate-clip flex-1 font-semibold text-ink">{award.title}</h3>
        <AceTierChip tier={award.tier} />
      </div>
      {award.reason && <p className="line-clamp-2 text-small text-soft">“{award.reason}”</p>}
      <div className="flex items-center gap-1.5 text-small">
        <SmallAvatar of={award} />
        <span className="truncate-clip flex-1">{name}</span>
        <span className="shrink-0 text-muted">
          {formatDayLabelKo(award.date)} · {aceSlotWord(award.slot)}
        </span>
      </div>
      {award.title_seen > 1 && <p className="text-caption text-muted">이 호칭 {award.title_seen}번째 수여</p>}
    </div>
  )
}

export function AceLeaderboardRow({ row }: { row: AceLeaderboardEntry }) {
  const name = useDisplayName(row.user_tag, row.display_name)
  // Chosen by rank and not by place in the list, so two rows of equal rank would carry the same
  // medal. The icon holds no text, hence its label, such as '2위' for rank 2.
  const medal = medalColors[row.rank - 1]
  return (
    <div className="flex items-center gap-2 py-1">
      <span className="grid w-5 shrink-0 place-items-center font-semibold text-muted">
        {medal ? <Medal size={18} role="img" aria-label={`${row.rank}위`} className={medal} /> : row.rank}
      </span>
      <ProfileAvatar tag={row.user_tag} display={row.display_name} sizeClass="size-8" showPresence={false} />
      <div className="min-w-0 flex-1">
        <p className="flex items-center gap-1.5">
          <span className="truncate font-semibold text-ink">{name}</span>
          <AceTierChip tier={row.tier} />
        </p>
        <p className="truncate text-muted text-small">최근 · {row.latest_title}</p>
      </div>
      <Figure value={row.win_count} caption="회" color={aceTierStyles[row.tier].text} />
    </div>
  )
}

/**
 * Unlocked cards wear the frame of their tier; locked ones are greyed and may show progress. A
 * target of 0 hides the bar, as there is nothing to measure against.
 */
export function AceAchievementCard({ achievement }: { achievement: AceAchievement }) {
  const { emoji, name, description, tier, unlocked, progress, target, holders_count, holders_preview } = achievement
  const { frame, bar } = aceTierStyles[tier]
  // The written progress is capped: 7 of 5 on a card that is still locked reads '5 / 5'. The
  // number of holders comes from holders_count and not from the length of the preview, so the
  // avatars may be fewer than the number says.
  return (
    <div className={classes('flex gap-2.5 rounded-8 border p-3', unlocked ? frame : 'border-line')}>
      <span
        aria-hidden="true"
        className={classes('grid size-9 shrink-0 place-items-center rounded-6 bg-hover text-heading', !unlocked && 'opacity-50 grayscale')}
      >
        {emoji}
      </span>
      <div className="min-w-0 flex-1 space-y-1 text-small">
        <div className="flex items-center gap-1.5">
          <h3 className={classes('truncate font-semibold text-base', unlocked ? 'text-ink' : 'text-muted')}>{name}</h3>
          <AceTierChip tier={tier} />
          {unlocked ? (
            <Check size={16} role="img" aria-label="달성" className="ml-auto text-emerald-600" />
          ) : (
            <Lock size={14} role="img" aria-label="잠김" className="ml-auto text-faint" />
          )}
        </div>
        <p className="text-soft">{description}</p>
        {!unlocked && target > 0 && (
          <p className="flex items-center gap-2 text-muted">
            <ProgressBar label={name} value={progress} max={target} fill={bar} className="flex-1 *:duration-500" />
            {Math.min(progress, target)} / {target}
          </p>
        )}
        {holders_count === 0 ? (
          <p className="text-muted">아직 아무도 달성 못 함 — 1호가 되어보세요</p>
        ) : (
          <div className="flex items-center text-muted">
            <span className="mr-2">달성 {holders_count}명</span>
            {holders_preview.map((holder) => (
              <SmallAvatar key={holder.user_tag} of={holder} className="-mr-1 ring-2 ring-sheet" />
            ))}
          </div>
        )}
      </div>
    </div>
  )
}
