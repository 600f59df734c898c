import { idOf, listOf, numberOrNull, oneOf, optional, orElse, type Read, recordOf, textOf } from '../json-fields'

export const analysisSeverities = ['ok', 'notice', 'warning', 'critical'] as const
export type AnalysisSeverity = (typeof analysisSeverities)[number]

/** What a language model made of a command and its output. */
export const readCommandAnalysis = recordOf({
  severity: orElse(oneOf(analysisSeverities), 'notice'),
  summary: '',
  issues: listOf(textOf),
  suggestedCommands: listOf(textOf),
  /** "server" for the company's model, else one on this device. */
  engine: '',
  model: '',
})
export type CommandAnalysis = Read<typeof readCommandAnalysis>

/** A command that ran on a server. The host has masked secrets in it. */
export const readCommandRecord = recordOf({
  id: idOf,
  command: '',
  /** As the terminal showed it, escape sequences included. */
  output: '',
  /** The host has kept only a part of the output. */
  truncated: false,
  /** Null where the host learnt of none. */
  exitCode: numberOrNull,
  startedAt: 0,
  durationMs: 0,
  /** "exec" for a command that was not typed in a terminal. */
  source: '',
  risk: listOf(recordOf({ severity: '' })),
  analysis: optional(readCommandAnalysis),
})
export type CommandRecord = Read<typeof readCommandRecord>
