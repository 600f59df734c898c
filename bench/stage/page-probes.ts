/** What is waited for on the screen. */
export interface Target {
  selector: string
  /** A piece of its text. */
  text?: string
  /** Looks at so many of the last matches only, which keeps the probe cheap in a long list. */
  amongLast?: number
}

/** Runs in the page before its own scripts, so it can use nothing from outside itself. Times are those of `performance.now()`. */
function createPageProbes() {
  const nextFrame = requestAnimationFrame.bind(window)

  const find = ({ selector, text = '', amongLast = 0 }: Target) =>
    [...document.querySelectorAll(selector)].slice(-amongLast).find((one) => one.textContent.includes(text))

  function isOnScreen(target: Target): boolean {
    const one = find(target)
    if (!one) return false
    const { left, width, bottom } = one.getBoundingClientRect()
    return one.contains(document.elementFromPoint(left + width / 2, Math.min(bottom, innerHeight) - 2))
  }

  /** On the screen and not covered, and one more frame has begun. */
  const painted = (target: Target) =>
    new Promise<number>((resolve) => {
      const frame = () => nextFrame(isOnScreen(target) ? () => resolve(performance.now()) : frame)
      const look = () => {
        if (!find(target)) return
        observer.disconnect()
        nextFrame(frame)
      }
      const observer = new MutationObserver(look)
      observer.observe(document, { childList: true, subtree: true, characterData: true, attributes: !target.amongLast })
      look()
    })

  /** A message posted from a frame's callback arrives once that frame is painted. */
  const frameDone = () =>
    new Promise<number>((resolve) => {
      const { port1, port2 } = new MessageChannel()
      port1.onmessage = () => resolve(performance.now())
      nextFrame(() => port2.postMessage(null))
    })

  let paint = Promise.resolve(0)
  let inputAt = Number.NaN
  let inputPaint = Promise.resolve(Number.NaN)
  let isMeasuring = false
  for (const type of ['pointerdown', 'keydown', 'beforeinput', 'click']) {
    addEventListener(
      type,
      (event) => {
        if (!isMeasuring) return
        // The press counts; Korean text arrives without one, and a click does its work only at the release.
        if (type === 'pointerdown' || type === 'keydown' || Number.isNaN(inputAt)) inputAt = event.timeStamp
        inputPaint = frameDone()
      },
      true,
    )
  }

  /** The sandbox's desktop host is called over a socket (`sandbox/desktop/wire.ts`), of which the browser keeps no timings. */
  const hostAnswers: { name: string; at: number }[] = []
  const { send } = WebSocket.prototype
  WebSocket.prototype.send = function (call) {
    const idField = isMeasuring && typeof call === 'string' && /^\{"id":\d+(?=,"member")/.exec(call)?.[0]
    if (idField) {
      const hear = ({ data, timeStamp }: MessageEvent<string>) => {
        if (!data.startsWith(`${idField},`) && data !== `${idField}}`) return
        hostAnswers.push({ name: call, at: timeStamp })
        this.removeEventListener('message', hear)
      }
      this.addEventListener('message', hear)
    }
    send.call(this, call)
  }

  let frames: number[] | undefined
  const longTasks: PerformanceEntry[] = []
  const taskObserver = new PerformanceObserver((list) => longTasks.push(...list.getEntries()))

  const timers = new Set<number>()
  const askedFrames = new Set<number>()
  const objectUrls = new Set<string>()

  /** Wraps a way to schedule a callback, and the way to cancel it, so that `pending` holds what is still to run. */
  function track(start: string, cancel: string, pending: Set<number>, repeats = false): void {
    const schedule = Reflect.get(window, start)
    const unschedule = Reflect.get(window, cancel)
    Reflect.set(window, start, (callback: (...values: unknown[]) => void, ...rest: unknown[]) => {
      const run = (...values: unknown[]) => {
        if (!repeats) pending.delete(id)
        callback(...values)
      }
      const id = schedule(run, ...rest)
      pending.add(id)
      return id
    })
    Reflect.set(window, cancel, (id: number) => {
      pending.delete(id)
      unschedule(id)
    })
  }
  track('setTimeout', 'clearTimeout', timers)
  track('setInterval', 'clearInterval', timers, true)
  track('requestAnimationFrame', 'cancelAnimationFrame', askedFrames)

  const { createObjectURL, revokeObjectURL } = URL
  URL.createObjectURL = (source) => {
    const address = createObjectURL(source)
    objectUrls.add(address)
    return address
  }
  URL.revokeObjectURL = (address) => {
    objectUrls.delete(address)
    revokeObjectURL(address)
  }

  return {
    isOnScreen,

    /** Begins a measurement and answers its start. */
    expect(target?: Target): number {
      if (target && isOnScreen(target)) throw new Error(`Already on the screen: ${JSON.stringify(target)}`)
      if (target) paint = painted(target)
      inputAt = Number.NaN
      isMeasuring = true
      performance.clearResourceTimings()
      hostAnswers.length = 0
      return performance.now()
    },

    async paintedAt(hasTarget = true) {
      const at = await (hasTarget ? paint : inputPaint)
      isMeasuring = false
      return { at, inputAt }
    },

    /** When the first answer to such a request had arrived, since `expect`. */
    answeredAt(request: RegExp): number | undefined {
      const fetched = performance.getEntriesByType('resource').map(({ name, startTime, duration }) => ({ name, at: startTime + duration }))
      return [...fetched, ...hostAnswers].find(({ name }) => request.test(name))?.at
    },

    async watchFrames(): Promise<void> {
      const seen: number[] = []
      frames = seen
      const frame = (now: number) => {
        seen.push(now)
        if (frames === seen) nextFrame(frame)
      }
      nextFrame(frame)
      taskObserver.observe({ type: 'longtask' })
      // A gap shows only between two frames.
      await frameDone()
    },

    async endWatch() {
      // A task is known to have been long only when it is over, and the frame that it held up still bears its earlier time.
      await frameDone()
      await frameDone()
      const watched = { frames: frames ?? [], tasks: [...longTasks.splice(0), ...taskObserver.takeRecords()].map((task) => task.duration) }
      frames = undefined
      taskObserver.disconnect()
      return watched
    },

    pending: () => ({ timers: timers.size, animationFrames: askedFrames.size, objectUrls: objectUrls.size }),
  }
}

declare global {
  var pageProbes: ReturnType<typeof createPageProbes>
}

/** `__name` is what the TypeScript loader wraps named functions in. */
export const pageProbesScript = `globalThis.__name = (named) => named; globalThis.pageProbes = (${createPageProbes})();`
