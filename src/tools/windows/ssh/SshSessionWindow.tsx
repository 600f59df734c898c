/*
 * Shows one SSH session: a header with its name and state, the terminal, and a dialog over it when
 * the host asks something. `useSshSession` supplies the state and the open questions and takes the
 * answers back; `TerminalView` handles input and output by itself and only learns whether it may
 * have the focus.
 */
import { SquareTerminal } from 'lucide-react'
import { useEffect } from 'react'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { SshState } from '~/platform/bridge/namespaces/desktop/ssh'
import { DangerousCommandDialog } from '~/tools/ssh-terminal/danger/DangerousCommandDialog'
import { HostKeyChangedDialog } from './HostKeyChangedDialog'
import { HostKeyTrustDialog } from './HostKeyTrustDialog'
import { TerminalView } from './TerminalView'
import { useSshSession } from './use-ssh-session'

interface SshSessionWindowProps {
  sessionId: string
  label: string
}

/**
 * 'error' has no text here. The header shows the error's message instead, or nothing if there is
 * none.
 */
const stateTexts: Partial<Record<SshState, string>> = {
  connecting: '연결 중…',
  'awaiting-hostkey': '호스트 키 확인 대기',
  connected: '연결됨',
  closed: '종료',
}

/** A window for one session, which ends with it. */
export function SshSessionWindow({ sessionId, label }: SshSessionWindowProps) {
  const { shown, prompt, blocked, answerHostKey, answerDanger } = useSshSession(sessionId)
  // Every kind but 'tofu' gets the sterner warning. Without a prompt this also picks the warning,
  // but nothing is rendered then.
  const HostKeyDialog = prompt?.kind === 'tofu' ? HostKeyTrustDialog : HostKeyChangedDialog
  useEffect(() => {
    document.title = `${label} · SSH`
  }, [label])

  // The terminal counts as focused only while neither question is open, so keys typed for a dialog
  // don't go to the server. Answering clears the question in the hook, which removes the dialog
  // and gives the focus back.
  return (
    <main className="dark-window flex h-full flex-col">
      <header className="flex h-9 shrink-0 items-center gap-2 border-line border-b px-3 text-small">
        <SquareTerminal size={16} aria-hidden="true" className="shrink-0 text-accent-ink" />
        <h1 className="min-w-0 truncate font-semibold text-ink">{label}</h1>
        <p role="status" className="ml-auto flex min-w-0 items-center gap-1.5 text-muted">
          {shown?.state === 'connecting' && <Spinner />}
          {shown?.state === 'error' && shown.error ? (
            <span className="truncate text-rose-200">오류: {shown.error}</span>
          ) : (
            shown && stateTexts[shown.state]
          )}
        </p>
      </header>
      <div className="min-h-0 flex-1 bg-[#0f1226] p-2">
        <TerminalView sessionId={sessionId} focused={!prompt && !blocked} />
      </div>
      {prompt && <HostKeyDialog prompt={prompt} onApprove={() => answerHostKey(true)} onReject={() => answerHostKey(false)} />}
      {blocked && <DangerousCommandDialog {...blocked} onApprove={() => answerDanger(true)} onReject={() => answerDanger(false)} />}
    </main>
  )
}
