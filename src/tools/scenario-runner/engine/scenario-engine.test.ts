/*
 * Drives whole runs through the engine's public methods on a fake clock and compares the resulting
 * snapshots. `start` builds an engine and a scenario around the given steps and hands back the
 * pending result along with the means to go on. An interactive test typically lets the run settle
 * at a question, answers it through the engine, and then awaits the end.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { ScenarioDefinition, ScenarioRunMode, ScenarioStep } from '../scenario'
import type { ScenarioRunSnapshot } from '../snapshot'
import { ScenarioEngine } from './scenario-engine'
import type { ScenarioEngineDeps } from './scenario-run'

/**
 * The steps in these tests use neither ssh nor app nor toasts, so an empty object will do.
 */
const deps = {} as ScenarioEngineDeps

// The fake clock also drives `Date.now()`, on which deadlines and durations rest.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const step = (id: string, given: Partial<ScenarioStep> = {}): ScenarioStep => ({
  id,
  kind: 'when',
  mode: 'auto',
  title: id,
  instruction: '',
  ...given,
})

/**
 * It needs both the mode and the slide: in an interactive run, the engine presents slides for
 * `confirm` steps.
 */
const slide = (id: string) => step(id, { mode: 'confirm', slide: { id, title: id } })

function start(steps: ScenarioStep[], runMode: ScenarioRunMode = 'interactive', given: Partial<ScenarioDefinition> = {}) {
  const engine = new ScenarioEngine(deps)
  // Not awaited here, since an interactive run can stand still until the test answers it.
  const ended = engine.start({ id: 'pack' }, { id: 'scenario', title: '', summary: '', tags: [], steps, ...given }, runMode)
  // Lets pending promises and due timers run without moving the clock.
  const settle = () => vi.advanceTimersByTimeAsync(0)
  // `getSnapshot` is an arrow function on the engine, so it can be called detached.
  return { engine, ended, settle, now: engine.getSnapshot }
}

const statuses = ({ steps }: ScenarioRunSnapshot) => steps.map(({ status }) => status)
const details = ({ steps }: ScenarioRunSnapshot) => steps.map(({ detail }) => detail)

// One mock stands for setup, teardown and the step's action, so a single assertion covers them.
test('a preflight that refuses keeps everything from running', async () => {
  const touched = vi.fn()
  const { ended } = start([step('one', { run: touched })], 'interactive', {
    preflight: async () => ({ ok: false, reasons: ['서버 없음', '권한 없음'] }),
    setup: touched,
    teardown: touched,
  })
  expect(await ended).toMatchObject({
    phase: 'blocked',
    verdict: 'blocked',
    reasons: ['서버 없음', '권한 없음'],
    finishedAt: expect.any(Number),
  })
  expect(touched).not.toHaveBeenCalled()
})

// Teardown rejects with a bare string, which takes the branch of `scenarioErrorText` for values
// that are not errors.
test('failures of setup and teardown are reasons, and the steps run', async () => {
  const { ended } = start([step('one')], 'auto', {
    setup: () => Promise.reject(new Error('가득 참')),
    teardown: () => Promise.reject('이미 없음'),
  })
  expect(await ended).toMatchObject({ verdict: 'pass', reasons: ['setup 오류: 가득 참', 'teardown 오류(무시): 이미 없음'] })
})

test('without a person, only what can be checked is waited for, and not for long', async () => {
  const check = () => ({ pass: false, detail: '아직' })
  const { ended } = start(
    [
      step('asked', { mode: 'confirm' }),
      step('watched', { interactiveOnly: true, check }),
      step('manual', { mode: 'manual', timeoutMs: 120_000, check }),
    ],
    'auto',
  )
  // The first two steps are skipped at once. The manual one asks for 120,000 ms but is capped at
  // 4000, so 5000 is enough to see the run end.
  await vi.advanceTimersByTimeAsync(5000)
  const end = await ended
  expect(end).toMatchObject({ verdict: 'pass' })
  expect(statuses(end)).toEqual(['skipped', 'skipped', 'skipped'])
  expect(details(end)).toEqual(['자동 검증 불가(사람 필요)', '사람 필요(interactiveOnly)', '아직'])
  expect(end.steps[2]?.durationMs).toBeLessThan(5000)
})

