/*
 * Carries a scenario through preflight, setup, steps and teardown, and publishes a new snapshot at
 * each change. A step passes from `runUntilDecided` to `runStep` to `outcomeOf`, which presents a
 * slide, asks a person or polls a check. Input from outside arrives as answers to the three
 * questions, as the pause flag, or through `abort` and `skip`, which fire the signal of the
 * current step. `runSteps` reads `isAborted` and `wentBack` between steps to choose where to go
 * next. An instance holds the state of a single run, so `carryOut` is meant to be called once.
 */
import type {
  ScenarioApp,
  ScenarioCheckResult,
  ScenarioDefinition,
  ScenarioRunMode,
  ScenarioStep,
  ScenarioStepContext,
  ScenarioToasts,
} from '../scenario'
import {
  initialStepStates,
  type ScenarioRunSnapshot,
  type ScenarioStepState,
  type ScenarioStepStatus,
  scenarioVerdictOf,
} from '../snapshot'
import { ScenarioAbortError, scenarioErrorText } from './errors'
import { abortableSleep, defaultPollMs, defaultTimeoutMs, pollUntil } from './polling'
import { Question } from './question'

export interface ScenarioEngineDeps {
  ssh: ScenarioStepContext['ssh']
  app: ScenarioApp
  toast: ScenarioToasts
}

type Decision = 'retry' | 'skip' | 'abort'

/** Where nobody watches, a step that wants a person gets this long to pass by itself. */
const autoStepCapMs = 4000
/**
 * How long a paused check sleeps before it looks at the flag again.
 */
const pausePollMs = 150

/**
 * Given to preflight, setup and teardown. An abort therefore does not cut their sleeps and polls
 * short, and cleaning up can finish after one.
 */
const neverFires = new AbortController().signal

/**
 * One attempt at a step. A retry gets a fresh controller, because a signal that has fired stays
 * fired.
 */
interface CurrentStep {
  controller: AbortController
  /** Why it was stopped. */
  stopped?: 'skip' | 'abort'
}

/** One run of a scenario from preflight to verdict. It never rejects: a failure becomes a reason or a step's status. */
export class ScenarioRun {
  readonly confirmation = new Question<boolean>()
  readonly navigation = new Question<'next' | 'back'>()
  readonly decision = new Question<Decision>()
  /**
   * Takes effect in `pollCheck`. An action, a slide or a question that is under way goes on.
   */
  isPaused = false

  /**
   * Shared by the contexts of this run, so what setup stores can be read by steps and teardown.
   */
  private readonly scratch = new Map<string, unknown>()
  /**
   * The indexes of steps that have a slide, ascending: slide, plain, slide gives [0, 2]. The step
   * at index 2 is then shown as slide 2 of 2.
   */
  private readonly slides: number[]
  private isAborted = false
  /**
   * Set when a slide is left backwards, and cleared by `goBack` once `runSteps` has acted on it.
   */
  private wentBack = false
  /**
   * Undefined outside an attempt, which includes the wait for a decision.
   */
  private current: CurrentStep | undefined
  private snapshot: ScenarioRunSnapshot

  private readonly deps: ScenarioEngineDeps
  private readonly scenario: ScenarioDefinition
  private readonly publish: (snapshot: ScenarioRunSnapshot) => void

  constructor(
    deps: ScenarioEngineDeps,
    packId: string,
    scenario: ScenarioDefinition,
    runMode: ScenarioRunMode,
    publish: (snapshot: ScenarioRunSnapshot) => void,
  ) {
    this.deps = deps
    this.scenario = scenario
    this.publish = publish
    this.slides = scenario.steps.flatMap(({ slide }, index) => (slide ? [index] : []))
    this.snapshot = {
      scenarioId: scenario.id,
      packId,
      runMode,
      phase: 'preflight',
      verdict: 'running',
      reasons: [],
      currentStepIndex: -1,
      steps: initialStepStates(scenario),
      startedAt: Date.now(),
      finishedAt: null,
    }
  }

