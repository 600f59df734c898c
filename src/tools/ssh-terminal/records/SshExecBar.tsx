import { Play } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { TextField } from '~/foundation/kit/fields/TextField'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { hostPart } from '~/platform/bridge/host-part'
import type { CommandDanger } from '~/platform/bridge/namespaces/desktop/ssh'
import { DangerousCommandDialog } from '../danger/DangerousCommandDialog'

interface SshExecBarProps {
  ctx: PluginContext
  /** An open session on the host. */
  sessionId: string | null
  onFindSession(): Promise<void>
  onDone(): Promise<void>
}

/** Runs one command on the open session and records it. */
export function SshExecBar({ ctx, sessionId, onFindSession, onDone }: SshExecBarProps) {
  const [command, setCommand] = useState('')
  const [held, setHeld] = useState<{ command: string; flags: CommandDanger[] } | null>(null)

  const exec = useAction(
    async (given: string, isConfirmed = false) => {
      if (!sessionId) {
        await onFindSession()
        ctx.notify('연결된 세션이 없습니다. 먼저 호스트에 연결하세요.', 'warn')
        return
      }
      const result = await hostPart('ssh').exec(sessionId, given, isConfirmed ? { confirmedDangerous: true } : undefined)
      if (result.blocked) {
        setHeld({ command: given, flags: result.flags ?? [] })
        return
      }
      if (!result.ok) throw new Error(result.error)
      setCommand('')
      await onDone()
    },
    { onFailure: (failure) => ctx.notify(`실행 실패: ${errorMessage(failure)}`, 'error') },
  )

  const submit = (event: FormEvent) => {
    event.preventDefault()
    if (command.trim()) void exec.run(command)
  }
  return (
    <form onSubmit={submit} className="flex gap-2">
      <TextField
        aria-label="진단 명령"
        className="flex-1 [&_input]:font-mono"
        autoComplete="off"
        spellCheck={false}
        disabled={!sessionId}
        // Disabled it would lose the focus, and the next command often follows at once.
        readOnly={exec.isBusy}
        placeholder={sessionId ? '진단 명령 실행 & 기록 (예: df -h, systemctl status nginx)' : '연결된 세션 없음 — 호스트에 먼저 연결'}
        value={command}
        onChange={({ target }) => setCommand(target.value)}
      />
      <Button type="submit" icon={<Play size={14} />} busy={exec.isBusy} disabled={!sessionId || !command.trim()}>
        {exec.isBusy ? '실행중' : '실행'}
      </Button>
      {held && (
        <DangerousCommandDialog
          {...held}
          onReject={() => setHeld(null)}
          onApprove={() => {
            setHeld(null)
            void exec.run(held.command, true)
          }}
        />
      )}
    </form>
  )
}
