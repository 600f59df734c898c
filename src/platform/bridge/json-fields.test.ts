/*
 * Runs small readers, alone and nested, over well-formed and malformed values. One record reader
 * serves the type check, the table of cases and the list test, so a change to its shape must be
 * carried into the expected type and `defaults`.
 */
import { expect, expectTypeOf, test } from 'vitest'
import {
  fieldOf,
  idOf,
  jsonOf,
  listOf,
  mapOf,
  mustRead,
  numberOf,
  oneOf,
  optional,
  orElse,
  type Read,
  recordOf,
  recordOrDefaults,
  textOf,
} from './json-fields'

const readTask = recordOf({
  id: idOf,
  title: 'untitled',
  rank: 5,
  open: true,
  status: orElse(oneOf(['todo', 'done']), 'todo'),
  team: orElse(recordOf({ name: '' }), null),
  note: optional(textOf),
  tags: listOf(textOf),
})
/**
 * `id` is absent because it has no default, `note` because an optional field leaves no key behind.
 */
const defaults = { title: 'untitled', rank: 5, open: true, status: 'todo', team: null, tags: [] }

test('the type of a record follows from its shape', () => {
  expectTypeOf<Read<typeof readTask>>().toEqualTypeOf<{
    id: string
    title: string
    rank: number
    open: boolean
    status: 'todo' | 'done'
    team: { name: string } | null
    note?: string
    tags: string[]
  }>()
})

// An empty list is no record, so `team: []` falls back to null, while `team: {}` is one and gets
// its default name.
test.each([
  ['missing fields take their defaults', { id: 7 }, { ...defaults, id: '7' }],
  [
    'so do malformed ones, and unknown ones are dropped',
    { id: 'a', title: {}, rank: '1', open: 'no', status: 'lost', team: [], note: 3, tags: 'x', extra: 1 },
    { ...defaults, id: 'a' },
  ],
  [
    'empty, zero and false are values',
    { id: 0, title: '', rank: 0, open: 0, status: 'done', team: {}, note: 'n', tags: ['x', null] },
    { id: '0', title: '', rank: 0, open: false, status: 'done', team: { name: '' }, note: 'n', tags: ['x'] },
  ],
  ['a missing required field spoils the record', { title: 'x' }, undefined],
  ['null is no record', null, undefined],
])('%s', (_, value, expected) => {
  // Strict equality also fails on a `note` key that is present but undefined.
  expect(readTask(value)).toStrictEqual(expected)
})

test('a malformed entry costs only itself', () => {
  // `null` is no record and `{}` lacks its id, so both drop out.
  const tasks = fieldOf('tasks', listOf(readTask))({ tasks: [{ id: 'a' }, null, {}, { id: 'b' }] })
  expect(tasks.map((task) => task.id)).toEqual(['a', 'b'])
  expect(mapOf(numberOf)({ a: 0, b: 'x', c: 2 })).toEqual({ a: 0, c: 2 })
})

test('a broken JSON text reads as the defaults', () => {
  const read = jsonOf(recordOrDefaults({ size: 3, names: listOf(textOf) }))
  expect(read('{"size":4}')).toEqual({ size: 4, names: [] })
  expect(read('{"size"')).toEqual({ size: 3, names: [] })
})

test('an answer that must be read fails when it cannot be', () => {
  expect(() => mustRead(readTask, {})).toThrow()
  // Zero passes because only `undefined` counts as unreadable.
  expect(mustRead(numberOf, 0)).toBe(0)
})
