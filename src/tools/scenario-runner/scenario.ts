import type { useAppStore } from '~/foundation/store/app-store'
import type { dismissToast, toast, updateToast } from '~/foundation/toast/toast'
import type { SshBridge } from '~/platform/bridge/namespaces/desktop/ssh'
import type { Slide } from '~/tools/academy/deck'
import type { PollOptions } from './engine/polling'

export interface ScenarioPack {
  id: string
  title: string
  /** The heading of the library under which its scenarios stand. */
  group: string
  scenarios: ScenarioDefinition[]
}

/** Steps that act on the real interface and the services behind it, and check what became of it. */
export interface ScenarioDefinition {
  /** Unique among all packs: the history knows a scenario by it alone. */
  id: string
  title: string
  summary: string
  tags: string[]
  estimatedMin?: number
  /** Decides whether the run may start. */
  preflight?(context: ScenarioStepContext): Promise<ScenarioPreflightResult>
  setup?(context: ScenarioStepContext): Promise<void>
  /** Also runs after an abort. */
  teardown?(context: ScenarioStepContext): Promise<void>
  steps: ScenarioStep[]
}

interface ScenarioPreflightResult {
  ok: boolean
  /** Shown in any case. */
  reasons: string[]
}

export type ScenarioStepKind = 'given' | 'when' | 'then'

export interface ScenarioStep {
  id: string
  kind: ScenarioStepKind
  /** confirm: a person answers · manual: a person acts, and the check watches · auto: the runner does both. */
  mode: 'confirm' | 'manual' | 'auto'
  title: string
  /** What the person is to do now. */
  instruction: string
  /** The selector of what the step is about, see `scenarioTargetSelector`. */
  target?: string
  /** Milliseconds from one check to the next, 800 unless told otherwise. */
  pollMs?: number
  /** How long the check may take to pass, 30 seconds unless told otherwise. */
  timeoutMs?: number
  /** Happens once, before any question or check. */
  run?(context: ScenarioStepContext): Promise<void>
  check?(context: ScenarioStepContext): ScenarioCheckResult | Promise<ScenarioCheckResult>
  /** Skipped where nobody watches. */
  interactiveOnly?: boolean
  /** Its failure stops nobody for a decision. */
  optional?: boolean
  /** A safety step: unless it passes, the run ends at once. */
  destructiveGuard?: boolean
  /** Covers the window while the step is current. With the mode "confirm" it waits for next or back. */
  slide?: Slide
}

export interface ScenarioCheckResult {
  pass: boolean
  detail?: string
  /** Facts for the report. */
  evidence?: ScenarioEvidence
}

export type ScenarioEvidence = Record<string, unknown>

/** What the operations of a scenario work with. */
export interface ScenarioStepContext {
  ssh: SshBridge
  app: ScenarioApp
  toast: ScenarioToasts
  runMode: ScenarioRunMode
  /** Shared by all operations of one run. */
  scratch: Map<string, unknown>
  set(key: string, value: unknown): void
  get(key: string): unknown
  /** `pollUntil`, which ends with the step. */
  poll<Value>(probe: (signal: AbortSignal) => Value | Promise<Value>, options?: PollOptions): Promise<NonNullable<Value>>
  sleep(ms: number): Promise<void>
  /** Fires when the step is skipped or aborted. */
  signal: AbortSignal
  /** Writes the current step's detail. */
  log(text: string): void
  /** Adds to the current step's evidence. */
  evidence(key: string, value: unknown): void
}

type AppState = ReturnType<typeof useAppStore.getState>

export interface ScenarioApp {
  getState(): Pick<AppState, 'currentPlugin' | 'view' | 'currentChannel'>
  setCurrentPlugin: AppState['setCurrentPlugin']
}

export interface ScenarioToasts {
  show: typeof toast
  update: typeof updateToast
  dismiss: typeof dismissToast
}

/** auto: nobody watches, and whatever needs a person is skipped. */
export type ScenarioRunMode = 'interactive' | 'auto'

/** The selector of an element that is marked with `data-scenario-target`. */
export const scenarioTargetSelector = (name: string): string => `[data-scenario-target="${name}"]`
