import { useEffect, useState } from 'react'
import { useSubscription } from '~/foundation/async/use-subscription'
import { endWithWindow } from '~/foundation/window/end-with-window'
import { hostPart } from '~/platform/bridge/host-part'
import type { CommandDanger, HostKeyQuestion, SshServer, SshState } from '~/platform/bridge/namespaces/desktop/ssh'
import { quietly } from './quietly'

export interface HostKeyPrompt extends SshServer, HostKeyQuestion {}

interface ShownState {
  state: SshState
  error?: string | null
}

/** What the host tells of one session, and the answers to its questions. The session ends with the window. */
export function useSshSession(sessionId: string) {
  const [shown, setShown] = useState<ShownState | null>(null)
  const [prompt, setPrompt] = useState<HostKeyPrompt | null>(null)
  const [blocked, setBlocked] = useState<{ command: string; flags: CommandDanger[] } | null>(null)

  const isOurs = (event: { sessionId: string }) => event.sessionId === sessionId
  useSubscription(api.ssh?.onState, (event) => isOurs(event) && setShown(event))
  useSubscription(api.ssh?.onCommandBlocked, (event) => isOurs(event) && setBlocked(event))
  useSubscription(api.ssh?.onHostKeyTofu, (event) => isOurs(event) && setPrompt({ ...event, kind: 'tofu' }))
  useSubscription(api.ssh?.onHostKeyChanged, (event) => isOurs(event) && setPrompt({ ...event, kind: 'changed' }))

  // After the subscriptions: what happened before the window was there. Whatever they have told since is newer.
  useEffect(() => {
    quietly(async () => {
      const { exists, state, error, host = '', port = 22, pendingPrompt } = await hostPart('ssh').getStatus(sessionId)
      if (!exists) return
      if (state) setShown((told) => told ?? { state, error })
      if (pendingPrompt) {
        const kind = pendingPrompt.kind === 'tofu' ? 'tofu' : 'changed'
        setPrompt((told) => told ?? { ...pendingPrompt, host, port, kind })
      }
    })
    return endWithWindow(() => quietly(() => hostPart('ssh').close(sessionId)))
  }, [sessionId])

  return {
    shown,
    prompt,
    blocked,
    answerHostKey(isTrusted: boolean): void {
      setPrompt(null)
      quietly(() => (isTrusted ? hostPart('ssh').approveHostKey({ sessionId }) : hostPart('ssh').rejectHostKey({ sessionId })))
    },
    answerDanger(isMeant: boolean): void {
      setBlocked(null)
      quietly(() => hostPart('ssh').confirmDangerous(sessionId, isMeant))
    },
  }
}
