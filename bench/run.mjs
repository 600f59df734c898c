import { mkdirSync, writeFileSync } from 'node:fs'
import { availableParallelism, loadavg, tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'
import { gzipSync } from 'node:zlib'
import { ensureBrowser, findBrowser } from '../scripts/browser.mjs'
import { ensurePackages } from '../scripts/packages.mjs'
import { makeData, mark } from './data.mjs'

const { BENCH_FOLDER = join(tmpdir(), 'parlora-bench'), BENCH_PORT = 4300, BENCH_RUNS = 9, BENCH_SHOTS } = process.env
const rates = [1, 4]
const data = makeData()
const last = data.channels[0].messages.length - 1

// Runs in the page before its own scripts.
function probe({ selector, first }) {
  const find = (marker, from) => [...document.querySelectorAll(selector)].slice(from).find((one) => one.textContent.includes(marker))
  const onScreen = (one) => {
    const { left, width, bottom } = one.getBoundingClientRect()
    return one.contains(document.elementFromPoint(left + width / 2, bottom - 2))
  }
  // When the message with this marker, one of the last in the list, has been painted.
  const painted = (marker) =>
    new Promise((resolve) => {
      const frame = () => {
        const one = find(marker, -3)
        requestAnimationFrame(one && onScreen(one) ? () => resolve(performance.now()) : frame)
      }
      const look = () => {
        if (!find(marker, -3)) return
        observer.disconnect()
        requestAnimationFrame(frame)
      }
      const observer = new MutationObserver(look)
      observer.observe(document, { childList: true, subtree: true, characterData: true })
      look()
    })

  let pressed
  addEventListener('pointerdown', (event) => (pressed = event.timeStamp), true)

  const tasks = []
  const observer = new PerformanceObserver((list) => tasks.push(...list.getEntries()))
  observer.observe({ type: 'longtask' })
  let frames

  window.bench = {
    done: painted(first),
    expect(marker) {
      window.bench.done = painted(marker)
    },
    sinceClick: async () => (await window.bench.done) - pressed,
    reached: (marker) => {
      const one = find(marker)
      return Boolean(one && onScreen(one))
    },
    watch() {
      frames = [performance.now()]
      const frame = (now) => {
        frames?.push(now)
        if (frames) requestAnimationFrame(frame)
      }
      requestAnimationFrame(frame)
      return frames[0]
    },
    async report() {
      const [began] = frames
      const gaps = frames.slice(2).map((now, i) => now - frames[i + 1])
      frames = undefined
      await new Promise((resolve) => setTimeout(resolve, 200))
      return {
        longest: Math.max(...gaps),
        dropped: gaps.reduce((sum, gap) => sum + Math.max(0, Math.round((gap * 60) / 1000) - 1), 0),
        frames: gaps.length,
        blocked: tasks.reduce((sum, { startTime, duration }) => sum + (startTime < began ? 0 : Math.max(0, duration - 50)), 0),
      }
    },
  }
}

const median = (values) => {
  const sorted = values.toSorted((a, b) => a - b)
  return (sorted[(sorted.length - 1) >> 1] + sorted[sorted.length >> 1]) / 2
}

async function measure(browser, rate) {
  const context = await browser.newContext({ viewport: { width: 1440, height: 900 }, locale: 'ko-KR', timezoneId: 'Asia/Seoul' })
  await context.addInitScript(probe, { selector: client.message, first: mark(0, last) })
  const page = await context.newPage()
  page.on('pageerror', (error) => console.error(error))
  const files = []
  page.on('response', (response) => files.push(response))
  const size = async (type) => {
    const bodies = await Promise.all(files.filter((file) => file.request().resourceType() === type).map((file) => file.body()))
    return bodies.reduce((sum, body) => sum + gzipSync(body, { level: 9 }).length, 0) / 1024
  }
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate })
  const shot = (name) => BENCH_SHOTS && page.screenshot({ path: join(BENCH_SHOTS, `${name}-${rate}x.png`) })
  const heap = async () => {
    await devtools.send('HeapProfiler.collectGarbage')
    return (await devtools.send('Runtime.getHeapUsage')).usedSize / 2 ** 20
  }
  const visit = async (channel) => {
    await page.evaluate((marker) => bench.expect(marker), mark(channel, last))
    await client.switchTo(page, channel)
    return page.evaluate(() => bench.sinceClick())
  }
  const result = {}

  await client.open(page)
  result['cold start, ms'] = await page.evaluate(() => bench.done)
  result['JavaScript of the first screen, KiB gzip'] = await size('script')
  result['CSS of the first screen, KiB gzip'] = await size('stylesheet')
  await shot('start')

  const switches = []
  for (let channel = 1; channel < 20; channel++) switches.push(await visit(channel))
  result['switch of channel, ms'] = median(switches)
  result['slowest of 19 switches, ms'] = Math.max(...switches)
  result['heap after 20 channels, MiB'] = await heap()

  await page.evaluate((marker) => bench.expect(marker), mark(19, last + 200))
  const sent = await page.evaluate(() => bench.watch())
  await client.receive(200)
  result['200 messages: last one painted, ms after the first was sent'] = (await page.evaluate(() => bench.done)) - sent
  const flood = await page.evaluate(() => bench.report())
  result['200 messages: blocked, ms'] = flood.blocked
  result['200 messages: longest frame, ms'] = flood.longest
  await shot('received')

  await visit(20)
  await page.evaluate(() => bench.watch())
  const target = mark(20, last - 240)
  while (!(await page.evaluate((marker) => bench.reached(marker), target))) await Promise.all([client.scrollUp(page), wait(30)])
  const scroll = await page.evaluate(() => bench.report())
  result['scroll up 240: dropped frames, %'] = (100 * scroll.dropped) / (scroll.dropped + scroll.frames)
  result['scroll up 240: longest frame, ms'] = scroll.longest
  await shot('scrolled')
  result['JavaScript and CSS by the end, KiB gzip'] = (await size('script')) + (await size('stylesheet'))

  for (let channel = 21; channel < 100; channel++) {
    await visit(channel)
    if (channel === 59 || channel === 99) result[`heap after ${channel + 1} channels, MiB`] = await heap()
  }

  result['fixed calculation (speed of the machine), ms'] = await page.evaluate(() => {
    const start = performance.now()
    let sum = 0
    for (let i = 0; i < 3e7; i++) sum += Math.sqrt(i)
    return sum && performance.now() - start
  })

  await context.close()
  return result
}

