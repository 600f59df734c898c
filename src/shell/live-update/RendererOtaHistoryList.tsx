/*
 * Lists update events with time, label and detail, revealing a long history in portions. The order
 * is taken as given, without sorting.
 */
import { formatDateTimeNumeric } from '~/foundation/format/time'
import { classes } from '~/foundation/kit/classes'
import type { RendererOtaHistoryEntry } from '~/platform/bridge/namespaces/desktop/updates'
import { useIncrementalReveal } from '~/shell/release-notes/incremental-reveal'
import { describeBundle } from './screen-update'

/**
 * The value type includes undefined so that the lookup must allow for events it does not know;
 * those show their raw name.
 */
const rendererOtaEventLabels: Record<string, string | undefined> = {
  downloaded: '다운로드됨',
  applied: '적용됨',
  confirmed: '적용 확인',
  quarantined: '격리(자동 복귀)',
}

/** What became of each update of the screens, in the host's order. */
export function RendererOtaHistoryList({ history }: { history: readonly RendererOtaHistoryEntry[] }) {
  // The last row doubles as the sentinel: it is rendered only while entries remain, and its ref
  // lets the hook notice when it is reached. The total shown there counts the whole history, not
  // just the visible part. In each row a note wins over the bundle's description, and with neither
  // the cell stays empty.
  const { visible, setSentinel, hasMore } = useIncrementalReveal(history)
  return (
    <ul className="divide-y divide-line border-line border-y">
      {visible.map((entry) => (
        <li key={`${entry.ts} ${entry.event}`} className="flex gap-3 py-2">
          <span className="w-28 shrink-0 text-muted text-small">{formatDateTimeNumeric(entry.ts)}</span>
          <span className={classes('w-24 shrink-0 font-medium', entry.event === 'quarantined' ? 'text-rose-700' : 'text-ink')}>
            {rendererOtaEventLabels[entry.event] ?? entry.event}
          </span>
          <span className="min-w-0 text-soft">{entry.note || (entry.bundleVersion ? describeBundle(entry.bundleVersion) : '')}</span>
        </li>
      ))}
      {hasMore && (
        <li ref={setSentinel} className="py-2 text-center text-muted text-small">
          스크롤하면 더 표시됩니다 · 총 {history.length}건
        </li>
      )}
    </ul>
  )
}
