/*
 * Prepares the channel in which weekly reports appear and wires up the routes around them. The
 * channel goes into the company's data first; the seeded reports are offered only if the world has
 * it. Summaries take from the GitHub routes whether the asking person is connected.
 */
import type { Company } from '../../../../people/types'
import { isEmployee } from '../../../company/accounts'
import { dayMs } from '../../../company/seoul-time'
import type { Context } from '../../../context'
import { fieldsOf } from '../../../request-fields'
import { sharedSeedsOf } from '../../shell/shared-plugin-data'
import { githubRoutes } from './github'
import { reportsChannel, seedReports } from './seed'
import { summarize } from './summarize'

export function seedCompany(company: Company, now: number): void {
  const createdAt = now - 80 * dayMs
  // The sort order is read before the push below, so the channel comes after the existing ones.
  // Each employee gets a copy of this object, so changing one membership leaves the others alone.
  const membership = { joinedAt: createdAt, lastReadAt: now, sortOrder: company.channels.length }
  company.channels.push({
    slug: reportsChannel,
    name: reportsChannel,
    description: '제출한 주간보고가 올라옵니다.',
    visibility: 'public',
    historyVisibility: 'full',
    tags: [],
    createdBy: 'yerin.shin',
    createdAt,
    defaultSubscribe: false,
    defaultPriority: 'normal',
    members: new Map(company.people.filter(isEmployee).map(({ tag }) => [tag, { ...membership }])),
  })
}

/** The reports themselves are plugin data; the server only drafts them. */
export function routes(context: Context): void {
  const { app, world, asker } = context
  const loginOf = githubRoutes(context)
  sharedSeedsOf(world).set('weekly-report', () => (world.channels.has(reportsChannel) ? seedReports(world) : []))

  app.post('/api/v1/weekly-report/summarize', async (request) => {
    const person = asker(request)
    // The connection is looked up on each request, so a disconnect counts from the next summary
    // on.
    return summarize(world, person, loginOf(person.tag) !== undefined, fieldsOf(request.body))
  })
}
