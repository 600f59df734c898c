// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import type { VaultConfig } from '~/platform/bridge/tool-records/passwords'
import { encryptEnvelopeV2 } from '../crypto/envelopes'
import { deriveMasterKey } from '../crypto/master-key'
import { emptyEntryForm } from '../password-manager/editor/entry-form'
import { saveEntryForm } from '../password-manager/editor/save-entry'
import { revealPassword } from '../secrets/reveal'
import { standInVault } from '../testing/vault-host'
import { changeMasterPassword } from './change-master-password'
import { keyInForce } from './key-in-force'
import { openKeys } from './keys'
import { defaultPinState } from './pin'
import { createVaultLock } from './vault-lock'

/*
 * What another device or a colleague does at any moment of a change of the master password, or of a save. The store has no
 * versions, so that a request on its way can't be seen; whatever comes before it must be.
 */

const masters = ['first-Master', 'second-Master', 'third-Master'] as const
/**
 * Tests start with `first` in force and change to `second`; `third` is what another device puts in
 * between.
 */
const [first, second, third] = masters
const fields = { username: '', url: '', memo: '', tags: [], favorite: false, expiresAt: null, rotationIntervalDays: null }

async function makeVault(): Promise<VaultConfig> {
  const { config } = standInVault()
  const { setup } = createVaultLock().getState()
  await setup(first)
  return config()
}
/**
 * One vault is set up for all tests, and every key is derived from its salt and iterations. This
 * holds only while a change keeps both: with another salt `keyInForce(...keys)` would find none.
 */
const made = await makeVault()
const keyOf = (master: string) => deriveMasterKey(master, made.kdfSalt, made.kdfIterations)
const keys = await Promise.all(masters.map(keyOf))
/**
 * Works by identity: `keyInForce` hands back the very object it was given, so the key that fits
 * leads to its password.
 */
const masterOf = new Map(keys.map((key, place) => [key, masters[place] ?? '']))

async function openVault(ids = ['kept', 'other']) {
  const vault = standInVault(made)
  for (const id of ids) await savePersonal(vault, id, `secret of ${id}`)
  return vault
}
type Vault = Awaited<ReturnType<typeof openVault>>

/** As another device does, whose user has just unlocked it. */
async function savePersonal({ write }: ReturnType<typeof standInVault>, id: string, password: string) {
  const key = await keyInForce(...keys)
  // The title repeats the password, so that a test can tell whether fields and password come from
  // the same save.
  if (key) write(id, { ...fields, title: `${id}: ${password}`, passwordCipher: await encryptEnvelopeV2(password, key) })
}

/** A device of its own: it takes no turns with this one. */
async function changeElsewhere({ config }: Vault, newPassword: string) {
  // Starts from whatever is in force at that moment. Once a change to `second` has gone through,
  // an interfering change to `third` has to give `second` as the current password.
  const key = await keyInForce(...keys)
  const currentPassword = (key && masterOf.get(key)) ?? ''
  await changeMasterPassword(
    { currentPassword, newPassword },
    { vault: config(), pin: defaultPinState, showPin() {}, async refreshPin() {}, async hold() {} },
  )
}

/**
 * A save right before one of these can still be noticed. Right before the write that follows the
 * last look it would be overwritten, so the test that insists on the newer password interferes
 * only here.
 */
const readings = ['getConfig', 'list', 'trashList', 'get', 'reveal']

/** Lets somebody act right before the host's call of this number. What it returns ends that, and answers whether it came to it. */
function interfere({ host }: Vault, at: number, act: () => Promise<unknown>, calls?: readonly string[]) {
  // Calls to both spaces are counted together. With `at` 3, two calls pass and the third waits
  // until `act` is done.
  let count = 0
  let isActing = false
  for (const space of [host.vault, host.entries]) {
    for (const [name, member] of Object.entries(space)) {
      if (calls && !calls.includes(name)) continue
      const call = member as (...args: unknown[]) => Promise<unknown>
      Object.assign(space, {
        [name]: async (...args: unknown[]) => {
          // While `act` runs, calls go straight through: its own would otherwise be counted too.
          // If `act` throws, this call fails without reaching the host and `isActing` stays set,
          // so exactly one request breaks and all later ones pass.
          if (!isActing && ++count === at) {
            isActing = true
            await act()
            isActing = false
          }
          return call(...args)
        },
      })
    }
  }
  return () => {
    // Set for good, so that what a test reads afterwards neither counts nor sets off `act`.
    isActing = true
    return count >= at
  }
}

