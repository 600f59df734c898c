/*
 * Sums up the health counts in a strip with a chip for each kind of trouble that occurs. The
 * offline chip is a button through which the parent narrows the list; the other two are plain
 * text.
 */
import { TriangleAlert } from 'lucide-react'
import type { SignageHealth } from '../records'

interface HealthBannerProps {
  health: SignageHealth
  onShowOffline(): void
}

/** Points at screens that need somebody; absent while none does. */
export function HealthBanner({ health, onShowOffline }: HealthBannerProps) {
  const { offline, outdated, unassigned, online, total, offline_displays } = health
  if (!(offline > 0 || outdated > 0 || unassigned > 0)) return null
  // The list may be empty, and the example is then left out. With three offline and 'Lobby' first,
  // the chip reads "오프라인 3대 · 예: Lobby".
  const example = offline_displays[0]?.name
  const chip = 'rounded-6 bg-sheet px-2 py-0.5 font-medium'
  return (
    <section
      aria-label="주의가 필요한 화면"
      className="mx-5 mb-3 flex shrink-0 flex-wrap items-center gap-2 rounded-8 bg-amber-50 px-3 py-1.5 text-amber-800 text-small narrow:mx-4"
    >
      <h3 className="flex items-center gap-1.5 font-semibold">
        <TriangleAlert size={14} aria-hidden="true" />
        주의가 필요한 화면
      </h3>
      {offline > 0 && (
        <button type="button" className={`${chip} max-w-full truncate text-rose-700 hover:bg-rose-50`} onClick={onShowOffline}>
          오프라인 {offline}대{example && ` · 예: ${example}`}
        </button>
      )}
      {outdated > 0 && <span className={chip}>업데이트 필요 {outdated}대</span>}
      {unassigned > 0 && <span className={chip}>편성 미배정 {unassigned}대</span>}
      <span className="ml-auto">
        온라인 {online}/{total}
      </span>
    </section>
  )
}
