/*
 * Lists the findings of the impact analysis, above a footer where an AI report can be written and
 * everything sent to a channel. The same content is drawn either beside the chart or in a modal
 * layer over the window. The findings come from the caller, and clicking one hands its item ids
 * back through `onFocus`. Both parts of the footer share `coordination`, so a report written in
 * the first is included by the second.
 */
import { CircleCheck, TriangleAlert } from 'lucide-react'
import { useBackButton } from '~/foundation/kit/layers/back-button'
import { Layer } from '~/foundation/kit/layers/Layer'
import { Tag } from '~/foundation/kit/marks/Tag'
import { DetailPanel } from '~/foundation/kit/page/DetailPanel'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { PluginContext } from '~/foundation/plugins/context'
import { type ImpactFinding, impactSeverityClasses } from '../records'
import { CoordinationSection } from './CoordinationSection'
import { countFindings } from './impact-report'
import { SendReportForm } from './SendReportForm'
import type { Coordination } from './use-coordination'

interface ImpactAnalysisPanelProps {
  findings: ImpactFinding[]
  /**
   * Has to be owned outside this panel: a change of `fullScreen` mounts the content anew, and a
   * report held inside would be lost.
   */
  coordination: Coordination
  ctx: PluginContext
  /** Over the whole window instead of beside the chart. */
  fullScreen: boolean
  /**
   * Reached from the panel's own close control, from the back button and, in full screen, from the
   * layer.
   */
  onClose(): void
  /** Marks these items in the chart. */
  onFocus(ids: string[]): void
}

/**
 * The two layouts have different root elements, so React unmounts `Analysis` when `fullScreen`
 * changes. State kept below it, such as an open question in the footer, starts afresh.
 */
export function ImpactAnalysisPanel(props: ImpactAnalysisPanelProps) {
  if (!props.fullScreen) return <Analysis {...props} />
  return (
    <Layer kind="modal" focus="box" onClose={props.onClose}>
      <div
        role="dialog"
        aria-modal="true"
        aria-label="영향 분석"
        tabIndex={-1}
        className="fixed inset-0 bg-sheet pt-safe-top pb-safe-bottom outline-none"
      >
        <Analysis {...props} />
      </div>
    </Layer>
  )
}

function Analysis({ findings, coordination, ctx, onClose, onFocus }: ImpactAnalysisPanelProps) {
  // The two counts overlap: a single finding that is both high and across sources shows as 1 in
  // total, 1 high and 1 cross.
  const { high, cross } = countFindings(findings)
  // Registered in the shared content rather than in the dialog, so that the back button closes
  // both layouts.
  useBackButton(true, onClose)
  return (
    <DetailPanel
      label="영향 분석"
      onClose={onClose}
      title={
        <div className="flex items-center gap-2">
          <TriangleAlert size={16} className="shrink-0 text-amber-600" />
          <h2 className="shrink-0">영향 분석</h2>
          <span className="truncate font-normal text-muted text-small">
            {findings.length}건 · 심각 {high} · 교차 {cross}
          </span>
        </div>
      }
      footer={
        <div className="flex max-h-vh-70 w-full flex-col gap-3 py-1">
          <CoordinationSection coordination={coordination} />
          <SendReportForm ctx={ctx} findings={findings} coordination={coordination} />
        </div>
      }
    >
      {findings.length === 0 && <EmptyState icon={<CircleCheck />} title="발견된 충돌/위험이 없습니다 👍" />}
      {findings.map((finding) => (
        <Finding key={finding.id} finding={finding} onFocus={onFocus} />
      ))}
    </DetailPanel>
  )
}

/**
 * The whole finding is one button, which is why its parts are spans: HTML allows no block elements
 * such as paragraphs inside a button. The severity indexes the tones directly, which works because
 * the reader admits only the three known values. An empty suggestion leaves out its line.
 */
function Finding({ finding, onFocus }: { finding: ImpactFinding; onFocus(ids: string[]): void }) {
  return (
    <button
      type="button"
      className="flex w-full flex-col gap-1 px-4 py-3 text-left -outline-offset-2 hover:bg-hover"
      onClick={() => onFocus(finding.nodes)}
    >
      <span className="flex items-baseline gap-1.5">
        <Tag tone={impactSeverityClasses[finding.severity]}>{finding.severity}</Tag>
        {finding.crossSource && <Tag tone="violet">교차</Tag>}
        <span className="min-w-0 font-semibold text-ink">{finding.title}</span>
      </span>
      <span className="text-small text-soft">{finding.detail}</span>
      {finding.suggestion && <span className="text-muted text-small">💡 {finding.suggestion}</span>}
    </button>
  )
}
