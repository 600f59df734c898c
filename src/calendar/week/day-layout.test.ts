/*
 * Checks how a day's events are shared out over columns, overflow box and all-day lane, with 44 px
 * to the hour. Events are written as short time ranges, which also serve as their ids.
 */
import { expect, test } from 'vitest'
import { spanOf } from '../events/spans'
import { eventAt, idsOf, march } from '../events/test-events'
import { allDayEvents, layoutDayEvents } from './day-layout'

/**
 * A bare time is on the day laid out; 04 before it means the day before, 06 the day after.
 */
const spans = (times: string[]) => times.map((range) => spanOf(eventAt(range, range.split('-')[0] ?? '', range.split('-')[1] ?? '')))
const layoutOf = (times: string[]) => layoutDayEvents(march('00:00'), spans(times), 44)

test.each([
  ['a column is used again', ['10:00-11:00', '09:00-10:00', '09:30-10:30'], ['0/2', '1/2', '0/2']],
  ['touching events are each full width', ['09:00-10:00', '10:00-11:00'], ['0/1', '0/1']],
  ['three stand side by side', ['09:00-10:00', '09:00-10:00', '09:00-10:00'], ['0/3', '1/3', '2/3']],
  ['what ends at midnight is not on the next day', ['04 22:00-00:00'], []],
])('%s', (_, times, columns) => {
  // Blocks come in order of start, not of input: in the first case 09:00, 09:30, 10:00, the last
  // taking column 0 again.
  const { placed, overflow } = layoutOf(times)
  expect(placed.map(({ col, cols }) => `${col}/${cols}`)).toEqual(columns)
  expect(overflow).toEqual([])
})

test('from the fourth event on, the third column is one box over all that is hidden', () => {
  const { placed, overflow } = layoutOf(['09:00-12:00', '09:00-12:00', '09:30-11:30', '10:00-11:00'])
  expect(placed.map(({ col, cols }) => `${col}/${cols}`)).toEqual(['0/3', '1/3'])
  // The box runs from the earliest hidden start, 09:30, to the latest hidden end, 11:30.
  expect(overflow).toMatchObject([{ hiddenCount: 2, top: 9.5 * 44, height: 2 * 44, sample: { id: '09:30-11:30' } }])
})

test.each([
  ['09:00-09:05', 9 * 44, 16],
  ['04 22:00-02:00', 0, 2 * 44],
  ['22:00-06 02:00', 22 * 44, 2 * 44],
])('%s is drawn from %d px, %d px high', (times, top, height) => {
  // Five minutes would be 3.67 px and are raised to 16. Height is a difference of two products, so
  // it is compared loosely.
  expect(layoutOf([times]).placed).toMatchObject([{ top, height: expect.closeTo(height) }])
})

test('a timed event of a day or more stands both in the lane and in the grid', () => {
  // The first lasts 26 hours, the second one hour.
  const times = ['04 09:00-11:00', '13:00-14:00']
  expect(idsOf(allDayEvents(march('00:00'), spans(times)))).toEqual(['04 09:00-11:00'])
  expect(layoutOf(times).placed).toHaveLength(2)
})
