/*
 * Shows the state of the application's updates as one coloured line with a single button, and
 * below it links for installing by hand. `describeUpdate` turns the host's state into text, tone
 * and whether a check is possible; the tone picks both the colours and the button. A "ready" tone
 * offers the restart through `requestInstall`, and other tones offer a check whose outcome arrives
 * through the status, not the call. The links load separately, so they can be missing without
 * affecting the line above.
 */
import { RefreshCw, RotateCw } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { requestInstall } from './install-request'
import { directDownloadUrl, findManualDownload, installerName } from './manual-download'
import { describeUpdate, type UpdateLine } from './update-line'
import { useUpdateStatus } from './update-status'

/**
 * Keyed by the tone type, so a tone added to `UpdateLine` without classes here fails type
 * checking.
 */
const tones: Record<UpdateLine['tone'], string> = {
  idle: 'bg-sunken text-soft',
  progress: 'bg-sky-50 text-sky-700',
  ready: 'bg-emerald-50 text-emerald-700',
  error: 'bg-rose-50 text-rose-700',
}

/** How the desktop application's updates stand, with what can be done about it. */
export function UpdateBlock() {
  const { data: status } = useUpdateStatus()
  // The outcome, failures too, comes as an event.
  const check = useAction(async () => api.update?.check(), { inline: true })
  const [isRestarting, setIsRestarting] = useState(false)
  // The tone shows one button at a time, and both take this flag, so a running check or restart
  // blocks whichever is on screen.
  const isBusy = check.isBusy || isRestarting

  // The early returns stand after the hooks, because React needs the same hooks in the same order
  // on each render.
  if (!status) return <Box tone="idle">업데이트 상태 확인 중…</Box>
  if (status.disabled) return <Box tone="idle">개발 모드 또는 비활성 환경 — 자동 업데이트 OFF</Box>

  const restart = async () => {
    setIsRestarting(true)
    // A rejection becomes undefined and is treated like a refusal. A request for a password also
    // has `ok` false, so the button is released while the password dialog is used.
    const result = await requestInstall().catch(() => undefined)
    // After a yes the application quits.
    if (!result?.ok) setIsRestarting(false)
  }
  const { text, tone, canCheck } = describeUpdate(status.state)
  return (
    <Box tone={tone}>
      <div className="flex items-center gap-3">
        <p className="min-w-0 flex-1">{text}</p>
        {tone === 'ready' ? (
          <Button size="small" variant="primary" icon={<RotateCw size={14} />} busy={isBusy} onClick={() => void restart()}>
            {isBusy ? '재시작 중…' : '지금 재시작'}
          </Button>
        ) : (
          <Button size="small" icon={<RefreshCw size={14} />} busy={isBusy} disabled={!canCheck} onClick={() => void check.run()}>
            업데이트 확인
          </Button>
        )}
      </div>
      <DownloadLine />
    </Box>
  )
}

/**
 * The status role lets screen readers announce the line when its text changes.
 */
function Box({ tone, children }: { tone: UpdateLine['tone']; children: ReactNode }) {
  return (
    <div role="status" className={classes('rounded-8 px-3 py-2', tones[tone])}>
      {children}
    </div>
  )
}

/** Where the newest installer can be had by hand, if the host knows. */
function DownloadLine() {
  // `findManualDownload` turns a failed call into undefined, so an unreachable host leaves this
  // line out without an error.
  const { data: download } = useLoad('download', () => findManualDownload())
  if (!download) return null
  // Undefined when the host names no installer file; the version and the release page can still be
  // shown.
  const installer = directDownloadUrl(download)
  return (
    <p className="mt-1 flex flex-wrap gap-x-1.5 text-muted text-small">
      <span>최신: {download.latest_version || '—'}</span>
      {installer && (
        <>
          <span aria-hidden="true">·</span>
          <ExternalLink address={installer}>{installerName(download.platform) ?? '설치 파일'} 직접 다운로드</ExternalLink>
        </>
      )}
      {download.release_page && (
        <>
          <span aria-hidden="true">·</span>
          <ExternalLink address={download.release_page}>다운로드 페이지</ExternalLink>
        </>
      )}
    </p>
  )
}

/**
 * A button, not an anchor, because the address is handed to the host to open; the tooltip shows
 * where it leads.
 */
function ExternalLink({ address, children }: { address: string; children: ReactNode }) {
  return (
    <button type="button" className="text-accent-ink hover:underline" {...tooltip(address)} onClick={() => void api.openExternal(address)}>
      {children}
    </button>
  )
}
