/*
 * Plays the computer that sends frames to a printer, and checks which labels come out and which
 * faults are noted. `setUp` connects the two on a clock that only `pass` moves, and the commands
 * of `upToRows` bring the printer to where it takes rows.
 */
import { expect, test } from 'vitest'
import { writeFrame } from './frames'
import { createPrinter } from './played-printer'

/** A printer on a clock that the test moves. */
function setUp() {
  let now = 0
  let tasks: { time: number; task(): unknown }[] = []
  const clock = {
    now: () => now,
    at(time: number, task: () => unknown) {
      const entry = { time, task }
      tasks.push(entry)
      return () => {
        tasks = tasks.filter((other) => other !== entry)
      }
    },
  }
  const traits = { id: 'a', name: 'P', type: Buffer.of(5), serial: 'S', heartbeat: { length: 13, firstReading: 9 }, power: 2 }
  const printer = createPrinter(traits, clock)
  const heard: string[] = []
  printer.connect({ hear: (frame) => heard.push(frame.toString('hex')), loseLink: () => heard.push('lost') })
  return {
    printer,
    heard,
    say: (type: number, payload: string) => printer.receive(writeFrame({ type, payload: Buffer.from(payload, 'hex') })),
    pass(ms: number) {
      now += ms
      // `now` already stands at the end, so a copy that plans the next one does so from there: one
      // pass, however long, brings out one copy at most.
      for (let due = tasks.find(({ time }) => time <= now); due; due = tasks.find(({ time }) => time <= now)) {
        tasks = tasks.filter((other) => other !== due)
        due.task()
      }
    },
  }
}

/**
 * The order counts: density 3, then a page of 2 rows by 10 dots (`000a`), in 2 copies.
 */
const upToRows: [number, string][] = [
  [33, '03'],
  [35, '01'],
  [1, '01'],
  [3, '01'],
  [19, '0002000a'],
  [21, '0002'],
]

test('copies come out one after the other, while there is paper', () => {
  const { printer, say, pass } = setUp()
  for (const [type, payload] of upToRows) say(type, payload)
  // Row 0: after its place and mark, `ffc0` is ten black dots and six zeros that fill the last
  // byte.
  say(133, '000000000001ffc0')
  say(133, '0001000000010000')
  // The end of a page is refused until 130 ms after the last row.
  pass(200)
  say(227, '01')
  pass(800)
  printer.setPaper(false)
  // The second copy falls due without paper and plans no other, so `setPaper(true)` has to start
  // the copying again.
  pass(5000)
  expect(printer.labels).toEqual([{ density: 3, rows: ['1111111111', '0000000000'] }])
  printer.setPaper(true)
  pass(800)
  expect(printer.labels).toHaveLength(2)
  expect(printer.faults).toEqual([])
})

test.each([
  ['a row that is left out', [133, '0001000000010000'], 'P: row 1 after 0 rows'],
  ['a row that is too narrow', [133, '00000000000100'], 'P: row 0 has 8 dots instead of 10'],
  ['dots beyond the width', [133, '0000000000010001'], 'P: row 0 has 16 dots instead of 10'],
  ['an end that comes too early', [227, '01'], 'P: the end of a page after 0 of 2 rows'],
  ['a second page at once', [3, '01'], 'P: a page after "copies"'],
  ['a density that there is not', [33, '06'], 'P: command 33 with "06"'],
] satisfies [string, [number, string], string][])('%s is noted', (_, [type, payload], fault) => {
  const { printer, say } = setUp()
  for (const [before, with_] of upToRows) say(before, with_)
  say(type, payload)
  expect(printer.faults).toEqual([fault])
})

test('a frame with a wrong check byte gets no answer', () => {
  const { printer, heard } = setUp()
  // The check byte would be dc ^ 01 ^ 01 = dc, but the frame has dd.
  printer.receive(Buffer.from('5555dc0101ddaaaa', 'hex'))
  expect(heard).toEqual([])
  expect(printer.faults).toEqual(['P: a wrong check byte'])
})
