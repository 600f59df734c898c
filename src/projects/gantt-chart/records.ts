/*
 * Describes the chart's records and reads them from the server's JSON. For most records the reader
 * comes first and the type is derived from it with `Read`, so a field added to the reader is in
 * the type as well. In a reader a field has either a plain default or a reader of its own. The
 * labels and colours that belong to the fixed keys stand here too.
 */
import type { TagTone } from '~/foundation/kit/marks/Tag'
import {
  idOf,
  listOf,
  mapOf,
  numberOf,
  oneOf,
  orElse,
  type Read,
  recordOf,
  recordOrDefaults,
  textOf,
  textOrNull,
  timeOrNull,
} from '~/platform/bridge/json-fields'

/**
 * The type is derived from this list, so a key added here does not compile until it also has a
 * label below.
 */
export const ganttSourceKeys = ['portal', 'task', 'calendar', 'project', 'proposal', 'gantt'] as const
export type GanttSource = (typeof ganttSourceKeys)[number]

export const ganttSourceLabels: Record<GanttSource, string> = {
  portal: '리포트포털',
  task: '업무',
  calendar: '일정',
  project: '프로젝트',
  proposal: '제안',
  gantt: '간트 항목',
}

/**
 * A node's `statusCategory` is a plain text and may be none of these keys, so a lookup needs a
 * fallback.
 */
export const ganttStatusLabels = { planned: '예정', active: '진행', blocked: '지연/차단', done: '완료' }

/**
 * The link form builds its options from these entries, so a new kind is offered there at once. It
 * is drawn like a dependency until it gets a style of its own in `ganttLinkStyles`.
 */
export const ganttLinkKindLabels = { depends_on: '선행(이 항목이 의존)', blocks: '차단(이 항목을 막음)', relates: '연관', impacts: '영향' }

export const annotationKindLabels = { note: '메모', impact: '영향', decision: '결정', ai_coordination: 'AI 조율' }

/**
 * The field names are sent to the server as they stand, in the query of the timeline and the
 * analysis and in the body of a coordination request.
 */
export interface GanttFilter {
  from?: string
  to?: string
  sources?: GanttSource[]
  portal_ids?: string[]
  assignee?: string[]
  status?: string[]
  search?: string
}

/**
 * For items and portals that come without a colour.
 */
const plainColor = '#64748b'

/** One item of the timeline. Sources, states and kinds stay texts here, so that a new one of the server's is still shown. */
export const readGanttNode = recordOf({
  /** Unique across the sources. */
  id: idOf,
  /** The id of its record in its own source. */
  refId: orElse(idOf, ''),
  source: '',
  sourceLabel: '',
  title: '',
  start: textOrNull,
  end: textOrNull,
  /** In percent. */
  progress: 0,
  statusCategory: 'planned',
  assignee: textOrNull,
  color: orElse(textOf, plainColor),
  milestone: false,
  criticalPath: false,
  description: '',
  notes: '',
  editable: false,
  dependsOn: listOf(idOf),
  parentId: orElse(idOf, null),
})
export type GanttNode = Read<typeof readGanttNode>

/** Items of the other sources are changed where they come from, whatever the server says. */
export const isEditable = (node: GanttNode): boolean => node.editable && node.source === 'gantt'

/**
 * `_id` is what deleting a link needs. The two ends hold the `id` of a node, not its `refId`.
 */
const readGanttLink = recordOf({ _id: idOf, from_node: idOf, to_node: idOf, kind: '', note: '' })
export type GanttLink = Read<typeof readGanttLink>

/**
 * Nothing here checks that the ends of a link are among the nodes. Those who use the links have to
 * allow for it: the arrows skip such a link, and the editor shows the bare id.
 */
export const readGanttTimeline = recordOf({
  nodes: listOf(readGanttNode),
  links: listOf(readGanttLink),
  meta: recordOrDefaults({
    counts: mapOf(numberOf),
    portals: listOf(recordOf({ id: idOf, name: '', color: plainColor, sync_status: '' })),
  }),
})
export type GanttTimelineData = Read<typeof readGanttTimeline>

export const readGanttAnnotation = recordOf({
  _id: idOf,
  target_kind: 'node',
  target_id: '',
  kind: '',
  body: '',
  author_tag: '',
  created_at: timeOrNull,
})
export type GanttAnnotation = Read<typeof readGanttAnnotation>

/**
 * An unknown severity is read as 'low', so every finding has a tone in `impactSeverityClasses` and
 * only a stated 'high' is counted as severe.
 */
export const readImpactFinding = recordOf({
  id: idOf,
  severity: orElse(oneOf(['high', 'medium', 'low']), 'low'),
  crossSource: false,
  title: '',
  detail: '',
  suggestion: '',
  nodes: listOf(idOf),
})
export type ImpactFinding = Read<typeof readImpactFinding>

export const impactSeverityClasses: Record<ImpactFinding['severity'], TagTone> = { high: 'rose', medium: 'amber', low: 'slate' }

/**
 * A refusal can come as an ordinary answer with `ok` false, so `ok` has to be checked before the
 * text is used.
 */
export const readCoordinationResult = recordOf({ ok: false, text: '', model: '', error: '' })
export type CoordinationResult = Read<typeof readCoordinationResult>

/**
 * The token itself is not among these fields; `has_token` only says whether there is one.
 */
export const readReportPortal = recordOf({
  id: idOf,
  name: '',
  base_url: '',
  /** "path": the token is part of the feed's address. "bearer": it is sent beside it. */
  auth_mode: orElse(oneOf(['path', 'bearer']), 'path'),
  has_token: false,
  color: plainColor,
  enabled: true,
  sync_status: '',
  sync_error: textOrNull,
  last_synced_at: timeOrNull,
  task_count: 0,
  project_meta: recordOrDefaults({ title: '', timezone: '' }),
})
export type ReportPortal = Read<typeof readReportPortal>

/**
 * What the user enters for a portal. The same shape is sent for a trial and, with a name and a
 * colour, for creating it.
 */
export interface PortalDraft {
  url: string
  auth_mode: ReportPortal['auth_mode']
  /** Only for "bearer". */
  token?: string
}

export const readPortalTestResult = recordOf({ ok: false, error: '' })
export type PortalTestResult = Read<typeof readPortalTestResult>

export const readPortalSyncResult = recordOf({ result: recordOrDefaults({ ok: false, upserted: 0, deleted: 0, task_count: 0, error: '' }) })
