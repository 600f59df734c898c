import { jsonOf, recordOrDefaults } from '~/platform/bridge/json-fields'
import { type Prompt, questionOf, type RuleAnswer, standInNotice } from '../rule'

export const metricAnalystRole =
  'You judge one management metric from the given grounds. Answer as JSON: verdict, summary, drivers, actions.'

const readGrounds = jsonOf(recordOrDefaults({ label: '', status: '', basis: '', formula: '', benchmark: '' }))

const findings = new Map([
  ['good', { verdict: 'healthy', finding: '양호한 범위에 있습니다.' }],
  ['warning', { verdict: 'caution', finding: '주의가 필요한 범위에 있습니다.' }],
  ['danger', { verdict: 'critical', finding: '위험한 범위에 있습니다.' }],
])

/** Says back the status and the grounds that it was given. */
export function answer(prompt: Prompt): RuleAnswer | undefined {
  if (prompt.system !== metricAnalystRole) return undefined
  const { label, status, basis, formula, benchmark } = readGrounds(questionOf(prompt))
  const { verdict, finding } = findings.get(status) ?? { verdict: 'unknown', finding: '기준이 없어 판단하지 않습니다.' }
  const needsAction = status === 'warning' || status === 'danger'
  return {
    json: {
      verdict,
      summary: `${label}: ${finding} ${standInNotice}`,
      drivers: [basis, benchmark].filter(Boolean),
      actions: needsAction ? [`계산식(${formula})에 가장 크게 기여한 프로젝트부터 점검하세요.`] : [],
    },
  }
}
