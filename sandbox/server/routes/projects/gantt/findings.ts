/*
 * Looks through the items of a Gantt chart for scheduling problems and works out its critical
 * path. Both start by turning dates into day numbers, which leaves undated items out, and by
 * bringing dependencies of all kinds into one list of ordered pairs. Findings are then built from
 * these pairs, from pairs of items with the same assignee and from single items, and are finally
 * freed of duplicates and sorted.
 */
import type { GanttLink, GanttNode, ImpactFinding } from '~/projects/gantt-chart/records'
import { dateToDayIndex, toDayRange } from '~/projects/gantt-chart/timeline/days'

type Dated = GanttNode & { first: number; last: number }

const datedOf = (nodes: GanttNode[]): Dated[] =>
  nodes.flatMap((node) => {
    const days = toDayRange(node.start, node.end)
    return days ? { ...node, first: days.start, last: days.end } : []
  })

/** Pairs of which the first has to end before the second begins. */
function sequencesOf(nodes: Dated[], links: GanttLink[]): [Dated, Dated][] {
  const byId = new Map(nodes.map((node) => [node.id, node]))
  // The two kinds of link point in opposite directions: 'depends_on' runs from the dependent item
  // to its prerequisite, 'blocks' from the prerequisite to the dependent item.
  const pairs = [
    ...nodes.flatMap(({ id, dependsOn }) => dependsOn.map((before) => ({ before, after: id }))),
    ...links.filter(({ kind }) => kind === 'depends_on').map((link) => ({ before: link.to_node, after: link.from_node })),
    ...links.filter(({ kind }) => kind === 'blocks').map((link) => ({ before: link.from_node, after: link.to_node })),
  ]
  return pairs.flatMap(({ before, after }) => {
    // A pair is dropped if either end is not among the given nodes, for example because it has no
    // dates.
    const [first, second] = [byId.get(before), byId.get(after)]
    return first && second ? [[first, second]] : []
  })
}

/** From the dependent item that ends last, back along whichever prerequisite ends last. */
export function criticalPathOf(nodes: GanttNode[], links: GanttLink[]): Set<string> {
  const sequences = sequencesOf(datedOf(nodes), links)
  // Sorting in place is fine because both callers pass a fresh array. An empty one gives
  // undefined, which ends the walk.
  const latest = (among: Dated[]) => among.sort((a, b) => b.last - a.last)[0]
  // Comparing objects works because the pairs hold the very nodes from one map.
  const prerequisitesOf = (node: Dated) => sequences.filter(([, after]) => after === node).map(([before]) => before)
  const path = new Set<string>()
  // If C needs A, ending on day 5, and B, ending on day 8, the path goes from C to B. The check
  // for visited ids stops circular dependencies from looping forever.
  for (let node = latest(sequences.map(([, after]) => after)); node && !path.has(node.id); node = latest(prerequisitesOf(node)))
    path.add(node.id)
  return path
}

/**
 * The id is made of the kind and the node ids, so the same problem found twice gets the same id.
 */
const findingOf = (kind: string, nodes: Dated[], words: Omit<ImpactFinding, 'id' | 'nodes' | 'crossSource'>): ImpactFinding => ({
  id: [kind, ...nodes.map(({ id }) => id)].join(' '),
  crossSource: new Set(nodes.map(({ source }) => source)).size > 1,
  nodes: nodes.map(({ id }) => id),
  ...words,
})

const latePrerequisite = ([before, after]: [Dated, Dated]) =>
  findingOf('late', [before, after], {
    severity: 'high',
    title: `선행 지연: ${before.title}`,
    detail: `‘${after.title}’의 시작보다 ${before.last - after.first}일 늦게 끝납니다.`,
    suggestion: `‘${after.title}’의 시작을 ${before.end ?? before.start} 뒤로 옮기세요.`,
  })

/** People lead several projects and proposals at once; only work that they do themselves can clash. */
function overlaps(nodes: Dated[]): ImpactFinding[] {
  const work = nodes.filter(({ assignee, milestone, source }) => assignee && !milestone && ['gantt', 'portal', 'task'].includes(source))
  // Both ends count as working days, so days 1–5 and 5–8 clash for 1 day. An item and its direct
  // parent are exempt.
  const clash = (a: Dated, b: Dated) =>
    a.assignee === b.assignee && a.first <= b.last && b.first <= a.last && a.parentId !== b.id && b.parentId !== a.id
  // Compares each item only with those after it, so a pair is reported once.
  return work.flatMap((one, index) =>
    work
      .slice(index + 1)
      .filter((other) => clash(one, other))
      .map((other) =>
        findingOf('overlap', [one, other], {
          severity: 'medium',
          title: `담당 중복: ${one.assignee}`,
          detail: `‘${one.title}’, ‘${other.title}’의 기간이 ${Math.min(one.last, other.last) - Math.max(one.first, other.first) + 1}일 겹칩니다.`,
          suggestion: '둘 중 하나의 담당이나 기간을 바꾸세요.',
        }),
      ),
  )
}

/**
 * Exactly 14 days is still 'low'; the 15th makes it 'medium'.
 */
const overdue = (node: Dated, days: number) =>
  findingOf('overdue', [node], {
    severity: days > 14 ? 'medium' : 'low',
    title: `기한 초과: ${node.title}`,
    detail: `종료일이 ${days}일 지났지만 끝나지 않았습니다.`,
    suggestion: '',
  })

const severities = ['high', 'medium', 'low']

/** Late prerequisites, people in two places at once, and what is overdue; the gravest first. */
export function findingsOf(nodes: GanttNode[], links: GanttLink[], todayText: string): ImpactFinding[] {
  const today = dateToDayIndex(todayText) ?? 0
  // Finished items go before the pairs are formed, so a prerequisite that is done can no longer be
  // late.
  const open = datedOf(nodes).filter(({ statusCategory }) => statusCategory !== 'done')
  // A prerequisite may end on the day its successor starts, and an item due today is not yet
  // overdue.
  const findings = [
    ...sequencesOf(open, links)
      .filter(([before, after]) => before.last > after.first)
      .map(latePrerequisite),
    ...overlaps(open),
    ...open.filter(({ end, last }) => end && last < today).map((node) => overdue(node, today - node.last)),
  ]
  // A dependency recorded both on the item and as a link would otherwise appear twice.
  const distinct = new Map(findings.map((finding) => [finding.id, finding]))
  // The sort is stable, so within one severity the order above remains: late, overlapping,
  // overdue.
  return [...distinct.values()].sort((a, b) => severities.indexOf(a.severity) - severities.indexOf(b.severity))
}
