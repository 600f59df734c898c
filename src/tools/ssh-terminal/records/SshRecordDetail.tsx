import { Sparkles } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import type { CommandRecord } from '~/platform/bridge/tool-records/ssh'
import { emptyCommand } from './labels'
import { SshAnalysisPanel } from './SshAnalysisPanel'
import { stripTerminalEscapes } from './terminal-escapes'

interface SshRecordDetailProps {
  record: CommandRecord
  isAnalyzing: boolean
  onAnalyze(): void
}

export function SshRecordDetail({ record: { command, output, truncated, analysis }, isAnalyzing, onAnalyze }: SshRecordDetailProps) {
  return (
    <section aria-label="명령" className="flex flex-col gap-4">
      <p className="whitespace-pre-wrap break-all rounded-8 bg-sunken p-3 font-mono text-ink">{command || emptyCommand}</p>
      {analysis ? (
        <SshAnalysisPanel analysis={analysis} />
      ) : (
        <Button className="self-start" icon={<Sparkles size={14} />} busy={isAnalyzing} onClick={onAnalyze}>
          {isAnalyzing ? 'AI 분석 중…' : 'AI 진단 실행'}
        </Button>
      )}
      <div>
        <h3 className="mb-1.5 font-semibold text-small text-soft">출력{truncated && ' (일부 생략)'}</h3>
        <pre
          // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, also by the keyboard
          tabIndex={0}
          className="max-h-vh-50 overflow-auto whitespace-pre-wrap break-words rounded-8 bg-sunken p-3 font-mono text-body text-small"
        >
          {stripTerminalEscapes(output).trim() ? stripTerminalEscapes(output) : '(출력 없음)'}
        </pre>
      </div>
    </section>
  )
}
