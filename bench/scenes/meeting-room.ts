/*
 * Checks that a meeting-room display does not grow in memory over thousands of messages and
 * repeated screen casts. One window shares its screen while the other hangs on the wall, and
 * messages are posted through the API. The baseline is taken only after the store is full and one
 * cast is over.
 */
import { hangOnWall } from '../../e2e/calls/room-wall'
import { expectScreen, startSharing, stopSharing } from '../../e2e/calls/shared-picture'
import { openChannel } from '../../e2e/support/locators'
import type { Scene } from '../scene'

/** The store keeps so many; the heap can be flat only from there on. */
const keptMessages = 2000
/**
 * 200 rounds of 25.
 */
const postedMessages = 5000
const atOnce = 25
const casts = 20

/** A wall that has hung for long. */
export const scene: Scene = {
  timeoutMs: 15 * 60_000,
  async play({ control, signIn, figure, screenshot }) {
    const [{ page: jiwoo }, { page: room, heapMiB }] = await Promise.all([signIn('한지우', 'desktop'), signIn('권나은', 'desktop')])
    await openChannel(jiwoo, '점심 번개')
    await hangOnWall(room, '한강 회의실')

    const author = await control.actAs('jiwoo.han')
    async function post(count: number): Promise<void> {
      for (let posted = 0; posted < count; posted += atOnce) {
        const messages = Array.from({ length: atOnce }, (_, n) => ({ channel: 'notice', body: `벽에 걸린 글 ${posted + n}` }))
        // A round ends before the next begins, so at most 25 posts are under way.
        await Promise.all(messages.map((message) => author.ask('POST', '/messages', message)))
      }
      // Waits until the wall shows the last number. The second run ends at 4,999, which the first
      // never posted, so an old message cannot end the wait.
      await room.getByText(`벽에 걸린 글 ${count - 1}`, { exact: true }).waitFor()
    }
    async function cast(): Promise<void> {
      const sender = await startSharing(jiwoo, '회의실 화면')
      await expectScreen(room, '전체 화면 1')
      await stopSharing(sender)
      // The next cast begins only when the video element of this one is gone.
      await room.locator('video').waitFor({ state: 'detached' })
    }

    await post(keptMessages)
    await cast()
    const before = await heapMiB()
    await post(postedMessages)
    for (let n = 0; n < casts; n++) await cast()
    figure('growth of the wall’s heap, MiB', (await heapMiB()) - before, { atMost: 2 })
    await screenshot(room, 'wall')
  },
}