  async carryOut(): Promise<void> {
    // The engine's callback refers to the finished run, so the first publish has to wait until the
    // constructor has returned.
    this.publish(this.snapshot)
    const context = this.contextOf(neverFires)
    // A refused run ends here as `blocked`, without setup or teardown.
    if (!(await this.mayStart(context))) return
    this.change({ phase: 'setup' })
    await this.attempt(() => this.scenario.setup?.(context), 'setup 오류: ')
    this.change({ phase: 'running' })
    await this.runSteps()
    this.change({ phase: 'teardown' })
    await this.attempt(() => this.scenario.teardown?.(context), 'teardown 오류(무시): ')
    this.change({
      phase: 'done',
      verdict: this.isAborted ? 'aborted' : scenarioVerdictOf(this.snapshot.steps),
      currentStepIndex: -1,
      activeTarget: undefined,
      activeInstruction: undefined,
      activeSlide: null,
      slideProgress: null,
      finishedAt: Date.now(),
    })
  }

  /**
   * The flag keeps further steps from starting, also when the abort comes during setup and there
   * is no step to stop.
   */
  abort(): void {
    this.isAborted = true
    this.stopStep('abort')
  }

  skip(): void {
    this.stopStep('skip')
  }

  private stopStep(why: 'skip' | 'abort'): void {
    if (this.current) {
      this.current.stopped = why
      this.current.controller.abort()
    }
    // While a decision is awaited there is no current step, so this answer is what releases it. If
    // nobody waits, it is lost.
    this.decision.answer(why)
    this.confirmation.answer(false)
  }

  /**
   * A scenario without a preflight may start. A preflight that throws counts as a refusal.
   */
  private async mayStart(context: ScenarioStepContext): Promise<boolean> {
    const refuse = (reasons: string[]) => {
      this.change({ phase: 'blocked', verdict: 'blocked', reasons, finishedAt: Date.now() })
      return false
    }
    try {
      const result = await this.scenario.preflight?.(context)
      if (result && !result.ok) return refuse(result.reasons)
      // Reasons that come with a permission are kept as remarks, and later ones are added behind
      // them.
      if (result?.reasons.length) this.change({ reasons: result.reasons })
      return true
    } catch (failure) {
      return refuse([`preflight 오류: ${scenarioErrorText(failure)}`])
    }
  }

  /**
   * The call sits inside the `try`, so a synchronous throw becomes a reason just like a rejection.
   */
  private async attempt(work: () => unknown, failedText: string): Promise<void> {
    try {
      await work()
    } catch (failure) {
      this.addReason(failedText + scenarioErrorText(failure))
    }
  }

  private async runSteps(): Promise<void> {
    const { steps } = this.scenario
    let index = 0
    for (let step = steps[index]; step && !this.isAborted; step = steps[index]) {
      this.showStep(step, index)
      const ended = await this.runUntilDecided(step, index)
      // Has to come before the status is looked at, because a slide left backwards also ends with
      // `pass`.
      if (this.wentBack) {
        index = this.goBack(index)
        continue
      }
      // A step can end like this although nobody stopped the run, for example when it polls with a
      // signal of its own and that one fires.
      if (ended.status === 'aborted') this.isAborted = true
      // A skip by the user does not count as passed either.
      if (step.destructiveGuard && ended.status !== 'pass') {
        this.isAborted = true
        this.addReason(`안전 단계 "${step.title}" 미통과 — 즉시 중단`)
      }
      index++
    }
    // Steps that had begun keep their status. Those still idle are marked, so none is left looking
    // as if it were yet to come.
    if (!this.isAborted) return
    this.change({
      steps: this.snapshot.steps.map((step) => (step.status === 'idle' ? { ...step, status: 'skipped', detail: '중단됨' } : step)),
    })
  }

  private showStep({ target, instruction, slide }: ScenarioStep, index: number): void {
    this.change({
      currentStepIndex: index,
      activeTarget: this.snapshot.runMode === 'interactive' ? target : undefined,
      activeInstruction: instruction,
      activeSlide: slide ?? null,
      slideProgress: slide ? { index: this.slides.indexOf(index) + 1, total: this.slides.length } : null,
    })
  }

  /** The index to go on at: the last slide before this one, or this one again. */
  private goBack(index: number): number {
    this.wentBack = false
    // With slides at [0, 2], going back from 2 leads to 0. From 0 there is no earlier slide, so
    // the same one is shown again.
    const previous = this.slides.findLast((slide) => slide < index) ?? index
    for (const place of [index, previous]) this.setStep(place, { status: 'idle', detail: undefined })
    return previous
  }

