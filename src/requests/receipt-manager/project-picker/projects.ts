/*
 * Asks the server for projects and reads its JSON into typed lists, totals and facets. The dialog
 * searches with `fetchProjects`; the field uses `findProjectByCode`, which runs the same search to
 * get from a code to its project.
 */
import { createRouteClient } from '~/foundation/server/route-client'
import { booleanOf, fieldsOf, idOf, listOf, numberOf, type Read, recordOf, recordOrDefaults, textOf } from '~/platform/bridge/json-fields'

const projects = createRouteClient('/api/v1/projects')

const readProject = recordOf({ project_code: textOf, name: '', progress_status: '', pm: '' })
type PickableProject = Read<typeof readProject>

const readFacet = listOf(recordOf({ value: idOf, count: 0 }))
export type Facet = Read<typeof readFacet>

const readFacets = recordOrDefaults({ years: readFacet, progress_statuses: readFacet, contract_statuses: readFacet })

function readProjectList(value: unknown) {
  // The list may come as `projects` or as `items`; the second is read only when the first is null
  // or absent.
  const { projects, items, total, has_more, facets } = fieldsOf(value)
  return {
    projects: listOf(readProject)(projects ?? items),
    total: numberOf(total) ?? 0,
    has_more: booleanOf(has_more) ?? false,
    facets: readFacets(facets),
  }
}

interface ProjectQuery {
  search?: string
  year?: string
  progress_status?: string
  limit?: number
  skip?: number
}

export async function fetchProjects({ search, year, progress_status, limit = 100, skip = 0 }: ProjectQuery) {
  return readProjectList(await projects.get('', { query: { search, year, progress_status, limit, skip } }))
}

export async function findProjectByCode(code: string): Promise<PickableProject | undefined> {
  if (!code) return undefined
  // A search can also bring projects that merely resemble the code, so the result is compared
  // exactly. No match among these five gives undefined.
  const found = await fetchProjects({ search: code, limit: 5 })
  return found.projects.find(({ project_code }) => project_code === code)
}