/**
 * Reads as a device does that has just unlocked the vault with the password now in force. A single
 * entry that does not open rejects the whole, and so fails the test.
 */
async function readAll({ config, host }: Vault): Promise<Record<string, string>> {
  const key = await keyInForce(...keys)
  if (!key) throw new Error('Nothing opens the vault')
  const open = await openKeys(key, config())
  // Back out of the trash first, so that the list below names these entries as well.
  for (const { _id } of (await host.entries.trashList()).items) await host.entries.restore(_id)
  const ids = (await host.entries.list({ limit: 200 })).items.map(({ _id }) => _id)
  return Object.fromEntries(await Promise.all(ids.map(async (id) => [id, await revealPassword(id, open, 'none')])))
}

afterEach(() => void vi.restoreAllMocks())

/** Runs the work as often as it has calls, with the interference one call later each time. */
async function atEveryCall(run: (at: number) => Promise<boolean>) {
  vi.spyOn(console, 'warn').mockReturnValue()
  let at = 1
  while (await run(at)) at += 1
  // `at` ends as the number of the first run that `act` did not reach. If the wrapped calls were
  // never used, it would stay 1 and the test would pass without having tried anything.
  expect(at).toBeGreaterThan(10)
}

/**
 * Saves the same password again, so the expected result is the same whether this save or the
 * change is written last.
 */
async function saveAndDelete(vault: Vault) {
  await savePersonal(vault, 'kept', 'secret of kept')
  await vault.host.entries.delete('kept')
}
const breakOff = async () => {
  throw new Error('offline')
}

test.each([
  ['another device changes the master password as well', (vault: Vault) => changeElsewhere(vault, third)],
  ['another device saves an entry and deletes it', saveAndDelete],
  ['a request fails', breakOff],
])('a change of the master password loses nothing, whenever %s', async (_name, act) => {
  await atEveryCall(async (at) => {
    const vault = await openVault(['kept', 'other', 'binned'])
    // Deleted before the interference is installed, so this call is not counted.
    await vault.host.entries.delete('binned')
    const stop = interfere(vault, at, () => act(vault))
    // The change may well fail here. What counts is that every password opens under whichever
    // master password is in force afterwards.
    await changeElsewhere(vault, second).catch(() => undefined)
    const hasCome = stop()
    const all = { kept: 'secret of kept', other: 'secret of other', binned: 'secret of binned' }
    expect(await readAll(vault), `before call ${at}`).toEqual(all)
    return hasCome
  })
})

test('what another device saves during a change counts, whenever it comes', async () => {
  await atEveryCall(async (at) => {
    const vault = await openVault(['kept'])
    const save = async () => {
      await savePersonal(vault, 'kept', 'newer')
      await savePersonal(vault, 'new', 'made there')
    }
    const stop = interfere(vault, at, save, readings)
    // Nothing catches a failure here: the change has to succeed in spite of the saves.
    await changeElsewhere(vault, second)
    const hasCome = stop()
    // In the last run nobody has saved anything, so there is no newer password to look for.
    if (!hasCome) return false
    expect(await readAll(vault), `before call ${at}`).toEqual({ kept: 'newer', new: 'made there' })
    // `sealAnew` reads the fields before it reads the password again. A save in between shows as
    // another sealing and starts a new round; otherwise the old title would be written over the
    // newer one.
    expect(vault.stored('kept')?.entry.title).toBe('kept: newer')
    return true
  })
})

