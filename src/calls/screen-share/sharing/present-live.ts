/*
 * Presents a capture through the media server: it creates a broadcast, publishes the picture over
 * one upload, and posts a card when there is a conversation. Once the upload connects, quality
 * hints from the viewers choose a level of the adaptive ladder, while polling supplies their
 * number. Each thing begun is handed to `onEnd` at once. The endings run last first, so the
 * publisher is destroyed before the broadcast is ended, and a failure on the way still leaves the
 * share a full list to undo.
 */
import { exchangeScreenSdp } from '~/calls/engine/media-server/sdp-exchange'
import { WhipPublisher } from '~/calls/engine/media-server/whip-publisher'
import { signalBus } from '~/calls/engine/signal-bus'
import { startPolling } from '~/foundation/async/polling'
import { errorMessage } from '~/platform/bridge/errors'
import type { Unsubscribe } from '~/platform/bridge/events'
import { numberOf } from '~/platform/bridge/json-fields'
import { adaptiveLadder, maxAdaptiveLevel } from '../quality'
import { isWithSomebody, recipientsOf } from './conversation'
import { pictureSize } from './picture-size'
import type { Carrier, ShareTask } from './screen-share'
import { findSharer, postShareCard, type Sharer } from './share-card'

const viewerPollMs = 4000

/** Sends the capture to the media server once, however many watch. */
export async function presentLive(task: ShareTask): Promise<Carrier> {
  const { conversation, choice, capture, report, onEnd } = task
  const sharer = await findSharer()
  const hasConversation = isWithSomebody(conversation)
  // Comes before the broadcast is created, so a refused start has nothing to end on the server.
  if (!hasConversation && choice.broadcastDisplays.length === 0) throw new Error('송출할 회의실을 1개 이상 선택하세요.')
  const { broadcast_id, whip_url, ice_servers } = await createBroadcast(task, sharer)
  // If the share ended during the request, this ends the new broadcast and throws, so no publisher
  // is made.
  onEnd(() => api.screenShare.endBroadcast(broadcast_id))

  const ladder = adaptiveLadder(choice.resolution.width, choice.resolution.height, choice.fps)
  // An index outside the ladder is ignored. The function reads `publisher`, declared further down,
  // so it may run only after that declaration, as it does from `onConnected`.
  const apply = (index: number) => {
    const level = ladder[index]
    if (!level) return
    report({ level: { index, label: level.label } })
    void publisher.applyAdaptiveLevel(level)
  }
  let isOnAir = false
  const publisher = new WhipPublisher({
    stream: capture,
    url: whip_url,
    iceServers: ice_servers,
    contentHint: 'detail',
    exchange: exchangeScreenSdp,
    onConnected: () => {
      // A second connection must not jump back to level 0 or subscribe to the hints twice.
      if (isOnAir) return
      isOnAir = true
      apply(0)
      onEnd(followHints(broadcast_id, (hint) => apply(adaptiveLevelOf(hint, ladder.length))))
    },
    onError: (failure) => report({ publishError: `발표 송출 오류: ${failure.message}` }),
    onStats: ({ w, h }) => report(pictureSize({ width: w, height: h })),
  })
  onEnd(() => publisher.destroy())

  // The card needs the broadcast's id. If posting throws, the start fails and the endings
  // registered so far are run.
  if (hasConversation) await postShareCard(task, sharer, { call_id: broadcast_id, broadcast_id })
  onEnd(pollViewers(broadcast_id, (viewers) => report({ viewers })))
  return {
    setPaused: (paused) => publisher.setPaused(paused),
    replaceCapture: async (next) => {
      const [track] = next.getVideoTracks()
      if (track) await publisher.replaceVideoTrack(track)
    },
  }
}

async function createBroadcast({ conversation, choice }: ShareTask, sharer: Sharer) {
  const { channel, peers } = recipientsOf(conversation)
  // A rejected request takes the shape of a refused one, so a single check below handles both.
  const { ok, data, error } = await api.screenShare
    .createBroadcast({
      channel_slug: channel,
      peer_tags: peers,
      target_display_device_ids: choice.broadcastDisplays.length ? [...choice.broadcastDisplays] : undefined,
      source_label: choice.source.name,
      sharer_name: sharer.display_name,
    })
    .catch((failure) => ({ ok: false, data: undefined, error: errorMessage(failure) }))
  if (!ok || !data) throw new Error(`발표 세션 생성에 실패했습니다: ${error || '서버 응답 없음'}`)
  return data
}

/** Hints say how well the viewers keep up; they come under the presentation's id. */
function followHints(broadcastId: string, onHint: (level: unknown) => void): Unsubscribe {
  return signalBus.subscribe(broadcastId, ({ type, level }) => {
    if (type === 'screen:quality-hint') onHint(level)
  })
}

/** The ladder's nearest level; the full quality for what is no number. */
function adaptiveLevelOf(hint: unknown, levels: number): number {
  // 2.7 becomes 2, -1 becomes 0, and 9 is held to the last level allowed. An empty ladder gives
  // -1, which `apply` ignores.
  return Math.min(Math.max(0, Math.floor(numberOf(hint) ?? 0)), maxAdaptiveLevel, levels - 1)
}

/** Asks now and from time to time. An answer without a number changes nothing. */
function pollViewers(broadcastId: string, onCount: (viewers: number) => void): Unsubscribe {
  let isStopped = false
  const poll = async () => {
    const { ok, data } = await api.screenShare.getBroadcastViewers(broadcastId)
    const viewers = ok ? numberOf(data?.viewers) : undefined
    if (viewers !== undefined && !isStopped) onCount(viewers)
  }
  void poll().catch(() => undefined)
  const stopPolling = startPolling(poll, viewerPollMs)
  return () => {
    // An answer still on its way when polling stops is dropped by this flag.
    isStopped = true
    stopPolling()
  }
}