ensurePackages()
ensureBrowser()
const { chromium } = await import('@playwright/test')
const { default: client } = await import('./adapter.mjs')
mkdirSync(BENCH_FOLDER, { recursive: true })

// The same Korean font on every machine, also on one that has none.
const fonts = join(BENCH_FOLDER, 'fonts.conf')
writeFileSync(
  fonts,
  `<fontconfig><include ignore_missing="yes">/etc/fonts/fonts.conf</include><dir>${fileURLToPath(new URL('../node_modules/pretendard/dist/public/static', import.meta.url))}</dir></fontconfig>`,
)

const launch = () =>
  chromium.launch({
    executablePath: findBrowser(),
    args: [
      '--disable-gpu',
      '--disable-background-networking',
      '--disable-component-update',
      '--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1, EXCLUDE localhost',
    ],
    env: { ...process.env, FONTCONFIG_FILE: fonts },
  })

await client.start({ data, port: Number(BENCH_PORT), folder: BENCH_FOLDER })
const runs = rates.map((rate) => ({ rate, results: [] }))

// Full speed and the slowed processor take turns, so that noise of the machine meets both. The first round only warms up.
let version
for (let round = 0; round <= BENCH_RUNS; round++) {
  for (const { rate, results } of round % 2 ? runs : runs.toReversed()) {
    const browser = await launch()
    version = browser.version()
    const late = setTimeout(() => {
      throw new Error(`An expected message was not on the screen within three minutes`)
    }, 180_000)
    const result = await measure(browser, rate)
    clearTimeout(late)
    await browser.close()
    if (round) results.push(result)
  }
  console.error(`round ${round} of ${BENCH_RUNS}, load ${loadavg()[0].toFixed(1)}`)
}

const cell = (values) => {
  const digits = Math.max(...values) < 10 ? 1 : 0
  return `${median(values).toFixed(digits)} (${Math.min(...values).toFixed(digits)}–${Math.max(...values).toFixed(digits)})`
}
const line = (cells) => console.log(`| ${cells.join(' | ')} |`)
console.log(
  `${new Date().toISOString().slice(0, 10)}, Chromium ${version}, Node ${process.version}, ${availableParallelism()} cores, ${BENCH_RUNS} runs: median (min–max)\n`,
)
line(['', ...runs.map(({ rate }) => (rate === 1 ? 'full speed' : `CPU ${rate}× slower`))])
line(['---', ...runs.map(() => '---:')])
for (const figure of Object.keys(runs[0].results[0]))
  line([figure, ...runs.map(({ results }) => cell(results.map((result) => result[figure])))])

await client.stop()
