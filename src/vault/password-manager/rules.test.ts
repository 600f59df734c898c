/*
 * Pins down the vault's small pure rules: strength, generated passwords, form conversion, due
 * rotations, host names, folder trees, card recipients and refusal texts. Each takes plain values
 * and gives a plain result, so no host or key is needed. The tests share no state and can run in
 * any order.
 */
import { expect, test } from 'vitest'
import { readVaultEntry } from '~/platform/bridge/tool-records/passwords'
import { newRecipients } from '../cards/recipients'
import { refusalText } from '../cards/refusal-text'
import { strengthScore } from '../opening/strength'
import { emptyEntryForm, entryBodyOf, entryFormOf } from './editor/entry-form'
import { type GeneratorOptions, generatePassword, usualOptions } from './editor/generate-password'
import { hostNameOf, rotationDueCount } from './workspace/entry-facts'
import { buildFolderTree } from './workspace/folder-tree'

// Twelve signs score one more than eight, and so does a capital. A digit alone adds nothing
// ('abcdefghijk1' stays at 2), but together with a symbol it does, and a space or a Hangul letter
// counts as one.
test.each([
  ['', 0],
  ['abcdefgh', 1],
  ['Abcdefgh', 2],
  ['abcdefghijkl', 2],
  ['abcdefghijk1', 2],
  ['abcdefghij1!', 3],
  ['abcdefghij1 비', 3],
  ['Abcdefghij1!', 4],
])('%j has the strength %i', (password, score) => {
  expect(strengthScore(password)).toBe(score)
})

// Lengths are clamped to 4 and 128, so 2 gives 4 and 500 gives 128. Null and 0 become 16 before
// the clamp, or 0 would end up as 4.
test.each<[string, Partial<GeneratorOptions>, RegExp]>([
  ['the usual signs, none of them alike', {}, /^[a-hjkmnp-zA-HJ-NP-Z2-9!@#$%^&*\-_=+?]{16}$/],
  ['digits alone', { lower: false, upper: false, symbols: false, excludeSimilar: false, length: 500 }, /^\d{128}$/],
  ['small letters where nothing is chosen', { lower: false, upper: false, symbols: false, digits: false, length: 2 }, /^[a-z]{4}$/],
  ['16 signs for no length', { length: null }, /^.{16}$/],
  ['16 signs for a length of 0', { length: 0 }, /^.{16}$/],
])('a generated password has %s', (_name, options, form) => {
  expect(generatePassword({ ...usualOptions, ...options })).toMatch(form)
})

test('a form is written as it was read, with tidy tags', () => {
  const entry = readVaultEntry({ _id: '1', title: ' wifi ', expiresAt: '2026-03-31T00:00:00.000Z', tags: ['a'], rotationIntervalDays: 90 })
  if (!entry) throw new Error('unreadable')
  expect(entryBodyOf(entryFormOf(entry))).toMatchObject({
    title: 'wifi',
    tags: ['a'],
    expiresAt: '2026-03-31T00:00:00.000Z',
    rotationIntervalDays: 90,
  })
  // The line break turns into a comma, the empty piece between two commas goes, and an empty day
  // is kept as null.
  expect(entryBodyOf({ ...emptyEntryForm, tags: 'a, b,,\nc' })).toMatchObject({ tags: ['a', 'b', 'c'], expiresAt: null })
  // Equal tags are not merged, so 25 go in and the limit cuts them to 20.
  expect(entryBodyOf({ ...emptyEntryForm, tags: 'x,'.repeat(25) }).tags).toHaveLength(20)
})

test('what is to be replaced within a week counts, also when it is overdue', () => {
  const entry = (lastRotatedAt: string | null, rotationIntervalDays: number | null) =>
    readVaultEntry({ _id: '1', lastRotatedAt, rotationIntervalDays }) ?? []
  const entries = [
    entry('2026-03-01T00:00:00Z', 30),
    entry('2026-03-01T00:00:01Z', 30),
    entry('2026-01-01T00:00:00Z', 30),
    entry(null, 30),
    entry('2026-01-01T00:00:00Z', null),
  ].flat()
  // Thirty days after March 1 is March 31, exactly seven days from now, and counts; one second
  // later does not. January's is overdue and counts. Without a last rotation or an interval
  // nothing is due.
  expect(rotationDueCount(entries, Date.parse('2026-03-24T00:00:00Z'))).toBe(2)
})

// An address without a scheme still gives its host, with the port cut off.
test.each([
  ['https://one.example/path', 'one.example'],
  ['HTTP://one.example', 'one.example'],
  ['10.0.0.1:8080/x', '10.0.0.1'],
  ['no address', ''],
  ['javascript:alert(1)', ''],
])('%j is at the host %j', (url, host) => {
  expect(hostNameOf(url)).toBe(host)
})

test('folders without a parent that exists, or within themselves, stand at the root', () => {
  const folder = (_id: string, parentId: string | null) => ({ _id, name: _id, parentId })
  // a is listed before its parent b and still finds it. d and e name each other, and would be
  // reachable from no root if neither were lifted there.
  const tree = buildFolderTree([folder('a', 'b'), folder('b', null), folder('c', 'gone'), folder('d', 'e'), folder('e', 'd')])
  expect(tree.map(({ _id, children }) => [_id, children.map((child) => child._id)])).toEqual([
    ['b', ['a']],
    ['c', []],
    ['d', []],
    ['e', []],
  ])
})

// The first message fits two rules, and the one about permission has to win. Unknown text passes
// through as it is, and an empty one gets a general sentence.
test.each([
  ['403: insufficient permission, not found', /접근 권한이 없거나/],
  ['Entry NOT FOUND', /찾을 수 없습니다/],
  ['HTTP 409', /아직 내 키로 공유되지 않았습니다/],
  ['offline', /^offline$/],
  ['', /^복호화에 실패했습니다\.$/],
])("a reader of a card is told of '%s' in plain words", (message, text) => {
  expect(refusalText(new Error(message))).toMatch(text)
})

test('nobody gets a card twice, nor does its sender', () => {
  const people = ['me', 'ara', 'bom', 'bom', ''].map((user_tag) => ({ user_tag }))
  // me is the sender, ara has the card already, the second bom is a repeat and the last tag is
  // empty, which leaves one.
  expect(newRecipients(people, [{ user_tag: 'ara' }], 'me')).toEqual([{ user_tag: 'bom' }])
})
