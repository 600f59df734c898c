/*
 * Holds the English explanation of each project metric: what it means, its formula, the fields
 * that go into it and the limits of its ratings. It is plain data keyed by metric, and
 * metricGlossaryFor takes an entry from it when the locale is 'en'. Nothing here is calculated or
 * compared: a metric arrives with its own status, so editing a limit in a bench text changes no
 * rating. When a calculation or a limit changes elsewhere, the matching texts must be edited by
 * hand to stay true.
 */
import type { MetricKey } from '../catalogue'
import type { GlossaryEntry } from './entry'

/**
 * The Record type makes the compiler demand an entry for every MetricKey, on which the lookup
 * without a fallback relies. Bench limits read from left to right, and the first that holds
 * counts: a gross margin of 10% misses 15% but reaches 8%, so it is Watch. dso is receivableRatio
 * in days: 20% gives 0.2 × 365 = 73 days, Good as a ratio but Watch as days. bookToBill and
 * revenueRecognition are reciprocals, so 1.25 goes with 80%. Ten equal clients give a
 * customerConcentration of 10 × 0.1² = 0.10, which is Good.
 */
export const metricGlossaryEn: Record<MetricKey, GlossaryEntry> = {
  grossMargin: {
    def: 'Profit left after costs, as a % of revenue. Higher means you keep more.',
    formula: 'Total current profit ÷ total current revenue',
    data: 'Sums every project’s current profit and current revenue, then divides.',
    bench: 'Good ≥ 15% · Watch ≥ 8% · Risk < 8%',
  },
  costRatio: {
    def: 'The share of revenue spent on costs. Lower means you keep more.',
    formula: 'Total current purchases ÷ total current revenue',
    data: 'Sums every project’s current purchases and current revenue, then divides.',
    bench: 'Good ≤ 80% · Watch ≤ 90% · Risk > 90%',
  },
  backlog: {
    def: 'Work under contract that is not revenue yet. More means a safer future.',
    formula: 'Σ(order amount − current revenue); coverage = backlog ÷ (revenue ÷ 12)',
    data: 'For each project that is not cancelled, takes the order amount less current revenue, and sums the positive remainders.',
    bench: 'Good ≥ 6 months · Watch ≥ 3 months · Risk < 3 months',
  },
  bookToBill: {
    def: 'Work won against work billed. Above 1, work is piling up.',
    formula: 'Total order amount ÷ total current revenue',
    data: 'Sums every project’s order amount and current revenue, then divides.',
    bench: 'Good ≥ 1.0 · Watch ≥ 0.85 · Risk < 0.85',
  },
  revenueRecognition: {
    def: 'The share of orders already recognized as revenue. Higher means projects are nearer their end.',
    formula: 'Total current revenue ÷ total order amount',
    data: 'Sums every project’s current revenue and order amount, then divides.',
    bench: 'Informational — it moves with the stages that projects are in.',
  },
  dso: {
    def: 'How many days revenue takes, on average, to arrive as cash. Shorter is better.',
    formula: 'Total receivables ÷ total current revenue × 365',
    data: 'Sums every project’s receivable and current revenue, divides, and converts to days of a year.',
    bench: 'Good ≤ 50 days · Watch ≤ 75 days · Risk > 75 days (late collection = cash risk)',
  },
  collectionRate: {
    def: 'Share of billed amounts actually collected.',
    formula: 'Deposited ÷ (deposited + receivable)',
    data: 'Needs a populated “deposited” field; currently empty, so shown as Info (N/A).',
    bench: 'Good ≥ 80% · Watch ≥ 60% · Risk < 60%',
  },
  receivableRatio: {
    def: 'The share of revenue not yet paid. Lower means less cash is tied up.',
    formula: 'Total receivables ÷ total current revenue',
    data: 'Sums every project’s receivable and current revenue, then divides.',
    bench: 'Good ≤ 30% · Watch ≤ 50% · Risk > 50%',
  },
  netWorkingCapital: {
    def: 'What you are owed less what you owe. The larger it is, the more cash the company advances.',
    formula: 'Total receivables − total payables',
    data: 'Sums every project’s receivable and payable, then subtracts.',
    bench: 'Informational — read the trend rather than the level.',
  },
  customerConcentration: {
    def: 'How much revenue rests on a few clients, from 0 to 1. Lower means it is spread more evenly.',
    formula: 'Σ(client’s revenue ÷ total revenue)²',
    data: 'Sums current revenue by client, then adds up the squares of the shares.',
    bench: 'Good < 0.15 · Watch < 0.25 · Risk ≥ 0.25 (common US antitrust norm)',
  },
  topClientShare: {
    def: 'The largest client’s share of revenue. Lower means less dependence on one client.',
    formula: 'Largest client’s revenue ÷ total revenue',
    data: 'Sums current revenue by client and divides the largest by the total.',
    bench: 'Good < 30% · Watch < 50% · Risk ≥ 50%',
  },
  cancellationRate: {
    def: 'The share of projects that were cancelled. Lower means sounder orders.',
    formula: 'Cancelled projects ÷ all projects',
    data: 'Counts the projects whose progress status is “취소” and divides by all.',
    bench: 'Good ≤ 5% · Watch ≤ 10% · Risk > 10%',
  },
  overdueProjects: {
    def: 'Projects that should have ended and have not. Fewer is better.',
    formula: 'Unfinished projects with due date < today',
    data: 'Counts the projects in status “진행”, “예정” or “기성” whose due date is before today.',
    bench: 'Good 0 · Watch ≤ 3 · Risk > 3',
  },
  executionRate: {
    def: 'Actual cost against the budget (exec price). Above 100% is over budget.',
    formula: 'Total current purchases ÷ total exec price',
    data: 'Over the projects with a budget, sums current purchases and exec price, then divides.',
    bench: 'Good ≤ 100% · Watch ≤ 110% · Risk > 110%',
  },
  overBudgetProjects: {
    def: 'Projects whose actual cost has passed their budget. Fewer is better.',
    formula: 'Projects with current purchases > exec price',
    data: 'Counts the projects with a budget whose current purchases exceed it.',
    bench: 'Good 0 · Watch ≤ 3 · Risk > 3',
  },
}
