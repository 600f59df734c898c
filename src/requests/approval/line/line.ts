import type { LineStep } from '~/platform/bridge/tool-records/approvals'

/** A row of the line editor. */
export interface ApprovalLineEntry extends Omit<LineStep, 'order'> {
  /** Acts at the same time as the row above. */
  parallel: boolean
}

const inOrder = <Step extends LineStep>(steps: readonly Step[]): Step[] => steps.toSorted((a, b) => a.order - b.order)

export const approverName = (step: Omit<LineStep, 'order'>): string => step.approver_name || step.approver_tag

export function stepsToLine(steps: readonly LineStep[]): ApprovalLineEntry[] {
  return inOrder(steps).map(({ order, ...approver }, place, sorted) => ({
    ...approver,
    approver_name: approverName(approver),
    parallel: order === sorted[place - 1]?.order,
  }))
}

/** Orders count from 1 without gaps. The first row has nothing to be parallel to. */
export function lineToSteps(line: readonly ApprovalLineEntry[]): LineStep[] {
  let order = 0
  return line.map(({ parallel, ...approver }, place) => {
    if (place === 0 || !parallel) order += 1
    return { order, ...approver }
  })
}

/** Those who act at the same time, in the order of their turns. */
export function groupSteps<Step extends LineStep>(steps: readonly Step[]): { order: number; steps: Step[] }[] {
  const orders = new Set(inOrder(steps).map(({ order }) => order))
  return [...orders].map((order) => ({ order, steps: steps.filter((step) => step.order === order) }))
}

/** Swaps a row with its neighbour, if it has one on that side. */
export function moveRow(line: ApprovalLineEntry[], place: number, by: 1 | -1): ApprovalLineEntry[] {
  const [row, neighbour] = [line[place], line[place + by]]
  return row && neighbour ? line.with(place, neighbour).with(place + by, row) : line
}
