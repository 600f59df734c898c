import type { SshState } from '~/platform/bridge/namespaces/desktop/ssh'
import type { CommandAnalysis } from '~/platform/bridge/tool-records/ssh'
import { stripTerminalEscapes } from '~/tools/ssh-terminal/records/terminal-escapes'

/** What the window itself writes into the terminal, between the lines of the server. */

const style = (...codes: number[]) => `\x1b[${codes.join(';')}m`
const reset = style(0)
const newLine = '\r\n'
const mostSuggestions = 3

/** A model's words are text, whatever they hold. */
const plain = (text: string) => stripTerminalEscapes(text).replace(/\s+/g, ' ')

/** Nothing unless there is something to worry about. */
export function analysisNote(analysis: CommandAnalysis | undefined): string {
  if (!analysis || analysis.severity === 'ok' || analysis.severity === 'notice') return ''
  const { severity, summary, suggestedCommands } = analysis
  const color = style(severity === 'critical' ? 91 : 93)
  const suggestions = suggestedCommands.slice(0, mostSuggestions)
  return [
    `${newLine}${color}${style(1)}▏AI 진단 [${severity}]${reset} ${color}${plain(summary)}${reset}${newLine}`,
    ...suggestions.map((command) => `  ${style(2)}↳${reset} ${style(36)}${plain(command)}${reset}${newLine}`),
  ].join('')
}

export function stateNote({ state, error }: { state: SshState; error?: string | null }): string {
  if (state === 'closed') return `${newLine}${style(2, 33)}[연결이 종료되었습니다]${reset}${newLine}`
  return state === 'error' && error ? `${newLine}${style(2, 31)}[오류: ${plain(error)}]${reset}${newLine}` : ''
}
