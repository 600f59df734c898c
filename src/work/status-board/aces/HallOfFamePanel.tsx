/*
 * Loads the hall of fame and shows it under a header that stays in place whatever the state of the
 * load. Below the header stands exactly one of four bodies: loading, failure, the empty hall or
 * the full one. Data that is present wins over both loading and failure, so a hall already on
 * screen isn't replaced while newer data is fetched. The chosen tab is kept in Hall, and
 * TabContent turns it into cards.
 */
import { Trophy, X } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import type { AceHallOfFame } from '~/platform/bridge/tool-records/status-board'
import { fetchHallOfFame } from '../service'
import { AceAchievementCard, AceAwardCard, AceLeaderboardRow, MyAceSummary } from './AceCards'

const tabs = [
  { key: 'titles', label: '호칭' },
  { key: 'achievements', label: '업적' },
  { key: 'ranking', label: '랭킹' },
] as const

/**
 * Derived from the list above, so a new tab widens this type by itself. TabContent would show the
 * titles for it until it gets a branch there.
 */
type HallTab = (typeof tabs)[number]['key']

interface HallOfFamePanelProps {
  /** When it changes, the hall is loaded again without a sign of it. */
  reloadKey: string | null
  /**
   * Without it the header has no close button.
   */
  onClose?(): void
}

/** Fills a flex column: the rail beside the board, or a drawer. */
export function HallOfFamePanel({ reloadKey, onClose }: HallOfFamePanelProps) {
  // The button and the retry use reload; refresh is kept for the quiet update below.
  const { data, isLoading, reload, refresh } = useLoad('hall-of-fame', fetchHallOfFame)
  // Starts out as the first key, so mounting doesn't fetch a second time on top of useLoad.
  const loadedFor = useRef(reloadKey)
  // An effect event sees the latest refresh without being a dependency, so the effect runs for a
  // new key only.
  const refreshQuietly = useEffectEvent(refresh)
  useEffect(() => {
    if (loadedFor.current !== reloadKey) void refreshQuietly()
    // Stored after the comparison; stored before it, the key would be compared with itself and
    // nothing would ever refresh.
    loadedFor.current = reloadKey
  }, [reloadKey])

  return (
    <>
      <div className="flex min-h-14 shrink-0 items-center gap-2 pr-2.5 pl-4">
        <Trophy size={18} className="text-amber-600" />
        <div className="min-w-0 flex-1">
          <h2 className="font-semibold text-ink text-reading">에이스 명예의 전당</h2>
          {data && data.total_picks !== 0 && (
            <p className="text-muted text-small">
              호칭 {data.distinct_titles} · 에이스 {data.distinct_aces}명 · 누적 {data.total_picks}회
            </p>
          )}
        </div>
        <RefreshButton loading={isLoading} onClick={reload} />
        {onClose && (
          <IconButton label="닫기" onClick={onClose}>
            <X />
          </IconButton>
        )}
      </div>
      {!data && (isLoading ? <Loading /> : <ErrorState title="명예의 전당을 불러오지 못했습니다." onRetry={reload} />)}
      {data && (data.total_picks === 0 ? <EmptyHall /> : <Hall data={data} />)}
    </>
  )
}

/**
 * Replaces the tabs and the viewer's summary alike. The summary's own invitation therefore appears
 * only once somebody has been picked.
 */
function EmptyHall() {
  return (
    <EmptyState
      tone="amber"
      icon="🏆"
      title="아직 명예의 전당이 비어 있어요"
      description={
        <>
          매일 점심·퇴근 두 번, 그날 가장 임팩트 있게 일한 동료가 재미있는 호칭과 함께 <b>오늘의 에이스</b>로 뽑혀요. 오늘의 업무를 공유하면
          첫 에이스에 도전할 수 있어요!
        </>
      }
    />
  )
}

function Hall({ data }: { data: AceHallOfFame }) {
  const [tab, setTab] = useState<HallTab>('titles')
  // The scrolling box is keyed by the tab, so each switch builds a new one that starts at the top
  // instead of keeping the last tab's scroll position.
  return (
    <>
      <div className="grid shrink-0 grid-cols-1 gap-3 px-4 pb-2">
        <MyAceSummary data={data} />
        <SegmentedTabs label="명예의 전당" size="md" items={tabs} selected={tab} onSelect={setTab} className="*:flex-1 *:justify-center" />
      </div>
      <div key={tab} className="relative min-h-0 flex-1 space-y-2 overflow-y-auto px-4 pt-1 pb-3">
        <TabContent data={data} tab={tab} />
      </div>
      <p className="shrink-0 border-line border-t px-4 py-2 text-caption text-muted">
        매일 점심·퇴근, 업무 성과로 AI가 공정하게 에이스를 뽑아요
      </p>
    </>
  )
}

/**
 * Titles are the fallthrough case. Achievements have no notice for an empty list, unlike the other
 * two.
 */
function TabContent({ data, tab }: { data: AceHallOfFame; tab: HallTab }) {
  if (tab === 'achievements')
    return data.achievements.map((achievement) => <AceAchievementCard key={achievement.key} achievement={achievement} />)
  if (tab === 'ranking') {
    if (data.leaderboard.length === 0) return <p className="py-8 text-center text-muted">아직 랭킹이 없어요.</p>
    return data.leaderboard.map((row) => <AceLeaderboardRow key={row.user_tag} row={row} />)
  }
  if (data.titles.length === 0) return <p className="py-8 text-center text-muted">아직 수여된 호칭이 없어요.</p>
  // The same person may win on several days or in both slots of one day, so it takes all three
  // parts to tell awards apart.
  return data.titles.map((award) => <AceAwardCard key={`${award.date} ${award.slot} ${award.user_tag}`} award={award} />)
}
