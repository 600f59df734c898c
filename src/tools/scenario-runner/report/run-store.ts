import { createPluginDatabase } from '~/foundation/storage/plugin-database'
import { numberOf, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'
import { type ScenarioRunSnapshot, summarizeStepStatuses } from '../snapshot'
import { redactSecrets } from './redaction'

/** How many runs the history keeps. */
export const scenarioHistoryKeep = 200

const db = createPluginDatabase('scenario-runner', {
  tables: {
    runs: {
      id: 'INTEGER PRIMARY KEY AUTOINCREMENT',
      scenario_id: 'TEXT NOT NULL',
      pack_id: 'TEXT NOT NULL',
      title: 'TEXT NOT NULL',
      run_mode: 'TEXT NOT NULL',
      verdict: 'TEXT',
      passed: 'INTEGER',
      failed: 'INTEGER',
      skipped: 'INTEGER',
      total: 'INTEGER',
      started_at: 'INTEGER',
      finished_at: 'INTEGER',
      app_version: 'TEXT',
      reasons: 'TEXT',
    },
    step_results: {
      id: 'INTEGER PRIMARY KEY AUTOINCREMENT',
      run_id: 'INTEGER NOT NULL',
      step_id: 'TEXT NOT NULL',
      ord: 'INTEGER NOT NULL',
      kind: 'TEXT',
      mode: 'TEXT',
      title: 'TEXT',
      status: 'TEXT NOT NULL',
      detail: 'TEXT',
      duration_ms: 'INTEGER',
      evidence: 'TEXT',
    },
  },
})

const readRun = recordOf({
  id: numberOf,
  scenario_id: textOf,
  title: '',
  run_mode: '',
  verdict: '',
  passed: 0,
  failed: 0,
  skipped: 0,
  total: 0,
  started_at: 0,
})
export type ScenarioRunRow = Read<typeof readRun>

export const ensureScenarioTables = db.ready

/** All that are kept, the newest first. */
export const loadScenarioHistory = (): Promise<ScenarioRunRow[]> => db.rows(readRun, 'SELECT * FROM runs ORDER BY started_at DESC, id DESC')

/** Answers with the run's id. */
export async function saveScenarioRun(snapshot: ScenarioRunSnapshot, title: string, appVersion: string): Promise<number> {
  const { passed, failed, skipped, total } = summarizeStepStatuses(snapshot.steps)
  const now = Date.now()
  const { lastInsertRowid } = await db.insert('runs', {
    scenario_id: snapshot.scenarioId,
    pack_id: snapshot.packId,
    title,
    run_mode: snapshot.runMode,
    verdict: snapshot.verdict,
    passed,
    failed,
    skipped,
    total,
    started_at: snapshot.startedAt ?? now,
    finished_at: snapshot.finishedAt ?? now,
    app_version: appVersion,
    reasons: snapshot.reasons,
  })
  const runId = Number(lastInsertRowid)
  for (const { stepId, ord, kind, mode, title, status, detail = null, durationMs, evidence } of snapshot.steps) {
    await db.insert('step_results', {
      run_id: runId,
      step_id: stepId,
      ord,
      kind,
      mode,
      title,
      status,
      detail,
      duration_ms: durationMs,
      evidence: JSON.stringify(redactSecrets(evidence)),
    })
  }
  await pruneScenarioHistory()
  return runId
}

/** Goes by the ids, which rise even when the clock was set back. */
async function pruneScenarioHistory(): Promise<void> {
  try {
    const newestToGo = await db.row(recordOf({ id: numberOf }), 'SELECT id FROM runs ORDER BY id DESC LIMIT 1 OFFSET ?', [
      scenarioHistoryKeep,
    ])
    if (!newestToGo) return
    await db.run('DELETE FROM step_results WHERE run_id <= ?', [newestToGo.id])
    await db.run('DELETE FROM runs WHERE id <= ?', [newestToGo.id])
  } catch (failure) {
    // The next run tries again.
    console.warn('[scenario-runner] prune', failure)
  }
}
