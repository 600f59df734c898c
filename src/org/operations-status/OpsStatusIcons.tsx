/*
 * Shows the state of the server as a strip of icons and opens a dialog with the full report. A
 * hook owns the report, the last failure and the fetching; the strip and the dialog both draw from
 * it, so a refresh in the dialog also updates the icons. The first fetch waits for a timer, and
 * later ones come from opening with a stale report or from the dialog's refresh.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { errorMessage } from '~/platform/bridge/errors'
import { mustRead } from '~/platform/bridge/json-fields'
import { readSystemStatus, type StatusLevel, type SystemStatus } from '~/platform/bridge/tool-records/system-status'
import { statusAreas } from './areas'
import { isStatusFresh, statusLevelLabel, stripLevels } from './levels'

/**
 * The dialog's module is imported on demand and not together with the strip.
 */
const OpsStatusDialog = onDemand(async () => (await import('./dialog/OpsStatusDialog')).OpsStatusDialog, 'dialog')

/** The requests of a starting window go first. */
const firstFetchDelayMs = 1500
const stripLabel = '서버 상태 상세 보기'

const iconLooks: Record<StatusLevel, string> = {
  ok: 'bg-emerald-50 text-emerald-600',
  warn: 'bg-amber-50 text-amber-600',
  error: 'bg-rose-50 text-rose-600',
  unknown: 'text-faint',
}

/** Fetches once by itself, and from then on only when asked. A failure stands until a fetch succeeds, beside the last report. */
function useOpsStatus() {
  const [report, setReport] = useState<SystemStatus>()
  const [failure, setFailure] = useState<string>()
  const { run, isBusy } = useAction(
    async () => {
      // When the request or the reading throws, neither setter runs: the earlier report stays and
      // onFailure records the message.
      setReport(mustRead(readSystemStatus, await api.system.status()))
      setFailure(undefined)
    },
    { onFailure: (thrown) => setFailure(errorMessage(thrown)) },
  )
  const refresh = () => void run()

  // An effect event sees the latest refresh, so the effect below can keep its empty dependency
  // list and start the timer only on mount.
  const fetchFirst = useEffectEvent(refresh)
  useEffect(() => {
    const timer = setTimeout(() => fetchFirst(), firstFetchDelayMs)
    // Without this, a strip removed within the first 1500 ms would still send its request.
    return () => clearTimeout(timer)
  }, [])

  return { report, failure, isLoading: isBusy, refresh }
}

/** How the server is doing, in four icons; a click opens the whole report. */
export function OpsStatusIcons() {
  const { report, failure, isLoading, refresh } = useOpsStatus()
  const [isOpen, setIsOpen] = useState(false)
  // Derived at each render from both the report and whether a failure stands, so it needs no state
  // of its own and works before the first report.
  const levels = stripLevels(report, failure !== undefined)

  function open() {
    setIsOpen(true)
    // The dialog opens at once with whatever report there is, and the fetch runs behind it. By the
    // tests, a report 299 s old is still fresh and one of 300 s, or without a valid time, is not.
    if (!isStatusFresh(report)) refresh()
  }

  return (
    <>
      <button
        type="button"
        aria-label={stripLabel}
        aria-haspopup="dialog"
        {...tooltip(stripLabel)}
        onClick={open}
        className="flex h-8 w-full items-center gap-1.5 rounded-6 px-1 text-muted transition-colors hover:bg-hover narrow:h-11"
      >
        {statusAreas.map(({ area, label, Icon }) => {
          // Colour alone shows the level on screen, so the words go to screen readers and into the
          // tooltip.
          const name = `${label} ${statusLevelLabel(levels[area])}`
          return (
            <span
              key={area}
              role="img"
              aria-label={name}
              {...tooltip(name)}
              className={classes('grid size-6 place-items-center rounded-6 narrow:size-8', iconLooks[levels[area]])}
            >
              <Icon size={16} />
            </span>
          )
        })}
        {isLoading && <Spinner size={12} />}
      </button>
      <OpsStatusDialog
        open={isOpen}
        onClose={() => setIsOpen(false)}
        report={report}
        failure={failure}
        isLoading={isLoading}
        onRefresh={refresh}
      />
    </>
  )
}
