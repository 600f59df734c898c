/*
 * Follows one SSH session for its window. Events of the host fill the state, the host key question
 * and the blocked command; a status request on mount fills in what came before the subscriptions.
 * Each new state is passed on through `sessionChanged`, and when the window ends, the session is
 * closed and reported as closed.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { useSubscription } from '~/foundation/async/use-subscription'
import { endWithWindow } from '~/foundation/window/end-with-window'
import { hostPart } from '~/platform/bridge/host-part'
import type { CommandDanger, HostKeyQuestion, SshServer } from '~/platform/bridge/namespaces/desktop/ssh'
import { isOver, type SessionChange, sessionChanged } from '~/tools/ssh-terminal/connection/when-connected'
import { quietly } from './quietly'

/**
 * The question together with the server it is about, as the dialogs show both.
 */
export interface HostKeyPrompt extends SshServer, HostKeyQuestion {}

interface ShownState extends SessionChange {
  error?: string | null
}

/** What the host tells of one session, and the answers to its questions. The session ends with the window. */
export function useSshSession(sessionId: string) {
  const [shown, setShown] = useState<ShownState | null>(null)
  const [prompt, setPrompt] = useState<HostKeyPrompt | null>(null)
  const [blocked, setBlocked] = useState<{ command: string; flags: CommandDanger[] } | null>(null)

  // The events carry a session id, and those of other sessions must not change this window.
  const isOurs = (event: { sessionId: string }) => event.sessionId === sessionId
  useSubscription(api.ssh?.onState, (event) => isOurs(event) && setShown(event))
  useSubscription(api.ssh?.onCommandBlocked, (event) => isOurs(event) && setBlocked(event))
  useSubscription(api.ssh?.onHostKeyTofu, (event) => isOurs(event) && setPrompt({ ...event, kind: 'tofu' }))
  useSubscription(api.ssh?.onHostKeyChanged, (event) => isOurs(event) && setPrompt({ ...event, kind: 'changed' }))

  // Reports the end itself instead of waiting for the host's event. It reads the latest `shown`,
  // and stays silent if no state is known or the session is already over.
  const tellOfEnd = useEffectEvent(() => {
    if (shown && !isOver(shown.state)) sessionChanged.send({ ...shown, state: 'closed' })
  })

  // After the subscriptions: what happened before the window was there. Whatever they have told since is newer.
  useEffect(() => {
    quietly(async () => {
      const { exists, state, error, host = '', port = 22, user = '', pendingPrompt } = await hostPart('ssh').getStatus(sessionId)
      if (!exists) return
      // `told ??` lets an event that arrived during the request win over the reply.
      if (state) setShown((told) => told ?? { sessionId, host, port, user, state, error })
      if (pendingPrompt) {
        // Anything but 'tofu' is treated as a changed key, which leads to the stronger warning.
        const kind = pendingPrompt.kind === 'tofu' ? 'tofu' : 'changed'
        setPrompt((told) => told ?? { ...pendingPrompt, host, port, kind })
      }
    })
    // The cleanup of this effect, tied to the window's end as well.
    return endWithWindow(() => {
      quietly(() => hostPart('ssh').close(sessionId))
      tellOfEnd()
    })
  }, [sessionId])

  useEffect(() => {
    if (shown) sessionChanged.send(shown)
  }, [shown])

  return {
    shown,
    prompt,
    blocked,
    answerHostKey(isTrusted: boolean): void {
      // Cleared before the call, so the dialog goes at once and doesn't wait for the host. A
      // failing call is swallowed by `quietly`.
      setPrompt(null)
      quietly(() => (isTrusted ? hostPart('ssh').approveHostKey({ sessionId }) : hostPart('ssh').rejectHostKey({ sessionId })))
    },
    answerDanger(isMeant: boolean): void {
      setBlocked(null)
      // A refusal is sent too, as false, so the host hears either answer.
      quietly(() => hostPart('ssh').confirmDangerous(sessionId, isMeant))
    },
  }
}
