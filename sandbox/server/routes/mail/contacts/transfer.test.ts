/*
 * Checks reading, import and export of contacts. The card and column tests call the readers
 * directly, while the others go through HTTP to one sandbox that is started once and shared, so
 * what a test stores stays for those after it.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { controlSandbox } from '../../../control'
import { type Sandbox, startSandbox } from '../../../start'
import { readContactTable } from './table'
import { readVCards } from './vcard'

let sandbox: Sandbox
beforeAll(async () => {
  sandbox = await startSandbox({ port: 0 })
})
afterAll(() => sandbox.stop())

async function ask(method: 'GET' | 'POST', path: string, body?: object) {
  const jiwoo = await controlSandbox(sandbox.address).actAs('jiwoo.han')
  return jiwoo.ask(method, `/mail/contacts${path}`, body)
}

test("a phone's quoted-printable card is read across its soft line breaks", () => {
  // The soft break falls inside the three bytes ED 95 98 of one character, so decoding line by
  // line would fail. The second number is marked both WORK and FAX, and has to come out as fax.
  const card =
    'BEGIN:VCARD\nVERSION:2.1\nN;CHARSET=UTF-8;ENCODING=QUOTED-PRINTABLE:=EA=B9=80;=ED=95=\n=98=EB=8A=98;;;\nTEL;CELL:010\nTEL;WORK;FAX:02\nEND:VCARD'
  expect(readVCards(card)).toMatchObject([{ name: '김하늘', phone: '010', phones: [{ value: '02', label: 'fax' }] }])
})

test("another address book's columns are understood", () => {
  // There is no full name column, so the name is built from its two parts.
  const table = 'First Name,Last Name,E-mail Address,Mobile Phone\nSky,Kim,sky@firm.example,010'
  expect(readContactTable(table)).toMatchObject([{ name: 'Sky Kim', email: 'sky@firm.example', phone: '010' }])
})

test.each(['vcf', 'csv'])('an exported %s file adds nobody to its own book, and a preview stores nothing', async (format) => {
  const { data, count } = (await ask('GET', `/export?format=${format}&scope=shared`)).body
  const preview = async (scope: string) => (await ask('POST', '/import', { data, scope, dry_run: true })).body
  expect(await preview('shared')).toMatchObject({ parsed: count, created: 0 })
  // Asked twice on purpose: had the first preview stored its contacts, the second would find them
  // and create none.
  expect((await preview('personal')).created).toBeGreaterThan(40)
  expect((await preview('personal')).created).toBeGreaterThan(40)
})

// The first text has a quote that never closes, the second the characters that a wrong decoding
// leaves behind.
test.each(['이름,메모\n김,"잘린', '\uFFFD\uFFFD,email\n\uFFFD,a@b.example'])('%j is refused', async (data) => {
  expect((await ask('POST', '/import', { data, dry_run: true })).status).toBe(400)
})

test('business cards are copied once', async () => {
  const copy = async () => (await ask('POST', '/import/business-cards', { scope: 'personal' })).body
  expect((await copy()).created).toBeGreaterThan(0)
  // The second copy finds the contacts of the first and has nothing to add, so the cards are
  // skipped.
  expect(await copy()).toMatchObject({ created: 0, updated: 0 })
})
