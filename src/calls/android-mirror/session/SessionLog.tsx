/*
 * Shows the log of one mirroring session in a folding panel whose title carries the number of
 * entries. The entries are loaded by session id and asked for again every two seconds. Each one
 * becomes a row with its time, its message and an ink chosen by its level.
 */
import { usePolling } from '~/foundation/async/polling'
import { useLoad } from '~/foundation/async/use-load'
import { formatTimeHHmm } from '~/foundation/format/time'
import { Fold } from '~/foundation/kit/panels/Fold'
import { type MirrorLogEntry, mirrorService } from '../mirror-service'

const refreshMs = 2000

/** What the host did for the session. */
export function SessionLog({ sessionId }: { sessionId: string }) {
  // Before the first answer the list counts as empty, so the title says 0.
  const { data: entries = [], refresh } = useLoad(sessionId, mirrorService.logs)
  usePolling(refresh, refreshMs)
  return (
    <Fold title={`실행 로그 ${entries.length}`}>
      {entries.length === 0 ? (
        <p className="text-muted text-small">아직 로그가 없습니다.</p>
      ) : (
        <ol className="max-h-60 select-text overflow-y-auto rounded-8 bg-sunken px-3 py-2 font-mono text-small">
          {entries.map((entry, place) => (
            <LogLine key={place} entry={entry} />
          ))}
        </ol>
      )}
    </Fold>
  )
}

/**
 * A level that isn't listed gets the soft ink. The row asks with Object.hasOwn, so a level such as
 * 'constructor' can't pick up an inherited property.
 */
const levelInks: Record<string, string> = { error: 'text-rose-700', warn: 'text-amber-700' }

function LogLine({ entry: { at, level, message } }: { entry: MirrorLogEntry }) {
  // A date that can't be read gives NaN, and the row then leaves its time blank.
  const time = new Date(at).getTime()
  return (
    <li className={`flex gap-3 ${(Object.hasOwn(levelInks, level) && levelInks[level]) || 'text-soft'}`}>
      <time className="shrink-0 text-muted">{Number.isNaN(time) ? '' : formatTimeHHmm(time)}</time>
      <span className="min-w-0 break-words">{message}</span>
    </li>
  )
}