  /**
   * Repeats a failed or timed out step for as long as the answer is `retry`. Optional steps and
   * automatic runs take the first outcome as it is.
   */
  private async runUntilDecided(step: ScenarioStep, index: number): Promise<ScenarioStepState> {
    let ended = await this.runStep(step, index)
    while (this.snapshot.runMode === 'interactive' && !step.optional && !this.isAborted && ['fail', 'timeout'].includes(ended.status)) {
      this.change({ awaiting: 'decision' })
      const decision = await this.decision.ask()
      this.change({ awaiting: null })
      if (decision === 'retry') {
        ended = await this.runStep(step, index)
        continue
      }
      // Replaces the status alone, so the detail still tells why the step had failed.
      if (decision === 'skip') return this.setStep(index, { status: 'skipped' })
      this.isAborted = true
    }
    return ended
  }

  private async runStep(step: ScenarioStep, index: number): Promise<ScenarioStepState> {
    const startedAt = Date.now()
    const current: CurrentStep = { controller: new AbortController() }
    this.current = current
    const outcome = await this.outcomeOf(step, index, current)
    this.current = undefined
    // Read after the attempt, to pick up what the step logged meanwhile. A stopped outcome has no
    // detail of its own, so the last logged one stays.
    const { detail, evidence } = this.stepAt(index)
    return this.setStep(index, {
      status: outcome.status,
      durationMs: Date.now() - startedAt,
      detail: outcome.detail ?? detail,
      evidence: { ...evidence, ...outcome.evidence },
    })
  }

  /**
   * Picks the way a step is settled. In an automatic run a `confirm` step with a check is polled
   * like others, while in an interactive run the person's answer settles it.
   */
  private async outcomeOf(step: ScenarioStep, index: number, current: CurrentStep): Promise<StepOutcome> {
    if (this.snapshot.runMode === 'auto') {
      // Decided before `run` is called, so the action of such a step is left out too.
      if (step.interactiveOnly) return { status: 'skipped', detail: '사람 필요(interactiveOnly)' }
      if (!step.check && step.mode !== 'auto') return { status: 'skipped', detail: '자동 검증 불가(사람 필요)' }
    }
    const context = this.contextOf(current.controller.signal, index)
    try {
      this.setStep(index, { status: 'running', detail: undefined })
      await step.run?.(context)
      if (step.mode === 'confirm' && this.snapshot.runMode === 'interactive') {
        return await (step.slide ? this.presentSlide(index, current) : this.askForConfirmation(step, index, current, context))
      }
      // `context.sleep` returns quietly when stopped, so an action can finish normally after a
      // skip or an abort. That must not count as a pass.
      if (!step.check) return context.signal.aborted ? stoppedOutcome(current) : { status: 'pass', detail: '동작 완료' }
      return await this.pollCheck(step, index, current, context)
    } catch (failure) {
      if (failure instanceof ScenarioAbortError) return stoppedOutcome(current)
      return { status: 'fail', detail: `step 예외: ${scenarioErrorText(failure)}` }
    }
  }

  private async presentSlide(index: number, current: CurrentStep): Promise<StepOutcome> {
    const { signal } = current.controller
    this.setStep(index, { status: 'awaiting' })
    this.change({ awaiting: 'slide' })
    const direction = await this.navigation.ask(signal, 'next')
    this.change({ awaiting: null })
    // The answer `next` given on a stop merely ends the wait. Without this line a skipped slide
    // would be recorded as passed.
    if (signal.aborted) return stoppedOutcome(current)
    this.wentBack = direction === 'back'
    return { status: 'pass', detail: this.wentBack ? '이전' : '다음' }
  }

  private async askForConfirmation(
    step: ScenarioStep,
    index: number,
    current: CurrentStep,
    context: ScenarioStepContext,
  ): Promise<StepOutcome> {
    const { signal } = current.controller
    this.setStep(index, { status: 'awaiting' })
    this.change({ awaiting: 'confirm' })
    const isConfirmed = await this.confirmation.ask(signal, false)
    this.change({ awaiting: null })
    if (signal.aborted) return stoppedOutcome(current)
    // Asked once, for its evidence. Whether the check passes is ignored, as the person has
    // decided.
    const { evidence } = step.check ? await checkResult(step.check, context) : {}
    return isConfirmed
      ? { status: 'pass', detail: '사용자 확인됨', evidence }
      : { status: 'fail', detail: '사용자가 아니오 선택', evidence }
  }

