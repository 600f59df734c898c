/*
 * Shows a project as a titled list of labels and values. A project that carries ERP fields of its
 * own shows those, each formatted by what its label contains; otherwise a fixed set of properties
 * is listed under translated labels. Both ways give the same kind of row, and a value that is
 * empty or false is drawn as a dash at the end.
 */
import type { ReactNode } from 'react'
import { krwNumberFormat } from '~/foundation/dashboard/formats'
import { LabelValueRow } from '~/foundation/kit/lists/LabelValueRow'
import type { ProjectRecord } from '~/platform/bridge/tool-records/projects'
import { ContractPill, ProgressPill } from '../status-pills'
import { type ProjectsTranslate, useProjectsT } from '../texts/use-projects-t'

type Row = [label: string, value: ReactNode]

const dashPlaceholder = <span className="text-muted">—</span>

const amountOf = (won: number) => <span className="font-semibold">₩{krwNumberFormat.format(won)}</span>

/** The ERP sends every value as text; its label tells what it is. */
function formatProjectFieldValue(label: string, value: string): ReactNode {
  const text = value.trim()
  if (!text) return dashPlaceholder
  // The label is searched for a word, not compared whole, so longer labels with it match too.
  if (label.includes('진행상태')) return <ProgressPill status={text} />
  if (label.includes('계약상태')) return <ContractPill status={text} />
  // Commas, spaces and the currency signs go first: '1,200,000원' becomes 1200000. Text such as
  // '미정' gives NaN, and labels without the word give 0; both fall through to the text as it came,
  // as does an amount of '0'.
  const won = label.includes('금액') ? Number(text.replace(/[,\s₩원]/g, '')) : 0
  return Number.isFinite(won) && won !== 0 ? amountOf(won) : text
}

/**
 * The project's name is left out because it already stands as the heading.
 */
const erpRows = ({ fields }: ProjectRecord) =>
  fields.filter(({ label }) => label !== '프로젝트명').map(({ label, value }): Row => [label, formatProjectFieldValue(label, value)])

/**
 * A missing status or an amount of zero or less leaves an empty or false value here, which the
 * table turns into its dash.
 */
const fixedRows = (project: ProjectRecord, t: ProjectsTranslate): Row[] => [
  [
    t('projects.fCode'),
    <span key="code" className="font-mono">
      {project.project_code}
    </span>,
  ],
  [t('projects.fYear'), project.year_label],
  [t('projects.fProgress'), project.progress_status && <ProgressPill status={project.progress_status} />],
  [t('projects.fContract'), project.contract_status && <ContractPill status={project.contract_status} />],
  [t('projects.fClient'), project.client],
  [t('projects.fOriginClient'), project.origin_client],
  [t('projects.fFactory'), project.factory],
  [t('projects.fManager'), project.manager],
  [t('projects.fPm'), project.pm],
  [t('projects.fOrderManager'), project.order_manager],
  [t('projects.fAmount'), project.order_amount > 0 && amountOf(project.order_amount)],
  [t('projects.fContractDate'), project.contract_date],
  [t('projects.fCompletionDate'), project.completion_date],
  [t('projects.fInvoiceDate'), project.invoice_date],
]

export function ProjectFieldTable({ project }: { project: ProjectRecord }) {
  const t = useProjectsT()
  const rows = project.fields.length > 0 ? erpRows(project) : fixedRows(project, t)
  return (
    <section className="p-4">
      <h3 className="mb-2 text-ink text-title">{project.name}</h3>
      <dl className="**:[dt]:w-22">
        {rows.map(([label, value], place) => (
          <LabelValueRow key={place} label={label}>
            {value || dashPlaceholder}
          </LabelValueRow>
        ))}
      </dl>
    </section>
  )
}