// The first attempt throws and the second passes, so `tries` ends at 2.
test('a failed step waits for a decision; a retry repeats its action too', async () => {
  let tries = 0
  const flaky = step('flaky', {
    run: async () => {
      tries++
      if (tries === 1) throw new Error('끊김')
    },
  })
  const { engine, ended, settle, now } = start([flaky, step('next')])
  await settle()
  expect(now()).toMatchObject({ awaiting: 'decision', steps: [{ status: 'fail', detail: 'step 예외: 끊김' }, {}] })
  engine.retry()
  expect(await ended).toMatchObject({ verdict: 'pass', awaiting: null })
  expect(tries).toBe(2)
})

// After a skip the next step runs. After an abort the broken step keeps `fail`, and the one that
// had not begun is marked as skipped.
test.each([
  ['skip', { verdict: 'pass' }, ['skipped', 'pass']],
  ['abort', { verdict: 'aborted' }, ['fail', 'skipped']],
] as const)('the decision "%s" holds for what follows', async (decision, outcome, expected) => {
  const { engine, ended, settle } = start([step('broken', { run: () => Promise.reject(new Error('x')) }), step('next')])
  await settle()
  engine[decision]()
  const end = await ended
  expect(end).toMatchObject(outcome)
  expect(statuses(end)).toEqual(expected)
})

// With a timeout of 0 the check is asked once and the step times out at once. Skipping changes its
// status but not its detail, and the run ends all the same.
test('a safety step that did not pass ends the run, whatever is decided', async () => {
  const guard = step('차단', { destructiveGuard: true, timeoutMs: 0, check: () => ({ pass: false }) })
  const { engine, ended, settle } = start([guard, step('next')])
  await settle()
  engine.skip()
  const end = await ended
  expect(end).toMatchObject({ verdict: 'aborted', reasons: ['안전 단계 "차단" 미통과 — 즉시 중단'] })
  expect(details(end)).toEqual(['시간 초과', '중단됨'])
})

// The pause is noticed at 800 ms, when the sleep in progress ends, and left at 10,100. That moves
// the deadline from 30,000 to 39,300: at 38,000 the step still waits, at 42,000 it has timed out.
test('the time on pause does not count against a check', async () => {
  const { engine, settle, now } = start([step('slow', { timeoutMs: 30_000, check: () => ({ pass: false }) })])
  await settle()
  engine.pause()
  await vi.advanceTimersByTimeAsync(10_000)
  engine.resume()
  await vi.advanceTimersByTimeAsync(28_000)
  expect(statuses(now())).toEqual(['awaiting'])
  await vi.advanceTimersByTimeAsync(4000)
  expect(statuses(now())).toEqual(['timeout'])
})

// Going back from `b` resets both slides but leaves `between` passed until the walk forward runs
// it again.
test('slides are walked both ways', async () => {
  const { engine, ended, settle, now } = start([slide('a'), step('between'), slide('b')])
  await settle()
  expect(now()).toMatchObject({ awaiting: 'slide', slideProgress: { index: 1, total: 2 } })
  engine.next()
  await settle()
  expect(now().activeSlide?.id).toBe('b')
  engine.back()
  await settle()
  expect(now()).toMatchObject({ activeSlide: { id: 'a' }, steps: [{ status: 'awaiting' }, { status: 'pass' }, { status: 'idle' }] })
  engine.next()
  await settle()
  engine.next()
  expect(await ended).toMatchObject({ verdict: 'pass', activeSlide: null })
})

// The dismissed run still unwinds while the second one is under way. Its own promise yields the
// idle snapshot, and the engine shows the second run's.
test('a dismissed run cleans up, and the next one never sees it', async () => {
  const teardown = vi.fn()
  const { engine, ended, settle, now } = start([step('one', { mode: 'confirm' })], 'interactive', { teardown })
  await settle()
  engine.reset()
  expect(now().phase).toBe('idle')
  const second = engine.start({ id: 'pack' }, { id: 'second', title: '', summary: '', tags: [], steps: [slide('s')] }, 'interactive')
  expect(await ended).toMatchObject({ phase: 'idle' })
  expect(teardown).toHaveBeenCalledOnce()
  expect(now()).toMatchObject({ scenarioId: 'second', awaiting: 'slide' })
  engine.next()
  expect(await second).toMatchObject({ verdict: 'pass' })
})
