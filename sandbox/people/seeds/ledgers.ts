import type { LedgerRow, Order, Project } from '../../server/company/projects'
import { dayMs, hourMs, seoulDay } from '../../server/company/seoul-time'
import { createDice } from '../dice'

/** In percent of the order. */
const instalments = [
  ['선금', 30],
  ['중도금', 40],
  ['잔금', 30],
] as const
/** In percent of the whole cost. */
const purchases = [
  ['디스플레이 장비', 50],
  ['콘텐츠 제작 외주', 25],
  ['설치 공사', 23],
] as const
const cardExpenses = [
  ['현장 출장', 1.2],
  ['소모 자재', 0.8],
] as const

const shareOf = (won: number, percent: number) => Math.round((won * percent) / 100_000) * 1000

/** The invoice that is due next; none once the whole order is invoiced. */
export function nextInvoice({ orderAmount, ledgers }: Project, now: number): LedgerRow | undefined {
  const next = instalments[ledgers.sales.length]
  return next && { day: seoulDay(now), title: next[0], amount: shareOf(orderAmount, next[1]), paid: false }
}

/** Books what an order has earned and cost so far, by how far it has come. */
export function withLedgers(order: Order, now: number): Project {
  const dice = createDice(order.code)
  const steps = { 예정: 0, 취소: 0, 진행: dice.between(1, 2), 발행: 3, 완료: 3 }[order.progress]
  const budget = steps === 0 ? 0 : shareOf(order.orderAmount, dice.between(74, 88))
  // Every ninth costs more than was planned.
  const cost = shareOf(budget, Number(order.code.slice(1)) % 9 === 0 ? dice.between(106, 124) : dice.between(88, 99))
  const spanMs = Math.max(dayMs, Math.min(now, Date.parse(order.completionDate)) - order.createdAt)

  const rowsOf = (plan: readonly (readonly [string, number])[], whole: number, isOnAccount: boolean): LedgerRow[] =>
    plan.slice(0, steps).map(([title, percent], step) => ({
      day: seoulDay(order.createdAt + (spanMs * (step + 1)) / steps),
      title,
      amount: shareOf(whole, percent),
      paid: !isOnAccount || order.progress === '완료' || step < steps - 1,
    }))

  const ledgers = {
    sales: rowsOf(instalments, order.orderAmount, true),
    purchases: rowsOf(purchases, cost, true),
    cards: rowsOf(cardExpenses, cost, false),
  }
  return { ...order, budget, ledgers, syncedAt: now - 3 * hourMs }
}
