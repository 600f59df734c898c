/*
 * Turns the given projects into one page of records with counts beside it. The projects are put in
 * code order, narrowed by the followers switch, the three field filters and the search, sorted by
 * the wanted order and only then cut. So total and has_more speak of the whole filtered list,
 * while my_count and the facets ignore the filters.
 */
import type { Person } from '../../../../people/types'
import { matchesSearch, type Project, projectRecord } from '../../../company/projects'
import { type Fields, limitOf, textOf } from '../../../request-fields'
import type { World } from '../../../world/world'

type Comparison = (a: Project, b: Project) => number

const byCode: Comparison = (a, b) => a.code.localeCompare(b.code)
const byAmount: Comparison = (a, b) => a.orderAmount - b.orderAmount

/** A leading "-" means descending. */
function orderOf(sort = '-project_code'): Comparison {
  // An unknown sort field falls back to the code.
  const ascending = sort.endsWith('order_amount') ? byAmount : byCode
  return sort.startsWith('-') ? (a, b) => ascending(b, a) : ascending
}

/** The values that occur, each with how often. */
function facetOf<Value>(values: Value[]): { value: Value; count: number }[] {
  return [...new Set(values)].map((value) => ({ value, count: values.filter((other) => other === value).length }))
}

/** Searched, filtered and paged. The facets are those of all projects. */
export function projectList(world: World, projects: Project[], query: Fields, person: Person) {
  // This copy leaves the caller's array as it was. Because sorting is stable, projects of equal
  // amount later keep this descending code order.
  const all = projects.toSorted(orderOf())
  const mine = all.filter(({ followers }) => followers.has(person.tag))
  // A missing or empty query value lets everything through. Years are compared as text, since a
  // query holds no numbers.
  const fits = (name: string, value: string | number) => !query[name] || query[name] === String(value)
  const found = (query.mine === '1' ? mine : all)
    .filter(({ year, progress, contract }) => fits('year', year) && fits('progress_status', progress) && fits('contract_status', contract))
    .filter((project) => matchesSearch(world, project, textOf(query.search) ?? ''))
    .sort(orderOf(textOf(query.sort)))
  // A skip that is negative or no number starts at 0. If end then comes to 150 and exactly 150
  // were found, has_more is false.
  const start = Math.max(Number(query.skip) || 0, 0)
  const end = start + limitOf(query.limit, 100, 1000)
  return {
    projects: found.slice(start, end).map((project) => projectRecord(world, project, person)),
    total: found.length,
    my_count: mine.length,
    has_more: end < found.length,
    facets: {
      years: facetOf(all.map(({ year }) => year)),
      progress_statuses: facetOf(all.map(({ progress }) => progress)),
      contract_statuses: facetOf(all.map(({ contract }) => contract)),
    },
  }
}
