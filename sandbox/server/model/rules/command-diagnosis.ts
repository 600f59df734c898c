import { jsonOf, numberOf, orElse, recordOrDefaults } from '~/platform/bridge/json-fields'
import { type Prompt, questionOf, type RuleAnswer, standInNotice } from '../rule'

export const commandDiagnosisRole =
  'You diagnose one command that ran on a server. Answer as JSON: severity (ok, notice, warning, critical), summary, issues, suggestedCommands.'

const readCommand = jsonOf(recordOrDefaults({ command: '', exitCode: orElse(numberOf, null), output: '' }))

interface Finding {
  severity: 'notice' | 'warning' | 'critical'
  issue: string
  next: string[]
}

const findings: [shape: RegExp, finding: Finding][] = [
  [/\b(9\d|100)%/, { severity: 'warning', issue: '디스크가 거의 가득 찼습니다.', next: ['df -h', 'ls /var/log'] }],
  [/Active: .*failed/, { severity: 'critical', issue: '서비스가 실패 상태입니다.', next: ['cat /var/log/messenger.log', 'uptime'] }],
  [/No such file or directory/, { severity: 'warning', issue: '파일이나 폴더가 없습니다.', next: ['pwd', 'ls'] }],
  [/command not found/, { severity: 'warning', issue: '명령을 찾을 수 없습니다.', next: ['help'] }],
]

const unknownFailure: Finding = { severity: 'warning', issue: '명령이 실패로 끝났습니다.', next: ['uptime', 'df -h'] }

/** Goes by the exit code and by a few well-known lines. */
export function answer(prompt: Prompt): RuleAnswer | undefined {
  if (prompt.system !== commandDiagnosisRole) return undefined
  const { command, exitCode, output } = readCommand(questionOf(prompt))
  const known = findings.find(([shape]) => shape.test(output))?.[1]
  const finding = known ?? (exitCode ? unknownFailure : undefined)
  return {
    json: {
      severity: finding?.severity ?? 'ok',
      summary: `${command}: ${finding ? finding.issue : '정상으로 끝났습니다.'} ${standInNotice}`,
      issues: finding ? [`${finding.issue} (exit ${exitCode ?? '?'})`] : [],
      suggestedCommands: finding?.next ?? [],
    },
  }
}