  private async pollCheck(step: ScenarioStep, index: number, current: CurrentStep, context: ScenarioStepContext): Promise<StepOutcome> {
    const { signal } = current.controller
    // In an automatic run a `manual` step with a timeout of 120,000 ms gets 4000, and one with
    // 1000 keeps its 1000. Steps of mode `auto` keep their full time.
    const isCapped = this.snapshot.runMode === 'auto' && step.mode !== 'auto'
    const timeoutMs = step.timeoutMs ?? defaultTimeoutMs
    let deadline = Date.now() + (isCapped ? Math.min(timeoutMs, autoStepCapMs) : timeoutMs)
    this.setStep(index, { status: 'awaiting' })
    for (;;) {
      if (signal.aborted) return stoppedOutcome(current)
      if (this.isPaused) {
        // A window in the background wakes later than asked.
        const pausedAt = Date.now()
        await rest(pausePollMs, signal)
        // Adds the time really slept: if a rest of 150 ms took 1000, the deadline moves by 1000.
        deadline += Date.now() - pausedAt
        continue
      }
      const { pass, detail, evidence } = await checkResult(step.check, context)
      // An undefined evidence would overwrite what the step has already gathered, so it is left
      // out.
      this.setStep(index, { detail, ...(evidence && { evidence }) })
      if (pass) return { status: 'pass', detail, evidence }
      // Tested after the check, so even a timeout of 0 gets one try. The rest is not shortened to
      // fit: with 1000 ms and polls of 800, checks run at 0, 800 and 1600, and the step ends at
      // the last.
      if (Date.now() >= deadline) {
        return isCapped
          ? { status: 'skipped', detail: detail ?? '전제 미충족(자동 모드 skip)', evidence }
          : { status: 'timeout', detail: detail ?? '시간 초과', evidence }
      }
      await rest(step.pollMs ?? defaultPollMs, signal)
    }
  }

  /**
   * Spreading `deps` reads its getters, so `ssh` is looked up anew for each context. Without an
   * index, `log` and `evidence` do nothing.
   */
  private contextOf(signal: AbortSignal, index?: number): ScenarioStepContext {
    const { scratch } = this
    return {
      ...this.deps,
      runMode: this.snapshot.runMode,
      scratch,
      set: (key, value) => void scratch.set(key, value),
      get: (key) => scratch.get(key),
      // The caller's options come last, so a signal among them replaces the step's. Unlike
      // `sleep`, a stopped poll rejects.
      poll: (probe, options) => pollUntil(probe, { signal, ...options }),
      sleep: (ms) => rest(ms, signal),
      signal,
      log: (detail) => {
        if (index !== undefined) this.setStep(index, { detail })
      },
      evidence: (key, value) => {
        if (index !== undefined) this.setStep(index, { evidence: { ...this.stepAt(index).evidence, [key]: value } })
      },
    }
  }

  /**
   * Replaces the snapshot instead of altering it, so those already handed out stay as they were
   * and views can compare by identity.
   */
  private change(change: Partial<ScenarioRunSnapshot>): void {
    this.snapshot = { ...this.snapshot, ...change }
    this.publish(this.snapshot)
  }

  private addReason(reason: string): void {
    this.change({ reasons: [...this.snapshot.reasons, reason] })
  }

  private stepAt(index: number): ScenarioStepState {
    const step = this.snapshot.steps[index]
    if (!step) throw new Error(`no step ${index}`)
    return step
  }

  private setStep(index: number, change: Partial<ScenarioStepState>): ScenarioStepState {
    const changed = { ...this.stepAt(index), ...change }
    // `with` copies the array, which leaves the steps of earlier snapshots untouched.
    this.change({ steps: this.snapshot.steps.with(index, changed) })
    return changed
  }
}

interface StepOutcome extends Omit<ScenarioCheckResult, 'pass'> {
  status: ScenarioStepStatus
}

/**
 * Whatever is not a skip counts as aborted, including an abort for which no reason was noted.
 */
const stoppedOutcome = ({ stopped }: CurrentStep): StepOutcome => ({ status: stopped === 'skip' ? 'skipped' : 'aborted' })

/** Ends early and quietly when the signal fires. */
const rest = (ms: number, signal: AbortSignal) => abortableSleep(ms, signal).catch(() => undefined)

/**
 * Turns a throwing check into one that has not passed yet, so polling goes on until the deadline.
 * No result counts as not passed too.
 */
async function checkResult(check: ScenarioStep['check'], context: ScenarioStepContext): Promise<ScenarioCheckResult> {
  try {
    return (await check?.(context)) ?? { pass: false }
  } catch (failure) {
    return { pass: false, detail: `check 예외: ${scenarioErrorText(failure)}` }
  }
}
