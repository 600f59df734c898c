/*
 * Invents the company's orders, oldest first, and the channel that belongs to each. `seedOrders`
 * shuffles every pairing of a client's site with a kind of work, keeps the first 60, and dates
 * them back from now by their place in the list. `progressOf` derives the state from those dates,
 * and `pickFrom` finds the people in charge. One order is overwritten with the fixed facts of
 * `seaMuseum`.
 */
import { addDays, toYmd } from '~/foundation/dates/local-days'
import { isEmployee } from '../../server/company/accounts'
import type { Order, ProgressStatus } from '../../server/company/projects'
import { clients } from '../clients'
import { createDice, type Dice } from '../dice'
import type { Channel, Person } from '../types'

const firstNumber = 2361
const count = 60
/** An order comes in about every three weeks, so that the projects reach back into a fourth year. */
const daysBetweenOrders = 21
const works = ['안내 화면 구축', '미디어 월', '길찾기 키오스크', '콘텐츠 개편', '화면 교체', '연간 유지보수']

/** The project that the company's conversations speak of. */
const seaMuseum = {
  code: 'B2417',
  name: '강릉 바다박물관 상설전',
  client: '강릉 바다박물관',
  progress: '진행',
  contract: '작성완료',
  orderAmount: 384_000_000,
} satisfies Partial<Order>

/**
 * The order of the checks matters: a cancelled order stays so whatever its dates, and a new one is
 * planned before its deadline is looked at.
 */
function progressOf(place: number, daysSinceOrder: number, daysLeft: number): ProgressStatus {
  // Cancels places 3, 20, 37 and 54.
  if (place % 17 === 3) return '취소'
  if (daysSinceOrder < 30) return '예정'
  // Some run late.
  if (daysLeft > 0 || (daysLeft > -120 && place % 3 === 0)) return '진행'
  // At 100 days past the deadline, place 30 is still running because it divides by 3, while place
  // 31 is complete. At 40 days past, place 31 is only invoiced.
  return daysLeft > -90 ? '발행' : '완료'
}

/**
 * Falls back to all employees when the teams have nobody, so the list must hold at least one
 * employee.
 */
function pickFrom(teams: string[], employees: Person[], dice: Dice): string {
  const ofTeams = employees.filter(({ team }) => teams.includes(team))
  return dice.pick(ofTeams.length > 0 ? ofTeams : employees).tag
}

/** The oldest first. */
export function seedOrders(people: Person[], now: number): Order[] {
  const dice = createDice('projects')
  const employees = people.filter(isEmployee)
  const orders = clients.flatMap(({ name, sites }) =>
    sites.flatMap((site) => works.map((work) => ({ client: name, name: `${site} ${work}` }))),
  )

  // The 60 orders need at least ten sites, with six works each. With fewer the list would stop
  // short of the newest places.
  return dice
    .shuffle(orders)
    .slice(0, count)
    .map((order, place): Order => {
      const code = `B${firstNumber + place}`
      const isSeaMuseum = code === seaMuseum.code
      // Place 0 lies 1242 to 1251 days back and place 59 only 3 to 12. The random part varies by 9
      // days at most, less than the 21 between orders, so the order in time holds.
      const daysSinceOrder = (count - 1 - place) * daysBetweenOrders + dice.between(3, 12)
      const daysLeft = dice.between(90, 270) - daysSinceOrder
      const orderedAt = addDays(now, -daysSinceOrder)
      const progress = progressOf(place, daysSinceOrder, daysLeft)
      // With a single candidate, the museum's project manager is the first employee, even if they
      // are in another team.
      const planners = isSeaMuseum ? employees.slice(0, 1) : employees
      const pm = pickFrom(['기획'], planners, dice)
      const manager = pickFrom(['현장운영', '개발', '디자인'], employees, dice)
      return {
        ...order,
        code,
        year: orderedAt.getFullYear(),
        progress,
        contract: progress === '예정' ? '가수주' : dice.pick(['작성완료', '작성완료', '직계약'] as const),
        manager,
        pm,
        orderManager: pickFrom(['영업'], employees, dice),
        orderAmount: dice.between(24, 520) * 500_000,
        contractDate: toYmd(orderedAt),
        completionDate: toYmd(addDays(now, daysLeft)),
        createdAt: orderedAt.getTime(),
        followers: new Set([pm, manager]),
        ...(isSeaMuseum && seaMuseum),
      }
    })
}

/** Open to every employee, who joins it by opening the project. */
export function channelOfOrder({ code, name, client, pm, createdAt }: Order): Channel {
  // The slug comes from the code, as in `project-B2417`, so works with similar names stay apart.
  return {
    slug: `project-${code}`,
    name,
    description: client,
    kind: 'project',
    visibility: 'public',
    historyVisibility: 'full',
    tags: [],
    createdBy: pm,
    createdAt,
    defaultSubscribe: false,
    defaultPriority: 'normal',
    members: new Map(),
  }
}
