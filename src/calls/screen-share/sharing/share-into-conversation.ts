import { ScreenViewers } from '../session/screen-viewers'
import { createShareId } from './cast-to-display'
import { pictureSize } from './picture-size'
import type { Carrier, ShareTask } from './screen-share'
import { findSharer, postShareCard } from './share-card'

/** Posts a card, and links up with every device on which somebody opens it. */
export async function shareIntoConversation(task: ShareTask): Promise<Carrier> {
  const { quality, capture, report, onEnd } = task
  const sharer = await findSharer()
  const call_id = createShareId()
  // Before the card, which somebody may press at once.
  const viewers = new ScreenViewers({
    call_id,
    capture,
    videoMaxBitrateKbps: quality.maxBitrateKbps,
    onRepeatedJoin: 'reannounce',
    onCount: (count) => report({ viewers: count }),
    onStats: (stats) => report(pictureSize(stats)),
  })
  onEnd(() => viewers.stop())
  await postShareCard(task, sharer, { call_id })
  return viewers
}
