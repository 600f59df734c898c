import type { ScenarioDefinition, ScenarioPack, ScenarioRunMode } from '../scenario'
import { initialScenarioSnapshot, type ScenarioRunSnapshot } from '../snapshot'
import { type ScenarioEngineDeps, ScenarioRun } from './scenario-run'

/** Runs one scenario at a time. Views read its snapshot and drive the run through it alone. */
export class ScenarioEngine {
  private readonly listeners = new Set<() => void>()
  private snapshot = initialScenarioSnapshot
  /** A run that is no longer this one unwinds unseen. */
  private run: ScenarioRun | undefined

  private readonly deps: ScenarioEngineDeps

  constructor(deps: ScenarioEngineDeps) {
    this.deps = deps
  }

  readonly subscribe = (listener: () => void): (() => void) => {
    this.listeners.add(listener)
    return () => void this.listeners.delete(listener)
  }

  readonly getSnapshot = (): ScenarioRunSnapshot => this.snapshot

  /** Answers with the run's last snapshot, or with the idle one when the run was dismissed. */
  async start(pack: Pick<ScenarioPack, 'id'>, scenario: ScenarioDefinition, runMode: ScenarioRunMode): Promise<ScenarioRunSnapshot> {
    this.run?.abort()
    const run: ScenarioRun = new ScenarioRun(this.deps, pack.id, scenario, runMode, (snapshot) => {
      if (this.run === run) this.show(snapshot)
    })
    this.run = run
    await run.carryOut()
    return this.run === run ? this.snapshot : initialScenarioSnapshot
  }

  get isPaused(): boolean {
    return this.run?.isPaused ?? false
  }

  pause(): void {
    if (this.run) this.run.isPaused = true
  }

  resume(): void {
    if (this.run) this.run.isPaused = false
  }

  abort(): void {
    this.run?.abort()
  }

  /** Stops the run and forgets it. Its teardown still runs. */
  reset(): void {
    this.run?.abort()
    this.run = undefined
    this.show(initialScenarioSnapshot)
  }

  skip(): void {
    this.run?.skip()
  }

  retry(): void {
    this.run?.decision.answer('retry')
  }

  confirmAnswer(isConfirmed: boolean): void {
    this.run?.confirmation.answer(isConfirmed)
  }

  next(): void {
    this.run?.navigation.answer('next')
    this.run?.confirmation.answer(true)
  }

  back(): void {
    this.run?.navigation.answer('back')
  }

  private show(snapshot: ScenarioRunSnapshot): void {
    this.snapshot = snapshot
    for (const listener of [...this.listeners]) listener()
  }
}
