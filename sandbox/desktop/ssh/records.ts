/*
 * Keeps the commands of a session in memory and answers queries and statistics about them per
 * server. A finished command enters through keep, which masks it, announces it to the windows and
 * may start an analysis in the background. The analysis is written into the same record object, so
 * later queries and statistics see it. The list starts with the past commands and is not stored
 * anywhere else here.
 */
import { randomUUID } from 'node:crypto'
import { jsonOf } from '~/platform/bridge/json-fields'
import type { RecordingConfig, RecordStats, SshBridge, SshServer } from '~/platform/bridge/namespaces/desktop/ssh'
import { type CommandAnalysis, type CommandRecord, readCommandAnalysis } from '~/platform/bridge/tool-records/ssh'
import { redactText } from '~/tools/scenario-runner/report/redaction'
import { askModel } from '../../server/model/model'
import { commandDiagnosisRole } from '../../server/model/rules/command-diagnosis'
import type { Desktop } from '../process/desktop'
import type { EndedCommand } from './command-marks'
import { dangersIn } from './dangers'
import { pastCommands } from './past-commands'

type KeptRecord = CommandRecord & SshServer & { sessionId: string }

/** How many records a query looks at. */
const longestScan = 5000

/** The commands that ran on servers, with masked secrets and what a model made of them. */
export function createCommandRecords(desktop: Desktop) {
  /** The newest last. */
  const records: KeptRecord[] = pastCommands(desktop.world.now())
  // Here blockDangerous is only held for others to read; keep looks at the other two.
  let config: RecordingConfig = { recordingEnabled: true, autoAnalyze: true, blockDangerous: true }

  // Host and port together identify a server; the user name plays no part.
  const recordsOf = ({ host, port }: SshServer) => records.filter((record) => record.host === host && record.port === port)

  async function analyze(record: KeptRecord): Promise<CommandAnalysis> {
    const { command, exitCode, output, sessionId, host, port } = record
    // The record was masked when it was kept, so the model gets the masked text.
    const content = JSON.stringify({ command, exitCode, output })
    const answer = await askModel(desktop.world, { door: 'server', system: commandDiagnosisRole, messages: [{ role: 'user', content }] })
    if (!answer.ok) throw new Error(answer.error)
    const analysis = jsonOf(readCommandAnalysis)(answer.text)
    if (!analysis) throw new Error('진단 결과를 읽을 수 없습니다')
    // Changes the kept record itself, so a repeated analysis replaces the earlier one. An answer
    // that can't be read throws above and leaves the record as it was.
    record.analysis = { ...analysis, engine: 'server', model: 'sandbox' }
    desktop.windows.tell('ssh.onCommandAnalysis', { sessionId, host, port, analysis: record.analysis })
    return record.analysis
  }

  return {
    config: (): RecordingConfig => config,
    setConfig(change: Partial<RecordingConfig>): RecordingConfig {
      config = { ...config, ...change }
      return config
    },

    /** Answers with the record's id, unless nothing is to be recorded. */
    keep(server: SshServer & { sessionId: string }, { command, output, ...ended }: EndedCommand, durationMs: number, source: string) {
      if (!config.recordingEnabled) return null
      const record: KeptRecord = {
        ...server,
        ...ended,
        id: randomUUID(),
        command: redactText(command),
        output: redactText(output),
        durationMs,
        startedAt: desktop.world.now() - durationMs,
        source,
        risk: dangersIn(command).map(() => ({ severity: 'critical' })),
      }
      // The risk was judged by the command as it was typed, because masking could change what the
      // patterns see.
      records.push(record)
      desktop.windows.tell('ssh.onCommand', record)
      // Not awaited, so the id is returned without waiting for the model. A failed analysis is
      // only logged, and the record stays without one.
      if (config.autoAnalyze) void analyze(record).catch((failure) => desktop.log(`ssh: ${failure}`))
      return record.id
    },

    async query({ sessionId, text = '', onlyFailures, limit = 100, ...server }: Parameters<SshBridge['recordings']['query']>[0]) {
      const all = recordsOf(server)
      const wanted = text.toLowerCase()
      // The scan is cut before the filters run: of 6000 records the oldest 1000 are not looked at,
      // even if nothing else matches. A command that was cut off has exit code null and counts as
      // a failure. An empty text matches every record.
      const found = all
        .slice(-longestScan)
        .reverse()
        .filter((record) => !sessionId || record.sessionId === sessionId)
        .filter(({ exitCode }) => !onlyFailures || exitCode !== 0)
        .filter(({ command, output }) => `${command}\n${output}`.toLowerCase().includes(wanted))
      return { records: found.slice(0, limit), truncatedScan: all.length > longestScan }
    },

    async stats(server: SshServer): Promise<RecordStats> {
      // Unlike a query, the statistics count all records of the server, however many there are.
      const all = recordsOf(server)
      return {
        total: all.length,
        failures: all.filter(({ exitCode }) => exitCode !== 0).length,
        analyzed: all.filter(({ analysis }) => analysis).length,
        criticalRisks: all.filter(({ risk }) => risk.some(({ severity }) => severity === 'critical')).length,
      }
    },

    async analyze({ id, ...server }: SshServer & { id: string }): Promise<CommandAnalysis> {
      // An id that belongs to another server is not found.
      const record = recordsOf(server).find((record) => record.id === id)
      if (!record) throw new Error('기록을 찾을 수 없습니다')
      return analyze(record)
    },
  }
}
