/*
 * Turns the findings into a plain text report and publishes it to a channel. Building and sending
 * are separate: `buildImpactReport` has no side effects, and its result is handed to
 * `sendImpactReport` as finished text.
 */
import type { PluginContext } from '~/foundation/plugins/context'
import type { ImpactFinding } from '../records'

/**
 * Limits only the listed lines; the counts at the top still cover all findings.
 */
const mostListed = 30

export const countFindings = (findings: ImpactFinding[]) => ({
  high: findings.filter(({ severity }) => severity === 'high').length,
  cross: findings.filter(({ crossSource }) => crossSource).length,
})

/**
 * An empty suggestion adds nothing, since `&&` then yields the empty text itself.
 */
const lineOf = ({ severity, crossSource, title, detail, suggestion }: ImpactFinding) =>
  `• [${severity}${crossSource ? '/교차' : ''}] ${title} — ${detail}${suggestion && ` → ${suggestion}`}`

function findingLines(findings: ImpactFinding[]): string[] {
  if (findings.length === 0) return ['발견된 충돌/위험 없음 👍']
  // Zero or negative up to thirty findings, hence the check below: 31 leave 1 to mention, 30 leave
  // none.
  const rest = findings.length - mostListed
  return ['', '— 발견된 충돌·위험 —', ...findings.slice(0, mostListed).map(lineOf), ...(rest > 0 ? [`…외 ${rest}건`] : [])]
}

export function buildImpactReport(findings: ImpactFinding[], coordination = ''): string {
  const { high, cross } = countFindings(findings)
  return [
    '📊 *통합 간트 영향 분석 리포트*',
    `경보 ${findings.length}건 · 심각 ${high} · 교차 소스 ${cross}`,
    ...findingLines(findings),
    ...(coordination ? ['', '— AI 조율안 —', coordination] : []),
  ].join('\n')
}

/**
 * Both refusals warn the user and resolve, so a caller cannot tell them from a sent report.
 */
export async function sendImpactReport(ctx: PluginContext, slug: string, report: string): Promise<void> {
  if (!ctx.publish) return void ctx.notify('메시지 발송 권한이 없습니다', 'warn')
  if (!slug) return void ctx.notify('보낼 채널을 선택하세요', 'warn')
  await ctx.publish(slug, { title: 'AI 영향 분석 리포트', body: report })
  ctx.notify(`'${slug}' 채널로 리포트를 보냈습니다`, 'success')
}
