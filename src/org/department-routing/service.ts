import { queryText } from '~/foundation/server/route-client'
import { routePath } from '~/foundation/server/route-path'
import { fetchFromServer } from '~/foundation/server/server-request'
import { ApiError } from '~/platform/bridge/errors'
import { fieldOf, listOf, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'
import { type DepartmentRecord, readClassifyTestResult, readDepartmentList, readRoutingLog } from './records'

const loggedEntries = 30
const mostSuggestions = 10

const bodyOf = (response: Response): Promise<unknown> => response.json().catch(() => ({}))

/** Raises only when no answer arrives. A body that is no JSON counts as an empty one. */
async function departmentsRequest(method: string, path: string, body?: unknown): Promise<{ status: number; body: unknown }> {
  const request = { method, headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(body) }
  const response = await fetchFromServer(`/api/v1/departments${path}`, request)
  return { status: response.status, body: await bodyOf(response) }
}

/** These screens tell a refusal by its status alone. */
async function ask(method: string, path: string, sent?: unknown): Promise<unknown> {
  const { status, body } = await departmentsRequest(method, path, sent)
  if (status < 200 || status > 299) throw new ApiError(`HTTP ${status}`, status, body)
  return body
}

/** Nothing where no answer arrived. */
export const refusalStatus = (failure: unknown) => (failure instanceof ApiError ? failure.status : undefined)

export const departmentsApi = {
  list: async () => readDepartmentList(await ask('GET', '')),
  create: (department: DepartmentRecord) => ask('POST', '', department),
  update: ({ slug, ...fields }: DepartmentRecord) => ask('PATCH', routePath`/${slug}`, fields),
  deactivate: (slug: string) => ask('DELETE', routePath`/${slug}`),
  classify: async (text: string) => readClassifyTestResult(await ask('POST', '/classify-test', { text, channel_slug: 'test' })),
  log: async () => readRoutingLog(await ask('GET', `/routing-log?limit=${loggedEntries}`)),
}

const readUser = recordOf({ user_tag: textOf, display_name: '' })

/** Through the host where it can search, else from the server itself. */
export async function searchMembers(text: string): Promise<Read<typeof readUser>[]> {
  const found: unknown = await api.searchUsers?.(text, mostSuggestions)
  if (Array.isArray(found)) return listOf(readUser)(found)
  const response = await fetchFromServer(`/api/v1/devices/search${queryText({ q: text, limit: mostSuggestions })}`)
  return fieldOf('users', listOf(readUser))(await bodyOf(response))
}
