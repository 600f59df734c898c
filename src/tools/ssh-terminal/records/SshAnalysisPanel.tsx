import { CircleAlert, CircleCheck, Info, TriangleAlert } from 'lucide-react'
import { CopyButton } from '~/foundation/kit/buttons/CopyButton'
import { Tag } from '~/foundation/kit/marks/Tag'
import type { CommandAnalysis } from '~/platform/bridge/tool-records/ssh'
import { severityLabels } from './labels'

const icons = { ok: CircleCheck, notice: Info, warning: TriangleAlert, critical: CircleAlert }

export function SshAnalysisPanel({ analysis }: { analysis: CommandAnalysis }) {
  const { severity, summary, issues, suggestedCommands, engine, model } = analysis
  const { label, tone } = severityLabels[severity]
  const Icon = icons[severity]
  return (
    <section aria-label="AI 진단" className="rounded-8 border border-line p-3">
      <header className="flex flex-wrap items-center gap-2">
        <h3 className="font-semibold text-ink">AI 진단</h3>
        <Tag tone={tone}>
          <Icon size={12} />
          {label}
        </Tag>
        <span className="ml-auto text-muted text-small">
          {engine === 'server' ? '외부전송' : '온디바이스'} · {model}
        </span>
      </header>
      <p className="mt-2">{summary}</p>
      {issues.length > 0 && (
        <>
          <h4 className="mt-3 font-semibold text-small text-soft">발견된 문제</h4>
          <ul className="mt-1 text-rose-700">
            {issues.map((issue) => (
              <li key={issue}>• {issue}</li>
            ))}
          </ul>
        </>
      )}
      {suggestedCommands.length > 0 && (
        <>
          <h4 className="mt-3 font-semibold text-small text-soft">다음 조치(안전한 진단)</h4>
          <ul className="mt-1 space-y-1">
            {suggestedCommands.map((command) => (
              <li key={command} className="flex items-center gap-2 rounded-6 bg-sunken py-0.5 pr-1 pl-2.5">
                <code className="min-w-0 flex-1 break-all font-mono text-small">{command}</code>
                <CopyButton iconOnly text={command} />
              </li>
            ))}
          </ul>
        </>
      )}
    </section>
  )
}
