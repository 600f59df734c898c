/*
 * Serves the mirrored projects: lists and figures for employees, metrics and their AI analyses for
 * executives, and the detail and membership of a single project. Handlers check the person through
 * employee, executive or askedProject before they answer. Projects come from the world's shared
 * map, which syncing, following and the growth switch change in place. Analyses are held in memory
 * for as long as these routes live.
 */
import type { FastifyRequest } from 'fastify'
import type { MetricAnalysis } from '~/platform/bridge/tool-records/projects'
import { channelOfOrder, seedOrders } from '../../../../people/seeds/projects'
import type { Company } from '../../../../people/types'
import { type Project, projectRecord, projectsOf, sumOfRows } from '../../../company/projects'
import { hasExecutiveView, refuseGuests } from '../../../company/rights'
import { seoulDay } from '../../../company/seoul-time'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, isFields, requiredText } from '../../../request-fields'
import { isoTime } from '../../../world/iso-time'
import { analyzeMetric } from './analyses'
import { addCopies, syncWithErp } from './erp'
import { projectList } from './list'
import { metricField, projectMetrics } from './metrics'
import { noteRoutes } from './notes'
import { pickTargets } from './pick-targets'
import { projectStats } from './stats'
import { growProjects } from './switches'

/**
 * Gives each seeded order its channel. A channel already in the company under the same slug is
 * kept, and the seeded one is left out.
 */
export function seedCompany(company: Company, now: number): void {
  const taken = new Set(company.channels.map(({ slug }) => slug))
  company.channels.push(
    ...seedOrders(company.people, now)
      .map(channelOfOrder)
      .filter(({ slug }) => !taken.has(slug)),
  )
}

/** The company's projects as mirrored from the ERP: their list, figures, metrics and notes. */
export function routes(context: Context): void {
  const { app, world, asker, onSwitch } = context
  /** By metric and year, the newest first. */
  const analyses = new Map<string, MetricAnalysis[]>()

  function employee(request: FastifyRequest) {
    const person = asker(request)
    refuseGuests(person)
    return person
  }

  // Goes through employee first, so guests are turned away before the executive view is looked up.
  function executive(request: FastifyRequest) {
    const person = employee(request)
    if (!hasExecutiveView(world, person.tag)) throw new Refusal(403, '경영 지표는 경영진만 볼 수 있습니다.')
    return person
  }

  // The person is checked before the code, so a guest cannot learn from the answer whether a
  // project exists.
  async function askedProject(request: FastifyRequest): Promise<Project> {
    employee(request)
    const project = (await projectsOf(world)).get(requiredText(fieldsOf(request.params), 'code'))
    if (!project) throw new Refusal(404, '프로젝트를 찾을 수 없습니다.')
    return project
  }

  const allProjects = async () => [...(await projectsOf(world)).values()]

  async function ofAskedYear(request: FastifyRequest): Promise<Project[]> {
    const { year } = fieldsOf(request.query)
    // The year in a query is text, so the number is turned into text to compare. Without a year
    // all projects pass.
    return (await allProjects()).filter((project) => !year || String(project.year) === year)
  }

  // Reading takes the year from the query and analysing takes it from the body, but both must
  // arrive at the same key. The number 2025 and the text "2025" give the same one, and a missing
  // year becomes "all".
  const historyKey = (request: FastifyRequest, asked: unknown) => `${fieldsOf(request.params).key} ${fieldsOf(asked).year ?? 'all'}`

  // The check sits among the arguments here and in the two routes below. Arguments are evaluated
  // before the call, so a guest is refused before any list is built.
  app.get('/api/v1/projects', async (request) => projectList(world, await allProjects(), fieldsOf(request.query), employee(request)))
  app.get('/api/v1/projects/stats', async (request) => projectStats(world, await ofAskedYear(request), employee(request)))
  app.get('/api/v1/projects/pick-targets', async (request) => pickTargets(world, employee(request)))

  app.get('/api/v1/projects/years', async (request) => {
    employee(request)
    // The set leaves each year once, and the sort puts the latest first.
    return { years: [...new Set((await allProjects()).map(({ year }) => year))].sort((a, b) => b - a) }
  })

  app.get('/api/v1/projects/meta', async (request) => {
    employee(request)
    return { total: (await ofAskedYear(request)).length }
  })

  app.post('/api/v1/projects/sync', async (request) => {
    employee(request)
    const projects = await projectsOf(world)
    // The sync runs before the size is read, so the total already includes an order won by this
    // very sync.
    return { count: syncWithErp(world, projects), total: projects.size }
  })

  app.get('/api/v1/projects/sync/status', async (request) => {
    employee(request)
    // The most recent sync of any project stands for all of them.
    return { last_synced_at: isoTime(Math.max(...(await allProjects()).map(({ syncedAt }) => syncedAt))) }
  })

  app.get('/api/v1/projects/metrics', async (request) => {
    executive(request)
    return projectMetrics(await ofAskedYear(request), seoulDay(world.now()))
  })

  app.get('/api/v1/projects/metric-field', async (request) => {
    executive(request)
    // The metrics above and this breakdown take the same projects and the same Seoul day, so the
    // two rest on the same basis.
    const list = metricField(await ofAskedYear(request), requiredText(fieldsOf(request.query), 'component'), seoulDay(world.now()))
    if (!list) throw new Refusal(400, '알 수 없는 구성 항목입니다.')
    return list
  })

  app.get('/api/v1/projects/metrics/:key/analyses', async (request) => {
    executive(request)
    return { analyses: analyses.get(historyKey(request, request.query)) ?? [] }
  })

  app.post('/api/v1/projects/metrics/:key/analyze', async (request) => {
    const person = executive(request)
    const { grounds } = fieldsOf(request.body)
    // Refused before the model is asked, since there would be nothing to judge.
    if (!isFields(grounds)) throw new Refusal(400, '분석할 근거가 필요합니다.')
    const analysis = await analyzeMetric(world, grounds, person)
    const key = historyKey(request, request.body)
    // The history is read after the model has answered, with no wait before it is written. Two
    // analyses running at once are therefore both kept, the later one in front.
    analyses.set(key, [analysis, ...(analyses.get(key) ?? [])])
    return { analysis }
  })

  // Fastify prefers fixed paths to parameters, so /projects/years and the like never arrive here
  // as a code, whatever the order of registration.
  app.get('/api/v1/projects/:code', async (request) => {
    const project = await askedProject(request)
    const { ledgers } = project
    const ledgerTotals = { sales: sumOfRows(ledgers.sales), purchases: sumOfRows(ledgers.purchases), cards: sumOfRows(ledgers.cards) }
    return { project: projectRecord(world, project, asker(request)), ledgers, ledgerTotals, ledgersOk: true }
  })

  app.put('/api/v1/projects/:code/membership', async (request) => {
    const project = await askedProject(request)
    const person = asker(request)
    // Exactly true follows; anything else, a missing field included, unfollows. Repeating a
    // request changes nothing, as followers are a set.
    if (fieldsOf(request.body).mine === true) project.followers.add(person.tag)
    else project.followers.delete(person.tag)
    // Worked out after the change, so the answer shows the new membership.
    const { is_mine, is_assigned } = projectRecord(world, project, person)
    return { is_mine, is_assigned }
  })

  // The notes get the same lookup, and with it the same refusal of guests and unknown codes.
  noteRoutes(context, askedProject)
  onSwitch(growProjects, async ({ count }) => addCopies(world, await projectsOf(world), count))
}
