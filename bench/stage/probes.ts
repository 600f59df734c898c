import { gzipSync } from 'node:zlib'
import type { Page, Response } from '@playwright/test'
import { smoothnessOf } from '../figures'
import type { Target } from './page-probes'

type Step = () => Promise<unknown>

export type Probes = Awaited<ReturnType<typeof attachProbes>>

/** The measuring instruments on one window. Times are in milliseconds. */
export async function attachProbes(page: Page, slowdown: number) {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
  let files: Response[] = []
  page.on('response', (response) => {
    // The files of a page that was left, as in signing in, can no longer be read.
    if (response.request().isNavigationRequest() && response.frame() === page.mainFrame()) files = []
    files.push(response)
  })

  async function time(step: Step, target?: Target) {
    const startedAt = await page.evaluate((target) => pageProbes.expect(target), target)
    await step()
    return { startedAt, ...(await page.evaluate((hasTarget) => pageProbes.paintedAt(hasTarget), Boolean(target))) }
  }

  async function listenersOn(expression: string): Promise<number> {
    const { result } = await devtools.send('Runtime.evaluate', { expression, objectGroup: 'bench' })
    const { listeners } = await devtools.send('DOMDebugger.getEventListeners', { objectId: result.objectId ?? '' })
    await devtools.send('Runtime.releaseObjectGroup', { objectGroup: 'bench' })
    return listeners.length
  }

  async function openSockets(): Promise<number> {
    const { result } = await devtools.send('Runtime.evaluate', { expression: 'WebSocket.prototype', objectGroup: 'bench' })
    const { objects } = await devtools.send('Runtime.queryObjects', { prototypeObjectId: result.objectId ?? '', objectGroup: 'bench' })
    const count = 'function () { return this.filter(({ readyState }) => readyState < WebSocket.CLOSING).length }'
    const counted = await devtools.send('Runtime.callFunctionOn', {
      objectId: objects.objectId,
      functionDeclaration: count,
      returnByValue: true,
    })
    await devtools.send('Runtime.releaseObjectGroup', { objectGroup: 'bench' })
    return Number(counted.result.value)
  }

  async function running() {
    const listeners = (await listenersOn('window')) + (await listenersOn('document'))
    const sockets = await openSockets()
    return { ...(await page.evaluate(() => pageProbes.pending())), listeners, sockets, frames: page.frames().length }
  }

  return {
    page,
    isOnScreen: (target: Target) => page.evaluate((target) => pageProbes.isOnScreen(target), target),

    /** From the navigation that the step makes until the target is painted. */
    async paintAfterNavigation(step: Step, target: Target): Promise<number> {
      await page.addInitScript(
        `addEventListener('readystatechange', () => pageProbes.expect(${JSON.stringify(target)}), { once: true, capture: true })`,
      )
      await step()
      return (await page.evaluate(() => pageProbes.paintedAt())).at
    },

    /** From the start of the step until the target is painted. */
    async paintAfterStart(step: Step, target: Target): Promise<number> {
      const { at, startedAt } = await time(step, target)
      return at - startedAt
    },

    /** From the step's last key or click until the target is painted; without one, until the next frame is. */
    async paintAfterInput(step: Step, target?: Target): Promise<number> {
      const { at, inputAt } = await time(step, target)
      if (Number.isNaN(inputAt)) throw new Error('The step pressed nothing in this window.')
      return at - inputAt
    },

    /**
     * From the first answer to such a request until the target is painted. The pattern is tried on addresses, and on
     * calls to the desktop host with their arguments: /sqlQuery.*FROM bookmarks/.
     */
    async paintAfterAnswer(request: RegExp, step: Step, target: Target): Promise<number> {
      const { at } = await time(step, target)
      const answeredAt = await page.evaluate((request) => pageProbes.answeredAt(request), request)
      if (answeredAt === undefined || answeredAt > at) throw new Error(`No answer to ${request} came before the paint.`)
      return at - answeredAt
    },

    /** Dropped frames and long tasks while the step runs. */
    async smoothness(step: Step) {
      await page.evaluate(() => pageProbes.watchFrames())
      await step()
      return smoothnessOf(await page.evaluate(() => pageProbes.endWatch()))
    },

    /** After a garbage collection. */
    async heapMiB(): Promise<number> {
      await devtools.send('HeapProfiler.collectGarbage')
      return (await devtools.send('Runtime.getHeapUsage')).usedSize / 2 ** 20
    },

    /** What the window has loaded of one kind since its last navigation, compressed with gzip. */
    async loadedKiB(kind: 'script' | 'stylesheet'): Promise<number> {
      const bodies = await Promise.all(files.filter((file) => file.request().resourceType() === kind).map((file) => file.body()))
      return bodies.reduce((sum, body) => sum + gzipSync(body, { level: 9 }).length, 0) / 1024
    },

    /** What the window asks of such addresses from the step on until it falls silent. The size is that of the answers, uncompressed. */
    async traffic(step: Step, addresses: RegExp, silenceMs = 2500) {
      const start = files.length
      await step()
      for (let known = -1; known < files.length; ) {
        known = files.length
        await page.waitForTimeout(silenceMs)
      }
      const answers = files.slice(start).filter((file) => addresses.test(file.url()))
      const bodies = await Promise.all(answers.map((answer) => answer.body()))
      return { requests: answers.length, kib: bodies.reduce((sum, body) => sum + body.length, 0) / 1024 }
    },

    /**
     * How many more timers, animation frames, sockets, object URLs, iframes and listeners on window and document there
     * are after the step than before it. The step opens something and closes it again; do that once beforehand, since a module's
     * own listeners come with its first use.
     */
    async leftRunning(step: Step, settleMs = 3000) {
      await page.waitForTimeout(settleMs)
      const before = await running()
      await step()
      await page.waitForTimeout(settleMs)
      const after = await running()
      const more = (kind: keyof typeof before) => Math.max(0, after[kind] - before[kind])
      return {
        timers: more('timers') + more('animationFrames'),
        listeners: more('listeners'),
        sockets: more('sockets'),
        objectUrls: more('objectUrls'),
        frames: more('frames'),
      }
    },
  }
}