test('a personal entry can be read although the master password was changed while it was saved', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const opened = { ...emptyEntryForm, title: 'kept' }
  for (let at = 1; at <= 4; at++) {
    const vault = await openVault()
    // These keys belong to `first` and stay so, even when the change comes in the middle of the
    // save.
    const open = await openKeys(keys[0] ?? (await keyOf(first)), made)
    interfere(vault, at, () => changeElsewhere(vault, second))
    const form = { ...opened, password: 'typed', isPersonal: true }
    const saved = saveEntryForm({ entryId: 'kept', opened, form, keys: open, config: made })
    const isSaved = await saved.then(
      () => true,
      (failure: Error) => !failure.message.startsWith('마스터 비밀번호가 다른 곳에서 변경되었습니다'),
    )
    expect(await readAll(vault), `before call ${at}`).toEqual({ kept: isSaved ? 'typed' : 'secret of kept', other: 'secret of other' })
  }
})

test('a change ends, and changes nothing, where an entry reads differently each time', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const vault = await openVault()
  const reveal = vault.host.entries.reveal
  vault.host.entries.reveal = vi.fn(async (id) => {
    // The same password under a new start value: `sealAnew` finds another sealing at each look,
    // gives up after ten rounds, and the change stops before `rotateMaster`. The reading at the
    // end goes through here too, and gets the same secrets.
    await savePersonal(vault, id, `secret of ${id}`)
    return reveal(id)
  })
  await expect(changeElsewhere(vault, second)).rejects.toThrow('다른 곳에서 계속 변경되고 있습니다')
  expect(vault.host.vault.rotateMaster).not.toHaveBeenCalled()
  expect(await readAll(vault)).toEqual({ kept: 'secret of kept', other: 'secret of other' })
})

test('a new master password that comes into force after its request has failed loses nothing', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const vault = await openVault()
  const rotate = vault.host.vault.rotateMaster
  let arrive = async () => {}
  vault.host.vault.rotateMaster = vi.fn(async (sent) => {
    // The request is kept and reported as failed, as when only the answer is late. It takes effect
    // when the test calls `arrive`.
    arrive = () => rotate(sent)
    throw new Error('HTTP 504')
  })
  await expect(changeElsewhere(vault, second)).rejects.toThrow('서버 업데이트 실패: HTTP 504')
  expect(await readAll(vault)).toEqual({ kept: 'secret of kept', other: 'secret of other' })
  await arrive()
  // `hasSentNewKey` is set while the old key is still in force, so the entries kept keys of their
  // own. Put back under `first`, they would be lost now that `second` is in force.
  expect(await readAll(vault)).toEqual({ kept: 'secret of kept', other: 'secret of other' })
})

test('a save of the same device waits for the change, and is told of it', async () => {
  const vault = await openVault()
  const { getState } = createVaultLock()
  await getState().unlock(first)
  // A copy from before the change: `open` keeps the old master key whatever the lock does later.
  const { config, ...open } = getState()
  const changing = getState().changeMasterPassword({ currentPassword: first, newPassword: second })
  const save = (isPersonal: boolean) =>
    saveEntryForm({
      entryId: 'kept',
      opened: emptyEntryForm,
      form: { ...emptyEntryForm, password: 'typed', isPersonal },
      keys: open,
      config,
    })
  const saving = save(true)
  expect(vault.host.entries.update).not.toHaveBeenCalled()
  // The expectation is attached before the change is awaited, so the refusal of the save has a
  // handler whenever it comes.
  await Promise.all([changing, expect(saving).rejects.toThrow('마스터 비밀번호가 다른 곳에서 변경되었습니다')])
  await expect(revealPassword('kept', open, '')).rejects.toThrow('마스터 비밀번호가 다른 곳에서 변경되었습니다')
  // The same outdated keys must still do for an entry that is not personal, and what they seal
  // must open after the change.
  await save(false)
  expect(await readAll(vault)).toEqual({ kept: 'typed', other: 'secret of other' })
})
