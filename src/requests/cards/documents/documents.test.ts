/*
 * Checks the pure parts of document requests: the form as sent, when it may be posted, who may
 * submit and how the archive is named.
 */
import { expect, test } from 'vitest'
import { readDocRequestStatus } from '~/platform/bridge/tool-records/request-cards'
import { docCardState } from './doc-card-state'
import { canPost, type DocRequestForm, docRequestOf, emptyDocRequestForm } from './doc-request-form'
import { zipNameOf } from './review/submissions-zip'

/**
 * Starts from a form that can be posted, so each case states just what it changes.
 */
const form = (changes: Partial<DocRequestForm>) => ({ ...emptyDocRequestForm, title: '서류', assignees: ['bom'], ...changes })

// An empty or zero limit falls back to 10, and the others are forced into 1 to 50. The match is
// partial, so fields not named in a row go unchecked.
test.each<[Partial<DocRequestForm>, object]>([
  [{ maxFiles: null }, { max_files: 10, due_at: null }],
  [{ maxFiles: 0 }, { max_files: 10 }],
  [{ maxFiles: 80 }, { max_files: 50 }],
  [{ maxFiles: -3 }, { max_files: 1 }],
  [{ kinds: ' PDF,, .Hwp xlsx' }, { allowed_exts: ['.pdf', '.hwp', '.xlsx'] }],
  [{ mode: 'open' }, { assignees: [] }],
])('the form %o is sent as %o', (changes, sent) => {
  expect(docRequestOf('dev', form(changes))).toMatchObject(sent)
})

test('a request needs a title, and somebody to ask unless it is open', () => {
  expect([form({ title: ' ' }), form({ assignees: [] }), form({ assignees: [], mode: 'open' })].map(canPost)).toEqual([false, false, true])
})

// "ara" is the requester throughout. Without is_assignee the payload decides; with it the live
// answer wins, except that a closed request refuses even an assignee.
test.each([
  ['assigned', 'bom', undefined, true],
  ['assigned', 'ara', undefined, false],
  ['open', 'ara', undefined, true],
  ['assigned', 'bom', { status: 'open' }, true],
  ['assigned', 'ara', { status: 'open' }, false],
  ['open', 'ara', { status: 'open' }, true],
  ['assigned', 'bom', { status: 'open', is_assignee: false }, false],
  ['assigned', 'bom', { status: 'closed', is_assignee: true }, false],
] as const)("to ara's %s request %s with the status %o may submit: %s", (mode, me, live, maySubmit) => {
  expect(docCardState({ request_id: '1', mode, requester_tag: 'ara' }, readDocRequestStatus(live), me).maySubmit).toBe(maySubmit)
})

// Covers characters unfit for file names, a cut at 80 characters and a fallback for an empty
// title.
test.each([
  ['1/4분기 정산?', '1_4분기 정산_.zip'],
  ['가'.repeat(100), `${'가'.repeat(80)}.zip`],
  ['', 'documents.zip'],
])('the archive of "%s" has a name that can be saved', (title, name) => {
  expect(zipNameOf(title)).toBe(name)
})
