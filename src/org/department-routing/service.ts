/*
 * Holds the server calls for departments and the search for people to put in them. Answers with
 * data pass through the readers of the records, while writes return the text of the answer.
 * Failures are thrown to the caller, which can get the HTTP status from refusalStatus.
 */
import { mostColleagues, searchColleagues } from '~/foundation/people-search/search-colleagues'
import { answerText } from '~/foundation/server/answer-text'
import { createRouteClient } from '~/foundation/server/route-client'
import { routePath } from '~/foundation/server/route-path'
import { ApiError } from '~/platform/bridge/errors'
import { fieldOf, listOf, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'
import { type DepartmentRecord, readClassifyTestResult, readDepartmentList, readRoutingLog } from './records'

const loggedEntries = 30

/** These screens tell a refusal by its status alone. */
const departments = createRouteClient('/api/v1/departments', ({ status }) => `HTTP ${status}`)
const devices = createRouteClient('/api/v1/devices')

/** Nothing where no answer arrived. */
export const refusalStatus = (failure: unknown) => (failure instanceof ApiError ? failure.status : undefined)

/** What a write answers is told by its status alone. */
const write = async (...request: Parameters<typeof departments.send>) => answerText(await departments.send(...request))

export const departmentsApi = {
  list: () => departments.get('', { read: readDepartmentList }),
  create: (department: DepartmentRecord) => write('POST', '', { body: department }),
  // The slug goes into the path and is left out of the body, so an update cannot rename a
  // department. create sends the whole record, slug included.
  update: ({ slug, ...fields }: DepartmentRecord) => write('PATCH', routePath`/${slug}`, { body: fields }),
  deactivate: (slug: string) => write('DELETE', routePath`/${slug}`),
  // A trial text is always sent as if from the channel 'test'.
  classify: (text: string) => departments.post('/classify-test', { body: { text, channel_slug: 'test' }, read: readClassifyTestResult }),
  log: () => departments.get('/routing-log', { query: { limit: loggedEntries }, read: readRoutingLog }),
}

/**
 * A person without a display name gets an empty one, and the picker then shows the tag instead.
 */
const readUser = recordOf({ user_tag: textOf, display_name: '' })

/** Through the host where it can search, else from the server itself. */
export async function searchMembers(text: string): Promise<Read<typeof readUser>[]> {
  const found: unknown = await searchColleagues(text)
  // The host's answer is untyped, so it goes through the same reader as the server's and both ways
  // return the same shape. Anything but an array leads to the server search.
  if (Array.isArray(found)) return listOf(readUser)(found)
  return devices.get('/search', { query: { q: text, limit: mostColleagues }, read: fieldOf('users', listOf(readUser)) })
}
