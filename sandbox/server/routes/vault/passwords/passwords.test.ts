/*
 * Runs the password routes against a started sandbox as three people: ara owns the entries, while
 * bom and dan try to read them. The tests follow three rules: a wrapped key is personal and ends
 * with its grant, only the owner decides about fresh keys, and the trash empties after 30 days
 * while the audit stays. Time moves only through the control's clock, so no test waits.
 */
import { expect, onTestFinished, test } from 'vitest'
import { dayMs } from '~/foundation/dates/durations'
import { controlSandbox } from '../../../control'
import { startSandbox } from '../../../start'
import { smallCompany } from '../../../testing/small-company'

/**
 * The tests check wrapped keys and statuses, not the cipher, so one fixed content serves for both
 * versions.
 */
const envelope = (v: number) => ({ v, alg: 'aes-256-gcm', iv: 'aXY=', tag: 'dGFn', data: 'ZGF0YQ==' })

async function people() {
  // Each test gets its own sandbox, so clocks and entries do not mix. Port 0 lets the system
  // choose a free port.
  const sandbox = await startSandbox({ port: 0, company: smallCompany })
  onTestFinished(sandbox.stop)
  const control = controlSandbox(sandbox.address)
  const [ara, bom, dan] = await Promise.all([control.actAs('ara'), control.actAs('bom'), control.actAs('dan')])
  // Gives the entry's path rather than its id, ready for adding /reveal or /permissions.
  const create = async (body: object) => `/passwords/entries/${(await ara.ask('POST', '/passwords/entries', body)).body._id}`
  const shared = { title: 'wifi', passwordCipher: envelope(3), keyBox: { 'ara@example.com': 'for ara' } }
  return { control, ara, bom, dan, create, shared }
}

/**
 * The wrapped key belongs to one reader, so the grant to everyone below has none.
 */
const toBom = { principalType: 'user', principalId: 'bom', level: 'use', wrappedKey: 'for bom' }
const toAll = { principalType: 'everyone', principalId: '', level: 'view' }

test('each reader gets their own key, for as long as the grant stands', async () => {
  const { control, ara, bom, dan, create, shared } = await people()
  const entry = await create(shared)
  const reveal = async (person: typeof bom) => {
    const { status, body } = await person.ask('POST', `${entry}/reveal`)
    return status === 200 ? body.itemKeyWrapped : status
  }
  expect([await reveal(ara), await reveal(bom)]).toEqual(['for ara', 403])
  await ara.ask('POST', `${entry}/permissions`, toBom)
  await ara.ask('POST', `${entry}/permissions`, toAll)
  // The grant to everyone is only 'view', below the 'use' that reveal needs, so dan is still
  // refused by level.
  expect([await reveal(bom), await reveal(dan)]).toEqual(['for bom', 403])
  await ara.ask('POST', `${entry}/permissions`, { ...toAll, level: 'use' })
  // Now the level suffices but no key was wrapped for dan, hence 409 in place of 403.
  expect(await reveal(dan)).toBe(409)
  expect((await bom.ask('PATCH', entry, { title: 'mine' })).status).toBe(403)

  const { permissions } = (await ara.ask('GET', `${entry}/permissions`)).body
  // The first permission is bom's. He can still use the entry through the grant to everyone, so he
  // meets the missing key (409) and not the missing level (403).
  await ara.ask('DELETE', `${entry}/permissions/${permissions[0]._id}`)
  expect(await reveal(bom)).toBe(409)

  // A grant to the owner takes nothing from them when it ends.
  await ara.ask('POST', `${entry}/permissions`, { ...toBom, principalId: 'ara', wrappedKey: 'again for ara' })
  const toOwner = (await ara.ask('GET', `${entry}/permissions`)).body.permissions.at(-1)
  await ara.ask('DELETE', `${entry}/permissions/${toOwner._id}`)
  expect(await reveal(ara)).toBe('again for ara')

  const expiresAt = new Date(Date.now() + dayMs).toISOString()
  await ara.ask('POST', `${entry}/permissions`, { ...toBom, expiresAt })
  expect(await reveal(bom)).toBe('for bom')
  // One day on, the grant has reached its end and its wrapped key goes with it.
  await control.advanceClock(dayMs)
  expect(await reveal(bom)).toBe(409)
  const { items } = (await ara.ask('GET', `${entry}/audit`)).body
  expect(items[0]).toMatchObject({ action: 'permission.expire' })
})

test('only the owner can bring a fresh key, which ends the others', async () => {
  const { ara, bom, create, shared } = await people()
  const entry = await create(shared)
  await ara.ask('POST', `${entry}/permissions`, { ...toBom, level: 'edit' })
  const byBom = { passwordCipher: envelope(3), keyBox: { 'bom@example.com': 'again for bom' } }
  expect((await bom.ask('PATCH', entry, byBom)).status).toBe(200)
  // An editor may change the password, but the key box bom sent does not displace the owner's
  // wrapped key.
  expect((await ara.ask('POST', `${entry}/reveal`)).body.itemKeyWrapped).toBe('for ara')
  expect((await bom.ask('PATCH', entry, { passwordCipher: envelope(2) })).status).toBe(403)

  // Moving to version 2 drops the wrapped keys. When ara later returns to version 3, her key box
  // names only herself, so bom's standing grant yields 409.
  await ara.ask('PATCH', entry, { passwordCipher: envelope(2) })
  expect((await bom.ask('POST', `${entry}/reveal`)).status).toBe(409)
  expect((await bom.ask('PATCH', entry, byBom)).status).toBe(409)
  await ara.ask('PATCH', entry, shared)
  expect((await bom.ask('POST', `${entry}/reveal`)).status).toBe(409)
})

test('the trash is purged after 30 days, and the audit outlives it', async () => {
  const { control, ara, create } = await people()
  const entry = await create({ title: 'old', password: 'in the clear' })
  expect((await ara.ask('POST', `${entry}/reveal`)).body).toEqual({ password: 'in the clear' })
  await ara.ask('DELETE', entry)
  expect((await ara.ask('GET', '/passwords/entries')).body.items).toEqual([])
  await control.advanceClock(29 * dayMs)
  expect((await ara.ask('GET', '/passwords/trash')).body.items).toHaveLength(1)
  // 29 days and one more make 30, the point at which the entry leaves the trash.
  await control.advanceClock(dayMs)
  expect((await ara.ask('GET', '/passwords/trash')).body.items).toEqual([])
  expect((await ara.ask('GET', entry)).status).toBe(404)
  // The entry itself now answers 404, yet its owner can still read the audit, whose newest record
  // comes first.
  expect((await ara.ask('GET', `${entry}/audit`)).body.items[0]).toMatchObject({ action: 'entry.purge' })
})
