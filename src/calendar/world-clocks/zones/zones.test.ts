/*
 * Checks the zone helpers with fixed instants of 2026: what time it is in a zone, how lanes and
 * groups are made of clocks, and which zones a search finds. The tests pretend that the machine
 * stands in Seoul, so day offsets and shared hours are counted from there, save for one that moves
 * to New York.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { instantAt } from '../board/day-axis'
import { searchTimeZones } from './catalogue'
import { groupByZone, useWorldClockLanes as lanesOf } from './lanes'
import { timeInZone } from './zone-time'

const seoul = (time: string) => Date.parse(`2026-${time}+09:00`)
const clock = (timeZone: string, label = '', userTag?: string) => ({ id: label, label, timeZone, emoji: '', userTag })

beforeEach(() => void vi.stubEnv('TZ', 'Asia/Seoul'))

// For example, 13:59 on 15 January in Seoul is 04:59 UTC, which is 23:59 on the 14th in New York,
// hence the day offset of -1. An unknown zone must not throw: it gives midnight and an empty
// offset label.
test.each([
  ['Asia/Seoul', '01-15T00:30:59', '00:30', 0, 'UTC+9', 'sleeping'],
  ['America/New_York', '01-15T13:59', '23:59', -1, 'UTC-5', 'sleeping'],
  ['America/New_York', '07-15T22:00', '09:00', 0, 'UTC-4', 'work'],
  ['Asia/Kolkata', '01-15T21:30', '18:00', 0, 'UTC+5:30', 'evening'],
  ['Pacific/Auckland', '01-15T23:00', '03:00', 1, 'UTC+13', 'sleeping'],
  ['UTC', '01-15T16:00', '07:00', 0, 'UTC', 'morning'],
  ['Mars/Olympus', '01-15T12:00', '00:00', 0, '', 'sleeping'],
])('%s at %s in Seoul', (zone, instant, time, dayOffset, offsetLabel, phase) => {
  expect(timeInZone(zone, seoul(instant))).toMatchObject({ time, dayOffset, offsetLabel, phase })
})

test("a lane follows its zone's summer time, and a zone with my time has none", () => {
  const clocks = [clock('Asia/Tokyo'), clock('Europe/Warsaw')]
  // Each cell becomes its first letter, and an empty one a dot, so a lane reads as 24 hours of the
  // Seoul day.
  const drawn = (now: number) => lanesOf(clocks, now).lanes.map(({ cells }) => cells.map((cell) => cell[0] ?? '.').join(''))
  expect(drawn(seoul('01-15T12:00'))).toEqual(['ww...............bwwwwww'])
  // Warsaw is seven hours behind in July rather than eight, so its 09:00 falls on cell 16 instead
  // of 17.
  expect(drawn(seoul('07-15T12:00'))).toEqual(['w...............bbwwwwww'])
})

test('a group is named by its last labelled region, never by an employee', () => {
  const paris = 'Europe/Paris'
  // The id repeats the label, so memberIds can be read as labels. The last Paris clock has none
  // and must not take the name away from '지사'.
  const clocks = [clock(paris, '본사'), clock('Asia/Ho_Chi_Minh', '아라', 'ara'), clock(paris, '지사'), clock(paris)]
  expect(groupByZone(clocks)).toMatchObject([
    { label: '지사', emoji: '🇫🇷', memberIds: ['본사', '지사', ''] },
    { label: 'Ho Chi Minh', employees: [{ userTag: 'ara' }] },
  ])
})

test('the marker keeps to the hours of the axis on a day when the clocks change', () => {
  vi.stubEnv('TZ', 'America/New_York')
  const day = Date.parse('2026-03-08T15:00Z')
  // This day has 23 hours. Half of the elapsed time would be 12:30, so position 50 has to follow
  // the clock's hours instead.
  expect([50, 100].map((position) => timeInZone('America/New_York', instantAt(position, day)).time)).toEqual(['12:00', '00:00'])
})

test('zones are found by Korean and English words, those of the catalogue first', () => {
  expect(searchTimeZones('조지아')).toEqual(['America/New_York'])
  expect(searchTimeZones(' Buenos Aires')[0]).toMatch(/Buenos_Aires$/)
  expect(searchTimeZones('usa').slice(0, 2)).toEqual(['America/New_York', 'America/Chicago'])
  expect([searchTimeZones('a').length, searchTimeZones(' ').length]).toEqual([14, 18])
})
