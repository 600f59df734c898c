/*
 * Shows the state of the user's GitHub link: the account with its repositories, a code waiting for
 * approval, a note that setup is lacking, or a connect button. Connecting fetches a code, shows
 * it, opens GitHub's page and polls until the user has answered or the dialog closes. Connecting
 * and disconnecting both write their result into the loaded status, which is what switches the
 * view. The ticked addresses belong to the parent and travel through selected and onSelect.
 */
import { Check, ExternalLink, Link2, Lock } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { toggled } from '~/foundation/kit/choices/toggled'
import { errorMessage } from '~/platform/bridge/errors'
import { BusyNote } from '../BusyNote'
import {
  loadGithubRepos,
  loadGithubStatus,
  openExternalLink,
  type PendingDeviceCode,
  pollGithubDevice,
  startGithubDeviceFlow,
} from './github'

interface RepositoryChoice {
  /** The addresses of the ticked repositories. */
  selected: readonly string[]
  /**
   * Takes the complete new list, not just the address that changed.
   */
  onSelect(addresses: string[]): void
}

interface GithubConnectionProps extends RepositoryChoice {
  /** Aborts when the dialog closes. */
  whileOpen(): AbortSignal
  /**
   * The login is undefined when the poll reports a connection without naming the account.
   */
  onConnected(login: string | undefined): void
  /** Undefined takes the last error away. */
  onError(error: string | undefined): void
}

/** Connects the user's own GitHub account, and offers its repositories. */
export function GithubConnection({ selected, onSelect, whileOpen, onConnected, onError }: GithubConnectionProps) {
  const status = useLoad('github', loadGithubStatus)
  // Set only while a code waits for the user's approval; DeviceCode is drawn from it.
  const [pending, setPending] = useState<PendingDeviceCode>()

  const connect = useAction(
    async () => {
      // Taken once, before the first wait, so that the whole flow hangs on the same signal.
      const signal = whileOpen()
      onError(undefined)
      const code = await startGithubDeviceFlow()
      // Without this check a dialog closed during the request would still open a browser page.
      if (signal.aborted) return
      // The code goes on display before the page opens, since the user has to type it there.
      setPending(code)
      openExternalLink(code.verificationUri)
      const end = await pollGithubDevice(code.deviceCode, code.intervalSeconds, signal)
      // Cleared however the polling ended, so that after a refusal or a drop the connect button
      // returns and a new try is possible.
      setPending(undefined)
      if (end.kind === 'refused') onError(end.error)
      // A 'dropped' end passes without a message; only a refusal is reported.
      if (end.kind !== 'connected') return
      // Writing the status directly shows the account at once. The refresh then asks the bridge
      // again, and nothing waits for it.
      status.setData({ connected: true, configured: true, login: end.login })
      void status.refresh()
      onConnected(end.login)
    },
    { onFailure: (failure) => onError(errorMessage(failure)) },
  )

  const disconnect = useAction(async () => {
    // Whatever the server says, this dialog no longer uses the account.
    await Promise.allSettled([api.weeklyReport?.githubDisconnect?.()])
    // Keeps configured as it was, because it decides whether the connect button or the note about
    // missing setup comes next.
    status.update(({ configured }) => ({ connected: false, configured }))
    // The list in which the ticks could be undone disappears with the account. Left in place, they
    // would still go into the next draft request.
    onSelect([])
  })

  // The order of these checks matters: a connected account wins over a code still on display, and
  // a waiting code over the note on missing setup.
  if (status.data?.connected) {
    return (
      <>
        <p className="flex items-center gap-1.5 text-ink">
          <Check size={16} className="text-emerald-600" />
          <span className="min-w-0 flex-1 truncate">{status.data.login ? `@${status.data.login}` : '연결됨'}</span>
          <Button variant="plain" size="small" busy={disconnect.isBusy} onClick={() => disconnect.run()}>
            연결 해제
          </Button>
        </p>
        <Repositories selected={selected} onSelect={onSelect} />
      </>
    )
  }
  if (pending) return <DeviceCode code={pending} />
  // Compared with false on purpose: while the status has not loaded the value is undefined, and
  // the connect button is offered.
  if (status.data?.configured === false) {
    return <p className="text-muted text-small">개인 GitHub 연결은 관리자 설정이 필요합니다. 아래에 공개 저장소 URL을 직접 입력하세요.</p>
  }
  return (
    <Button icon={<Link2 size={14} />} busy={connect.isBusy} onClick={() => connect.run()}>
      GitHub 연결 (비공개 저장소 포함)
    </Button>
  )
}

/**
 * The button repeats what connect has already done once, for a page that did not open or was
 * closed again.
 */
function DeviceCode({ code }: { code: PendingDeviceCode }) {
  return (
    <>
      <p className="text-small text-soft">아래 코드를 GitHub 인증 페이지에 입력하세요</p>
      <code className="block select-all py-2 font-mono text-figure text-ink tracking-widest">{code.userCode}</code>
      <Button
        size="small"
        icon={<ExternalLink size={14} className="shrink-0" />}
        className="max-w-full"
        onClick={() => openExternalLink(code.verificationUri)}
      >
        <span className="truncate">{code.verificationUri} 열기</span>
      </Button>
      <BusyNote>승인 대기 중…</BusyNote>
    </>
  )
}

/**
 * Mounted only while connected, so the list is not requested before there is an account. The
 * address identifies a repository, as React key and as the value that is ticked, while full_name
 * is only for display.
 */
function Repositories({ selected, onSelect }: RepositoryChoice) {
  const repositories = useLoad('repositories', loadGithubRepos)
  if (repositories.isLoading) return <BusyNote>저장소 목록 불러오는 중…</BusyNote>
  // No data and an empty list read the same; either way the user is pointed to the text field for
  // typed addresses.
  if (!repositories.data?.length) return <p className="mt-1 text-muted text-small">저장소가 없습니다. 아래에 URL을 직접 입력하세요.</p>
  return (
    <>
      <div className="my-1 grid max-h-40 gap-1 overflow-y-auto p-0.5">
        {repositories.data.map(({ url, full_name, private: isPrivate }) => (
          <Checkbox
            key={url}
            checked={selected.includes(url)}
            onChange={() => onSelect(toggled(selected, url))}
            label={
              <>
                <span className="wrap-anywhere">{full_name || url}</span>
                {isPrivate && <Lock size={12} role="img" aria-label="비공개" className="shrink-0 text-faint" />}
              </>
            }
          />
        ))}
      </div>
      <p className="text-muted text-small">선택 {selected.length}개 · 또는 아래에 URL 직접 입력</p>
    </>
  )
}
