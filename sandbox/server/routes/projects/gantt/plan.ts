/*
 * Defines the common shape of a timeline node and holds the part of the plan that the gantt routes
 * can change. `nodeOf` builds nodes for all sources, and `planOf` uses it to seed a world with
 * items, links and annotations. The routes mutate that returned object directly, so later calls
 * for the same world must see the same maps.
 */
import type { GanttAnnotation, GanttLink, GanttNode } from '~/projects/gantt-chart/records'
import { dayMs, seoulDay } from '../../../company/seoul-time'
import { perWorld } from '../../../world/per-world'

const sources = {
  portal: { sourceLabel: '리포트포털', color: '#0ea5e9' },
  task: { sourceLabel: '업무', color: '#f59e0b' },
  calendar: { sourceLabel: '일정', color: '#64748b' },
  project: { sourceLabel: '프로젝트', color: '#10b981' },
  proposal: { sourceLabel: '제안', color: '#8b5cf6' },
  gantt: { sourceLabel: '간트 항목', color: '#6366f1' },
}

/**
 * `fields` is spread last and can replace any default, even the id: portal nodes put in their own
 * id and colour this way. Only nodes of the `gantt` source are editable by default.
 */
export const nodeOf = (source: keyof typeof sources, refId: string, title: string, fields: Partial<GanttNode>): GanttNode => ({
  id: `${source}:${refId}`,
  refId,
  source,
  ...sources[source],
  title,
  start: null,
  end: null,
  progress: 0,
  statusCategory: 'planned',
  assignee: null,
  milestone: false,
  criticalPath: false,
  description: '',
  notes: '',
  editable: source === 'gantt',
  dependsOn: [],
  parentId: null,
  ...fields,
})

/**
 * 0 is planned, 1 to 99 active, 100 done.
 */
export function statusAt(progress: number): string {
  if (progress >= 100) return 'done'
  return progress > 0 ? 'active' : 'planned'
}

/** What the timeline keeps itself: free items, and the links and records of all items. Every employee shares them. */
export const planOf = perWorld((world) => {
  const day = (fromToday: number) => seoulDay(world.now() + fromToday * dayMs)
  const item = (refId: string, title: string, from: number, to: number, progress: number, more: Partial<GanttNode>) =>
    nodeOf('gantt', refId, title, { start: day(from), end: day(to), progress, statusCategory: statusAt(progress), ...more })
  const parentId = 'gantt:opening'
  // Offsets are days from today, so the plan stays current. It holds conflicts on purpose for the
  // analysis: content ended 3 days ago at 80 %, and installation (2 to 16) and rehearsal (12 to
  // 30) share an assignee on days 12 to 16.
  const items = [
    item('opening', '성수 오픈 준비', -30, 35, 40, { assignee: '한지우', description: '화면 설치부터 오픈 날까지의 전체 일정입니다.' }),
    item('content', '화면 콘텐츠 제작', -30, -3, 80, { assignee: '김서연', parentId }),
    item('install', '입구 화면 설치', 2, 16, 0, { assignee: '최민준', parentId, dependsOn: ['gantt:content'] }),
    item('rehearsal', '현장 리허설', 12, 30, 0, { assignee: '최민준', parentId }),
    item('open-day', '오픈 날', 35, 35, 0, { milestone: true, parentId, dependsOn: ['gantt:rehearsal'] }),
  ]
  // The ends are full node ids. Those starting with `portal:seongsu:` exist only once that portal
  // has been synced.
  const links: GanttLink[] = [
    {
      _id: 'link-power',
      from_node: 'gantt:install',
      to_node: 'portal:seongsu:power',
      kind: 'depends_on',
      note: '전원이 먼저 들어와야 합니다',
    },
    { _id: 'link-handover', from_node: 'portal:seongsu:handover', to_node: 'gantt:open-day', kind: 'impacts', note: '' },
  ]
  const annotations: GanttAnnotation[] = []
  // Items are keyed by `refId`, not by their full id; links by `_id`.
  return { items: new Map(items.map((node) => [node.refId, node])), links: new Map(links.map((link) => [link._id, link])), annotations }
})
