import { mkdtempSync, rmSync } from 'node:fs'
import { availableParallelism, loadavg, tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import { type Column, type Figure, report } from './figures'
import { loadScene, type Scene, sceneNames } from './scene'
import { launchBrowser } from './stage/browser'
import { buildPage, forkSandbox, type RunningSandbox } from './stage/sandbox'
import { createStage } from './stage/stage'

const runs = Number(process.env.BENCH_RUNS ?? 9)
const known = sceneNames()
const chosen = process.argv.length > 2 ? process.argv.slice(2) : known
if (!chosen.every((name) => known.includes(name))) {
  console.error(`The scenes are: ${known.join(', ')}`)
  process.exit(1)
}

const folder = mkdtempSync(join(tmpdir(), 'parlora-bench-'))
process.once('exit', () => rmSync(folder, { recursive: true, force: true }))
const page = await buildPage(join(folder, 'page'))
let browserVersion = ''

async function playOnce({ play, timeoutMs = 300_000 }: Scene, sandbox: RunningSandbox, slowdown: number): Promise<Figure[]> {
  await sandbox.control.reset()
  const browser = await launchBrowser(folder)
  browserVersion = browser.version()
  const figures: Figure[] = []
  const errors: Error[] = []
  const tooLate = async () => {
    await wait(timeoutMs * slowdown, undefined, { ref: false })
    throw new Error(`Not over after ${(timeoutMs * slowdown) / 1000} s; the last figure was "${figures.at(-1)?.name ?? 'none'}".`)
  }
  try {
    await Promise.race([play(createStage({ browser, sandbox, slowdown, figures, errors })), tooLate()])
  } finally {
    await browser.close()
  }
  if (errors.length) throw new AggregateError(errors, 'The page threw errors, so its figures are not to be trusted.')
  return figures
}

/** Whether the scene met its aims. */
async function measure(name: string): Promise<boolean> {
  const scene = await loadScene(name)
  const columns: [Column, ...Column[]] = [{ slowdown: 1, figures: [] }]
  if (scene.slowdown) columns.push({ slowdown: scene.slowdown, figures: [] })
  const sandbox = await forkSandbox(name, page)
  try {
    // The speeds take turns, so that noise of the machine meets both. Round 0 only warms up; a single run goes without.
    for (let round = runs > 1 ? 0 : 1; round <= runs; round++) {
      for (const { slowdown, figures } of round % 2 ? columns : columns.toReversed()) {
        const measured = await playOnce(scene, sandbox, slowdown)
        if (round) figures.push(...measured)
      }
      console.error(`${name}: round ${round} of ${runs}, load ${loadavg()[0]?.toFixed(1)}`)
    }
  } finally {
    sandbox.stop()
  }
  const { table, missed } = report(name, columns)
  console.log(`\n${table}\n`)
  return missed.length === 0
}

const failed: string[] = []
for (const name of chosen) {
  const isMet = await measure(name).catch((failure) => console.error(`${name}:`, failure))
  if (!isMet) failed.push(name)
}
const day = new Date().toISOString().slice(0, 10)
console.log(`${day}, Chromium ${browserVersion}, Node ${process.version}, ${availableParallelism()} cores, ${runs} runs: median (min–max)`)
if (failed.length) {
  console.error(`Missed an aim or did not finish: ${failed.join(', ')}`)
  process.exitCode = 1
}
