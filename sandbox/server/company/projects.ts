import type { Person } from '../../people/types'
import { isoTime } from '../world/iso-time'
import { perWorld } from '../world/per-world'
import { nameOf } from '../world/records'
import type { World } from '../world/world'

export type ProgressStatus = '예정' | '진행' | '발행' | '완료' | '취소'
type ContractStatus = '작성완료' | '직계약' | '가수주'

/** An invoice, a purchase or a card expense. */
export interface LedgerRow {
  day: string
  title: string
  /** In won. */
  amount: number
  paid: boolean
}

type Ledgers = Record<'sales' | 'purchases' | 'cards', LedgerRow[]>

/** An order of a client, as the ERP knows it. People are named by their tags, days as "2026-03-05". */
export interface Project {
  code: string
  name: string
  /** The business year. */
  year: number
  progress: ProgressStatus
  contract: ContractStatus
  client: string
  manager: string
  pm: string
  /** Who won the order. */
  orderManager: string
  /** In won. */
  orderAmount: number
  contractDate: string
  /** As planned. */
  completionDate: string
  createdAt: number
  /** Who has it among "my projects". */
  followers: Set<string>
  /** What it may cost; 0 until that is planned. */
  budget: number
  ledgers: Ledgers
  /** When it was last taken over from the ERP. */
  syncedAt: number
}

/** A project before its money is known. */
export type Order = Omit<Project, 'budget' | 'ledgers' | 'syncedAt'>

/** By code. */
export const projectsOf = perWorld(async (world): Promise<Map<string, Project>> => {
  const [{ seedOrders }, { withLedgers }] = await Promise.all([import('../../people/seeds/projects'), import('../../people/seeds/ledgers')])
  return new Map(seedOrders([...world.people.values()], world.now()).map((order) => [order.code, withLedgers(order, world.now())]))
})

export const sumOfRows = (rows: LedgerRow[]) => rows.reduce((sum, { amount }) => sum + amount, 0)

/** A project's money is nothing but the sums of its ledgers. Card expenses count as purchases. */
export function figuresOf({ ledgers }: Project) {
  const costs = [...ledgers.purchases, ...ledgers.cards]
  const [sales, purchase] = [sumOfRows(ledgers.sales), sumOfRows(costs)]
  const openSum = (rows: LedgerRow[]) => sumOfRows(rows.filter(({ paid }) => !paid))
  return { sales, purchase, profit: sales - purchase, receivable: openSum(ledgers.sales), unpaid: openSum(costs) }
}

/** Whether the code, the name, the client or one of the two people in charge holds the text. */
export function matchesSearch(world: World, project: Project, search: string): boolean {
  const texts = [project.code, project.name, project.client, nameOf(world, project.manager), nameOf(world, project.pm)]
  return texts.some((text) => text.toLowerCase().includes(search.trim().toLowerCase()))
}

/** The project as it is sent to somebody. It names its channel only where there is one to open. */
export function projectRecord(world: World, project: Project, reader: Person) {
  const { sales, purchase, profit, receivable } = figuresOf(project)
  return {
    project_code: project.code,
    channel_slug: world.channels.get(`project-${project.code}`)?.slug,
    name: project.name,
    year: project.year,
    year_label: `${project.year}년`,
    progress_status: project.progress,
    contract_status: project.contract,
    client: project.client,
    manager: nameOf(world, project.manager),
    pm: nameOf(world, project.pm),
    order_manager: nameOf(world, project.orderManager),
    order_amount: project.orderAmount,
    current_sales: sales,
    current_purchase: purchase,
    current_profit: profit,
    profit_rate: sales > 0 ? profit / sales : null,
    receivable,
    contract_date: project.contractDate,
    completion_date: project.completionDate,
    invoice_date: project.ledgers.sales.at(-1)?.day ?? '',
    is_mine: project.followers.has(reader.tag),
    is_assigned: [project.manager, project.pm].includes(reader.tag),
    last_synced_at: isoTime(project.syncedAt),
    created_at: isoTime(project.createdAt),
  }
}
