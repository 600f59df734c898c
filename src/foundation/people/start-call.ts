import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { createWindowSignal } from '~/foundation/window/window-signal'
import { hostPart } from '~/platform/bridge/host-part'
import type { CallWindowRequest } from '~/platform/bridge/namespaces/desktop/calls'

interface Invitee {
  user_tag: string
  display_name?: string | null
}

interface GroupCall {
  invitees: readonly Invitee[]
  /** The channel that the call belongs to, if any. */
  channel_slug?: string | null
}

/** A person is in one call at a time: another one ends those that were asked for before it. */
export const callBegun = createWindowSignal<{ room_id: string; askedAt: number }>('call-begun')

/** Whether this device takes part in a call now; not as far as a host can't say. */
export async function isInCall(): Promise<boolean> {
  try {
    return (await hostPart('voiceCall').isBusy()).busy
  } catch {
    return false
  }
}

export async function openCallWindow(request: CallWindowRequest): Promise<void> {
  const askedAt = Date.now()
  await hostPart('voiceCall').openWindow(request)
  callBegun.send({ room_id: request.room_id, askedAt })
}

/**
 * Opens a call window that invites these people. False when the user would rather stay in the call that they are in. Fails
 * where the host has no voice calls.
 */
export async function startGroupCall({ invitees, channel_slug }: GroupCall): Promise<boolean> {
  if (invitees.length === 0) return false
  if ((await isInCall()) && !(await askToHangUp())) return false
  await openCallWindow({
    room_id: crypto.randomUUID(),
    role: 'host',
    channel_slug,
    invitees: invitees.map(({ user_tag }) => user_tag),
    invitee_names: invitees.map(({ display_name }) => display_name ?? ''),
  })
  return true
}

const askToHangUp = () =>
  askConfirmation({
    title: '지금 통화를 끝내고 새로 걸까요?',
    description: '이미 통화 중입니다. 새 통화를 시작하면 지금 통화는 끝납니다.',
    confirmLabel: '끝내고 걸기',
  })

interface DirectCall extends Pick<GroupCall, 'channel_slug'> {
  peer_user_tag: string
  peer_display_name?: string | null
}

export const startDirectCall = ({ peer_user_tag, peer_display_name, channel_slug }: DirectCall): Promise<boolean> =>
  startGroupCall({ invitees: [{ user_tag: peer_user_tag, display_name: peer_display_name }], channel_slug })
