/*
 * Ties the scenario engine to a screen: it starts a run, waits for its end, builds the report,
 * stores the run and tells the user the verdict. The progress of a run comes from the engine's
 * snapshot, while the scenario shown, the pause flag and the report are state of this hook.
 * Copying and publishing work on that report and do nothing until there is one. Failures of the
 * store are logged and don't stop the rest.
 */
import { useState } from 'react'
import { copyText } from '~/foundation/actions/clipboard'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { useScenarioEngine } from './engine/window-engine'
import { buildScenarioReport, formatScenarioMarkdown, readScenarioEnvironment, type ScenarioRunReport } from './report/report'
import { ensureScenarioTables, loadScenarioHistory, saveScenarioRun } from './report/run-store'
import type { ScenarioDefinition, ScenarioPack, ScenarioRunMode } from './scenario'
import { type FoundScenario, findScenario } from './scenarios/registry'
import { isEnded, type ScenarioVerdict } from './snapshot'

/** Where reports are published. */
const scenarioResultsChannel = 'test-results'

/**
 * A verdict without an entry, such as 'blocked', is shown as its own name.
 */
const verdictWords: Partial<Record<ScenarioVerdict, string>> = { pass: '통과', fail: '실패' }
const verdictWord = (verdict: ScenarioVerdict) => verdictWords[verdict] ?? verdict

/** A run that was left still cleans up while the next one starts. */
const endsLater = { overlapping: true }

/** The run that the screen shows, with everything that can be done about it, and the runs before. */
export function useScenarioRuns(ctx: PluginContext) {
  const { engine, snapshot } = useScenarioEngine()
  const [shown, setShown] = useState<FoundScenario | null>(null)
  // Taken over from the engine on mounting, because a run may already be paused by then. Later
  // changes come through start and togglePause below.
  const [isPaused, setIsPaused] = useState(engine.isPaused)
  const [report, setReport] = useState<ScenarioRunReport | null>(null)
  const history = useLoad('runs', loadHistory, { onFailure: (failure) => ctx.log.warn('history load', failure) })

  async function loadHistory() {
    // When the tables can't be prepared, this is logged and the history is read all the same, so a
    // failure there reaches onFailure by itself.
    await ensureScenarioTables().catch((failure) => ctx.log.warn('schema', failure))
    return loadScenarioHistory()
  }

  // A run goes on without this screen, which shows it again when it comes back.
  const underWay = !shown && snapshot.phase !== 'idle' && !isEnded(snapshot) ? findScenario(snapshot.packId, snapshot.scenarioId) : null
  // Setting state while rendering makes React render again at once. It can't loop, since the
  // lookup needs an empty "shown"; a scenario that isn't found stays null and sets nothing.
  if (underWay) setShown(underWay)

  const start = useAction(async (pack: ScenarioPack, scenario: ScenarioDefinition, runMode: ScenarioRunMode) => {
    if (!api.ssh) {
      ctx.notify('SSH IPC 를 사용할 수 없습니다.', 'error')
      return
    }
    setShown({ pack, scenario })
    // Cleared before the engine starts, or the report of the previous run could be copied or
    // published while this one is going on.
    setReport(null)
    setIsPaused(false)
    const ended = await engine.start(pack, scenario, runMode)
    // A run that comes back idle has no result, so nothing is reported, stored or notified.
    if (ended.phase === 'idle') return
    const environment = readScenarioEnvironment()
    // Set before the run is saved, so the report is there even when the storage fails.
    setReport(buildScenarioReport(ended, { ...scenario, ...environment }))
    await saveScenarioRun(ended, scenario.title, environment.appVersion).catch((failure) => ctx.log.warn('saveRun', failure))
    await history.refresh()
    const kind = ended.verdict === 'pass' ? 'success' : ended.verdict === 'blocked' ? 'warn' : 'error'
    ctx.notify(`시나리오 ${verdictWord(ended.verdict)}: ${scenario.title}`, kind)
  }, endsLater)

  async function copyReport() {
    if (!report) return
    const isCopied = await copyText(JSON.stringify(report, null, 2))
    if (isCopied) ctx.notify('리포트 JSON 복사됨', 'success')
    else ctx.notify('클립보드 복사 실패', 'error')
  }

  async function publishReport() {
    if (!report) return
    const title = `[시나리오] ${report.scenario.title} — ${verdictWord(report.verdict)}`
    try {
      await ctx.publish?.(scenarioResultsChannel, { title, body: formatScenarioMarkdown(report) })
      ctx.notify(`#${scenarioResultsChannel} 채널에 게시됨`, 'success')
    } catch (failure) {
      ctx.notify(`게시 실패: ${errorMessage(failure)}`, 'error')
    }
  }

  return {
    engine,
    snapshot,
    history,
    shown: snapshot.phase === 'idle' ? null : shown,
    isPaused,
    hasReport: report !== null,
    isBusy: start.isBusy,
    start: (...run: Parameters<typeof start.run>) => void start.run(...run),
    copyReport,
    publishReport: ctx.publish && publishReport,
    togglePause() {
      if (isPaused) engine.resume()
      else engine.pause()
      setIsPaused(!isPaused)
    },
    goBack() {
      // The reset comes with clearing "shown": a run still under way would otherwise be found by
      // the check above and shown again.
      engine.reset()
      setShown(null)
    },
  }
}
