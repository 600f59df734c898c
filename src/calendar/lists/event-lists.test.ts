/*
 * Checks which events the agenda and the side panel list, and in what order, with 5 March as the
 * current day.
 */
import { expect, test } from 'vitest'
import { eventAt, idsOf, march } from '../events/test-events'
import { agendaDays, eventsAround } from './event-lists'

/**
 * Deliberately not in order of start, so the expected lists also prove the sorting. 'over' ended
 * on the 4th and must appear nowhere.
 */
const events = [
  eventAt('later', '09 09:00', '09 10:00'),
  eventAt('morning', '08:00', '09:00'),
  eventAt('over', '04 09:00', '04 10:00'),
  eventAt('running', '03 22:00', '06 02:00'),
]

test('the agenda lists what is already running under its first day, and all of that day', () => {
  expect(agendaDays(events, march('15:00')).map(({ day, events }) => [day.getDate(), idsOf(events)])).toEqual([
    [5, ['running', 'morning']],
    [9, ['later']],
  ])
})

test("the side panel lists the day's events, and the next ten from that day on", () => {
  // Twelve with the same start: three earlier events take the first places of ten, which leaves
  // seven.
  const many = Array.from({ length: 12 }, (_, n) => eventAt(`far ${n}`, '20 09:00', '20 10:00'))
  const { selectedDayEvents, upcomingEvents } = eventsAround(march('00:00'), [...many, ...events])
  expect(idsOf(selectedDayEvents)).toEqual(['running', 'morning'])
  expect(idsOf(upcomingEvents)).toEqual(['running', 'morning', 'later', ...idsOf(many.slice(0, 7))])
})
