/*
 * Plays the ERP from which projects are mirrored, and makes extra projects for a larger company.
 * Both ways of adding go through addProject, which keeps the project and its channel together. The
 * map is changed in place, and its insertion order decides which project is invoiced next and
 * which serves as the model for the new order.
 */
import { nextInvoice, withLedgers } from '../../../../people/seeds/ledgers'
import { channelOfOrder } from '../../../../people/seeds/projects'
import type { Order, Project } from '../../../company/projects'
import { dayMs, seoulDay } from '../../../company/seoul-time'
import { announceChannel } from '../../../world/channels'
import type { World } from '../../../world/world'

type Projects = Map<string, Project>

const newOrder = { code: 'B2421', name: '온담호텔 부산 로비 미디어 월', client: '온담호텔', orderAmount: 168_000_000 }

function addProject(world: World, projects: Projects, order: Order) {
  const channel = channelOfOrder(order)
  // A new set of followers for each project. Copies spread from a model would otherwise share its
  // set, and following one would follow the other.
  projects.set(order.code, withLedgers({ ...order, followers: new Set([order.pm, order.manager]) }, world.now()))
  world.channels.set(channel.slug, channel)
  return channel
}

/**
 * There is no ERP here. The one played has won a new order by the first sync, and has issued one more invoice by each.
 * Answers how many projects changed.
 */
export function syncWithErp(world: World, projects: Projects): number {
  const now = world.now()
  const all = [...projects.values()]
  let changed = 0
  // Every project counts as synced, including those in which nothing changed.
  for (const project of all) project.syncedAt = now

  // The first running project receives the invoice. Once its last one is issued it leaves this
  // state, and the next sync moves on to the one behind it.
  const running = all.find(({ progress }) => progress === '진행')
  const invoice = running && nextInvoice(running, now)
  if (running && invoice) {
    running.ledgers.sales.push(invoice)
    if (!nextInvoice(running, now)) running.progress = '발행'
    changed += 1
  }

  const latest = all.at(-1)
  // The code serves as the mark that the order has already been won, so later syncs add nothing.
  // The latest project lends the fields that are not overridden.
  if (latest && !projects.has(newOrder.code)) {
    const days = { contractDate: seoulDay(now), completionDate: seoulDay(now + 120 * dayMs), createdAt: now }
    const year = Number(days.contractDate.slice(0, 4))
    const channel = addProject(world, projects, { ...latest, ...newOrder, ...days, year, progress: '예정', contract: '가수주' })
    announceChannel(world, channel, 'channel.created')
    changed += 1
  }
  return changed
}

/**
 * Fills up to count projects in total. With 3 present and a count of 5 it adds C0003 from the
 * first and C0004 from the second. The models are listed beforehand, so no copy is made from a
 * copy, and a count already reached adds nothing.
 */
export function addCopies(world: World, projects: Projects, count: number): void {
  const models = [...projects.values()]
  for (let n = projects.size; n < count; n++) {
    const model = models[n % models.length]
    if (model) addProject(world, projects, { ...model, code: `C${String(n).padStart(4, '0')}`, name: `${model.name} ${n}` })
  }
}
