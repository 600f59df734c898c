/*
 * Draws a document's approval steps as a read-only list with one box per order number.
 * `groupSteps` gathers the steps that share an order, and a box holding more than one is marked as
 * parallel. Each step shows its approver, type, time and comment, with its state as an icon.
 */
import { Check, Circle, Clock, X } from 'lucide-react'
import { Tag } from '~/foundation/kit/marks/Tag'
import type { ApprovalStep } from '~/platform/bridge/tool-records/approvals'
import { formatApprovalTime, stepTypeLabels } from '../labels'
import { approverName, groupSteps } from './line'

/** How far a document has come along its line. */
export function StepGroups({ steps }: { steps: ApprovalStep[] }) {
  // Orders 1, 1, 2 give two boxes, the first marked parallel. Inside a box the steps are keyed by
  // approver, so one person may return in a later box but not twice in the same one.
  return (
    <section>
      <h3 className="mb-2 font-semibold text-small text-soft">결재선</h3>
      <ol className="space-y-2">
        {groupSteps(steps).map((group) => (
          <li key={group.order} className="space-y-1.5 rounded-8 bg-sunken px-3 py-2">
            {group.steps.length > 1 && <p className="text-caption text-muted">{group.order}단계 · 병렬</p>}
            {group.steps.map((step) => (
              <div key={step.approver_tag}>
                <div className="flex items-center gap-2">
                  <StepStateIcon state={step.state} />
                  <span className="truncate font-medium text-ink">{approverName(step)}</span>
                  <Tag>{stepTypeLabels[step.type]}</Tag>
                  <span className="ml-auto shrink-0 text-muted text-small">{formatApprovalTime(step.acted_at)}</span>
                </div>
                {step.comment && <p className="whitespace-pre-wrap pl-6 text-soft">{step.comment}</p>}
              </div>
            ))}
          </li>
        ))}
      </ol>
    </section>
  )
}

/**
 * The state is plain text, so one that has no entry here still compiles; it is then drawn with
 * `openMark`.
 */
const stateMarks = new Map([
  ['approved', { Icon: Check, label: '승인', ink: 'text-emerald-600' }],
  ['rejected', { Icon: X, label: '반려', ink: 'text-rose-600' }],
  ['pending', { Icon: Clock, label: '결재 대기', ink: 'text-amber-600' }],
])
/**
 * Stands for every state not listed above, so an unknown one also reads as still to come.
 */
const openMark = { Icon: Circle, label: '예정', ink: 'text-faint' }

function StepStateIcon({ state }: { state: string }) {
  // The capital in `Icon` matters: JSX takes a lower-case name for an HTML element.
  const { Icon, label, ink } = stateMarks.get(state) ?? openMark
  // No text beside the icon tells the state, so the label carries it for screen readers.
  return <Icon role="img" aria-label={label} size={16} className={`shrink-0 ${ink}`} />
}
