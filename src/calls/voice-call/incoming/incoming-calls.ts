import { isInCall, openCallWindow } from '~/foundation/people/start-call'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { textOf } from '~/platform/bridge/json-fields'
import type { ReceivedSignal } from '~/platform/bridge/namespaces/desktop/calls'
import { callSignalBus } from '../../engine/signal-bus'
import { isWithdrawal, roomOf, takeEarlyCalls } from './early-calls'

/** A call that rings. */
export interface IncomingInvite {
  room_id: string
  host_tag: string
  host_name?: string
  channel_slug?: string
  participants_count: number
}

/** So long the call's own window may take until it reports the user as busy. */
const openingMs = 10_000
const lookAgainMs = 500

/** Follows who calls this user. `show` gets the one call that rings, and null when none does. */
export function followIncomingCalls(show: (invite: IncomingInvite | null) => void) {
  let ringing: IncomingInvite | null = null
  /** Runs while the window of the accepted call opens. */
  let opening: ReturnType<typeof setInterval> | undefined
  /** Invitations for which the host is being asked whether the user is in a call. */
  const asking = new Set<string>()

  function ring(invite: IncomingInvite | null): void {
    ringing = invite
    show(invite)
  }

  async function invited(invite: IncomingInvite): Promise<void> {
    if (ringing || opening) return
    asking.add(invite.room_id)
    const isBusy = await isInCall()
    // Whoever hung up meanwhile is not to ring.
    if (asking.delete(invite.room_id) && !isBusy) ring(invite)
  }

  function withdrawn(room: string | undefined): void {
    if (room) asking.delete(room)
    if (ringing && ringing.room_id === room) ring(null)
  }

  function awaitWindow(): void {
    const since = Date.now()
    opening = setInterval(async () => {
      if (Date.now() - since >= openingMs || (await isInCall())) forgetWindow()
    }, lookAgainMs)
  }

  function forgetWindow(): void {
    clearInterval(opening)
    opening = undefined
  }

  function hear(signal: ReceivedSignal): void {
    const room = roomOf(signal)
    if (signal.type === 'call:room-invite' && room) void invited(readInvite(signal, room))
    if (isWithdrawal(signal)) withdrawn(room)
  }
  const unsubscribe = callSignalBus.subscribeAll(hear)
  for (const invitation of takeEarlyCalls()) hear(invitation)

  return {
    async accept(): Promise<void> {
      if (!ringing) return
      const invite = ringing
      ring(null)
      awaitWindow()
      try {
        await openCallWindow({ ...invite, role: 'guest' })
      } catch (failure) {
        toast(`통화 창을 열지 못했습니다: ${errorMessage(failure)}`, 'error')
        forgetWindow()
      }
    },
    reject(): void {
      if (!ringing) return
      const { room_id, host_tag } = ringing
      // A decline that is lost looks like no answer.
      callSignalBus.send({ type: 'call:room-decline', room_id, to_user_tag: host_tag }).catch(() => undefined)
      ring(null)
    },
    close(): void {
      unsubscribe()
      asking.clear()
      forgetWindow()
    },
  }
}

function readInvite(signal: ReceivedSignal, room_id: string): IncomingInvite {
  const { from_user_tag, host_user_tag, from_display_name, channel_slug, participants } = signal
  return {
    room_id,
    host_tag: textOf(from_user_tag) ?? textOf(host_user_tag) ?? '',
    host_name: textOf(from_display_name),
    channel_slug: textOf(channel_slug),
    participants_count: Array.isArray(participants) ? participants.length : 1,
  }
}
