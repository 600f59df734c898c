import { deliverMessage } from '~/foundation/conversations/deliver-message'
import { errorMessage } from '~/platform/bridge/errors'
import { recipientsOf } from './conversation'
import { endShareCard, shareOf } from './left-cards'
import type { ShareTask } from './screen-share'

export interface Sharer {
  user_tag: string
  device_id: string
  display_name: string | undefined
}

export async function findSharer(): Promise<Sharer> {
  const [self, settings] = await Promise.all([api.screenShare.selfInfo().catch(() => undefined), api.getSettings().catch(() => undefined)])
  if (!self?.device_id || !self.user_tag) throw new Error('기기 정보를 확인할 수 없습니다.')
  return { ...self, display_name: settings?.display_name || undefined }
}

interface Watching {
  call_id: string
  /** For a card that leads to the media server. */
  broadcast_id?: string
}

/** Posts the card that others press to watch, and ends it with the share. */
export async function postShareCard({ conversation, choice, onEnd }: ShareTask, sharer: Sharer, watching: Watching): Promise<void> {
  const { channel, peers } = recipientsOf(conversation)
  const card = {
    call_id: watching.call_id,
    sharer_tag: sharer.user_tag,
    sharer_device_id: sharer.device_id,
    sharer_name: sharer.display_name,
    started_at: new Date().toISOString(),
    status: 'live',
    source_label: choice.source.name,
    ...(watching.broadcast_id && { mode: 'broadcast', broadcast_id: watching.broadcast_id }),
  }
  const request = { channel, to: peers, body: '', msg_type: 'screen_share', screen_share: card }
  // The answer may be lost, and a host without a connection posts it later.
  let messageId: string | undefined
  onEnd(() => endShareCard(card.call_id, messageId))
  onEnd(
    api.onMessage((message) => {
      if (shareOf(message) === card.call_id) messageId = message.id
    }),
  )
  const outcome = await deliverMessage(request).catch((failure) => {
    throw new Error(`카드 게시에 실패했습니다: ${errorMessage(failure)}`)
  })
  if (outcome.kind === 'sent') messageId = outcome.id
}
