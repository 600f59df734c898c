/*
 * Joins pages into one list until the caller's test is met or the signal aborts.
 */
import type { ProjectListQuery } from '~/platform/bridge/namespaces/projects'
import type { ProjectList } from '~/platform/bridge/tool-records/projects'
import { projectsApi } from '../service'
import { withPage } from './list-rules'

/** The first page and as many more as it takes. */
export async function loadPages(
  query: ProjectListQuery,
  isEnough: (list: ProjectList) => boolean,
  signal: AbortSignal,
): Promise<ProjectList> {
  let list = await projectsApi.list(query)
  // Rows already held set the skip: with 50 loaded, the next request skips 50.
  while (!isEnough(list) && !signal.aborted) list = withPage(list, await projectsApi.list({ ...query, skip: list.projects.length }))
  return list
}
