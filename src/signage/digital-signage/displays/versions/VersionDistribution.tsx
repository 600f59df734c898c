/*
 * Shows what share of the displays runs each reported version, measured against the rollout's
 * total and not against the sum of the counts. Without a rollout the heading goes without figures
 * and the text for no versions stands below it.
 */
import { ProgressBar } from '~/foundation/kit/states/ProgressBar'
import type { SignageRollout } from '../../records'

/** The versions that the players report. */
export function VersionDistribution({ rollout }: { rollout: SignageRollout | null | undefined }) {
  const versions = rollout?.version_distribution ?? []
  // Each bar is the count over the total, rounded: 3 of 8 gives 37.5 and so 38. A total that is 0
  // or missing counts as 1, which keeps the division from yielding NaN or Infinity.
  return (
    <section>
      <h3 className="mb-2 font-semibold text-small text-soft">
        현재 버전 분포
        {rollout && (
          <span className="ml-1 font-normal text-muted">
            ({rollout.total_displays}대, canary {rollout.canary_displays}대)
          </span>
        )}
      </h3>
      {versions.length === 0 && <p className="text-muted">보고된 버전 없음</p>}
      <ul className="space-y-1.5">
        {versions.map(({ version, count }) => (
          <li key={version} className="flex items-center gap-3 text-small">
            <span className="w-20 shrink-0 truncate">{version}</span>
            <ProgressBar label={version} className="flex-1" value={Math.round((count / Math.max(1, rollout?.total_displays ?? 0)) * 100)} />
            <span className="w-12 shrink-0 text-right">{count}대</span>
          </li>
        ))}
      </ul>
    </section>
  )
}
