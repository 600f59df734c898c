/*
 * Sorts the chart's items into labelled groups. groupTimeline sends 'project' to the hierarchy,
 * which builds a tree from the parent ids and also returns each placed item's depth; the other
 * groupings put the items into buckets by one heading and order the buckets by label. Inside a
 * bucket the items keep the order they came in, while the hierarchy orders siblings by start and
 * then title.
 */
import { entryOf } from '~/foundation/store/entry-of'
import { type GanttNode, ganttStatusLabels } from '../records'

export const groupings = [
  { value: 'source', label: '소스별' },
  { value: 'assignee', label: '담당자별' },
  { value: 'status', label: '상태별' },
  { value: 'project', label: '프로젝트 계층' },
] as const

export type Grouping = (typeof groupings)[number]['value']

export interface GanttGroup {
  key: string
  label: string
  nodes: GanttNode[]
}

export interface Grouped {
  groups: GanttGroup[]
  /** How deep each item lies below its root; only the hierarchy has depths. */
  depthById?: ReadonlyMap<string, number>
}

const korean = new Intl.Collator('ko')

export const groupTimeline = (nodes: GanttNode[], grouping: Grouping): Grouped =>
  grouping === 'project' ? groupByHierarchy(nodes) : { groups: groupNodes(nodes, grouping) }

function headingOf({ sourceLabel, assignee, statusCategory }: GanttNode, grouping: Grouping) {
  if (grouping === 'source') return { key: sourceLabel, label: sourceLabel }
  // The key is kept apart from the label, so a person whose name reads like the placeholder would
  // still get a separate group.
  if (grouping === 'assignee') return { key: assignee ?? '__none__', label: assignee ?? '(담당 없음)' }
  return { key: statusCategory, label: entryOf(ganttStatusLabels, statusCategory) ?? statusCategory }
}

function groupNodes(nodes: GanttNode[], grouping: Grouping): GanttGroup[] {
  const groups = new Map<string, GanttGroup>()
  for (const node of nodes) {
    const heading = headingOf(node, grouping)
    const group = groups.get(heading.key) ?? { ...heading, nodes: [] }
    group.nodes.push(node)
    groups.set(heading.key, group)
  }
  return [...groups.values()].sort((a, b) => korean.compare(a.label, b.label))
}

/** Undated items come last. */
function compareByStartThenTitle(a: GanttNode, b: GanttNode): number {
  // Year-month-day text sorts as its dates do, so plain string comparison is enough: '2026-01-01'
  // comes before '9999'.
  const [one, other] = [a.start ?? '9999', b.start ?? '9999']
  if (one === other) return korean.compare(a.title, b.title)
  return one < other ? -1 : 1
}

/** A group for each root with children, then one for the roots without. Items whose parents form a loop have no root, and no place. */
function groupByHierarchy(nodes: GanttNode[]): Grouped {
  const ids = new Set(nodes.map(({ id }) => id))
  const childrenOf = new Map<string | null, GanttNode[]>()
  // Sorting before the split leaves each list of siblings in order, the roots included.
  for (const node of nodes.toSorted(compareByStartThenTitle)) {
    // A parent that is not among these items counts as none, so its child becomes a root instead
    // of vanishing.
    const parentId = node.parentId !== null && ids.has(node.parentId) ? node.parentId : null
    const siblings = childrenOf.get(parentId) ?? []
    siblings.push(node)
    childrenOf.set(parentId, siblings)
  }

  const depthById = new Map<string, number>()
  function familyOf(node: GanttNode, depth = 0): GanttNode[] {
    // An id is placed once; a second item with the same id yields nothing and does not list the
    // children again.
    if (depthById.has(node.id)) return []
    depthById.set(node.id, depth)
    return [node, ...(childrenOf.get(node.id) ?? []).flatMap((child) => familyOf(child, depth + 1))]
  }

  const roots = childrenOf.get(null) ?? []
  // familyOf fills depthById as it walks, so the map is complete only after the loners have gone
  // through it too.
  const groups = roots.filter(({ id }) => childrenOf.has(id)).map((root) => ({ key: root.id, label: root.title, nodes: familyOf(root) }))
  const loners = roots.filter(({ id }) => !childrenOf.has(id)).flatMap((root) => familyOf(root))
  if (loners.length > 0) groups.push({ key: '__misc__', label: '기타 (독립 항목)', nodes: loners })
  return { groups, depthById }
}
