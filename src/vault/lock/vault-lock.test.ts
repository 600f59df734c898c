// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { minuteMs } from '~/foundation/dates/durations'
import { encryptEnvelopeV2 } from '../crypto/envelopes'
import { revealPassword } from '../secrets/reveal'
import { deletedAt, standInVault } from '../testing/vault-host'
import { autoLockMinutes } from './idle-lock'
import { createVaultLock } from './vault-lock'

/**
 * openVault sets the vault up with this one; the other serves as the wrong password before a
 * change and as the new one after it.
 */
const first = 'first-Master'
const second = 'second-Master'

/**
 * Goes the way of a new user: reload finds no vault, setup makes the keys and leaves the state at
 * "setupPin", and completeSetup turns that into "unlocked". Without the last step the later calls
 * of lock() would not lead to "locked".
 */
async function openVault() {
  const vault = standInVault()
  const lock = createVaultLock()
  await lock.getState().reload()
  await lock.getState().setup(first)
  lock.getState().completeSetup()
  // `get` is the store's own getState, so each call reads the state of that moment. A state object
  // kept in a test would still show the old keys after a lock or a change.
  return { ...vault, lock, get: lock.getState }
}

const texts = { username: 'me', url: '', memo: 'one\ntwo', tags: ['site'] }
const fields = { ...texts, favorite: true, expiresAt: null, rotationIntervalDays: 90, lastRotatedAt: '2026-02-01T00:00:00Z' }

/** Two personal entries, one of them in the trash. */
async function withPersonalEntries() {
  const vault = await openVault()
  // The entries are encrypted under the master key itself, which is what makes them personal and
  // what a change of the master password has to carry over.
  const key = vault.get().cryptoKey
  if (!key) throw new Error('The vault is not open')
  // `kept` adds nothing to the common fields, while `binned` adds the time of its deletion.
  for (const [id, more] of Object.entries({ kept: {}, binned: { deletedAt } })) {
    vault.write(id, { ...fields, ...more, title: id, passwordCipher: await encryptEnvelopeV2(`secret of ${id}`, key) })
  }
  /** The deleted one must lie in the trash, where the host opens nothing. */
  async function read(id: string) {
    // Checked before the restore below, so this also proves that a change which took the entry out
    // of the trash has put it back.
    expect(vault.stored(id)?.entry.deletedAt).toBe(id === 'binned' ? deletedAt : undefined)
    await vault.host.entries.restore(id)
    // The keys are taken when the entry is read, so after a change the password has to open with
    // the new ones.
    return revealPassword(id, vault.get(), '')
  }
  return { ...vault, read }
}

const change = { currentPassword: first, newPassword: second }

test('a vault opens with its master password, on this device and on another', async () => {
  const { get } = await openVault()
  get().lock()
  expect(get()).toMatchObject({ state: 'locked', cryptoKey: null, publicKey: null, privateKey: null })
  // The derived key fails the verifier before any keys are set, so the state stays as it was.
  await expect(get().unlock('wrong')).rejects.toThrow('잘못된 마스터 비밀번호')
  expect(get().state).toBe('locked')

  // The second lock shares nothing with the first but the host. It needs no reload, as unlock
  // reads the configuration itself.
  const other = createVaultLock().getState
  await other().unlock(first)
  expect(other().state).toBe('unlocked')
  expect(other().privateKey?.extractable).toBe(false)
})

test('a user whom the host names only once there is a vault can save what is shareable at once', async () => {
  const { host, config } = standInVault()
  // The user's name appears only after the vault is stored. setup therefore has to read the
  // configuration again afterwards; the one it began with would leave the name blank.
  host.vault.getConfig.mockImplementation(async () => ({ ...config(), userId: config().hasVault ? 'me' : '' }))
  const { getState } = createVaultLock()
  await getState().setup(first)
  expect(getState().config?.userId).toBe('me')
})

test('a vault that was made elsewhere meanwhile is not written over', async () => {
  const { host, config } = standInVault()
  const [one, other] = [createVaultLock().getState, createVaultLock().getState]
  // Both windows learn that there is no vault before either makes one, so the second acts on
  // outdated knowledge and is stopped only by the fresh read within setup.
  await Promise.all([one().reload(), other().reload()])
  await one().setup(first)
  const made = config()
  await expect(other().setup(second)).rejects.toThrow('이미 만들어진 vault')
  expect(config()).toBe(made)
  expect(host.vault.setup).toHaveBeenCalledOnce()
  // setup reloads before it rejects, which is how this window gets from "notSetup" to "locked".
  expect(other().state).toBe('locked')
})

test('an older vault gets a key pair with its verifier unchanged, one with a damaged key keeps it', async () => {
  const { get, config, host } = await openVault()
  const made = config()
  host.vault.getConfig.mockResolvedValueOnce({ ...made, publicKey: null, encryptedPrivateKey: null })
  get().lock()
  await get().unlock(first)
  // Sending another verifier along with the pair would change which master password opens the
  // vault.
  expect(host.vault.setup).toHaveBeenLastCalledWith(expect.objectContaining({ verifierData: made.verifierData }))
  expect(get().privateKey).not.toBeNull()

  // Another window was faster.
  host.vault.getConfig.mockResolvedValueOnce({ ...made, publicKey: null, encryptedPrivateKey: null })
  // The refused save is no failure if the next read shows a stored pair: the unlock then uses that
  // one and drops its own.
  host.vault.setup.mockRejectedValueOnce(new Error('409: vault exists'))
  get().lock()
  await get().unlock(first)
  expect(get().privateKey).not.toBeNull()

  // The unlocks above have called setup too. Clearing the recorded calls lets the last expectation
  // count this unlock alone.
  host.vault.setup.mockClear()
  // Every read from here on returns the damaged key. As a private key is present, no new pair is
  // made, and the vault opens with `privateKey` null instead of replacing what is stored.
  host.vault.getConfig.mockResolvedValue({
    ...made,
    encryptedPrivateKey: made.encryptedPrivateKey && { ...made.encryptedPrivateKey, tag: '' },
  })
  get().lock()
  await get().unlock(first)
  expect(get()).toMatchObject({ state: 'unlocked', privateKey: null })
  expect(host.vault.setup).not.toHaveBeenCalled()
})

test('the fifth wrong PIN takes the PIN away', async () => {
  const { get } = await openVault()
  // Neither refusal saves anything: the first PIN fails on its form, the second because the
  // password given with it does not match the verifier.
  await expect(get().enrollPin('12a4', first)).rejects.toThrow('PIN 은 4자리 숫자여야 합니다')
  await expect(get().enrollPin('1234', second)).rejects.toThrow('마스터 비밀번호가 올바르지 않습니다')
  await get().enrollPin('1234', first)
  get().lock()
  await get().unlockWithPin('1234')
  expect(get().state).toBe('unlocked')

  get().lock()
  // The successful unlock before has reset the count, so four failures leave 4, 3, 2 and 1 tries.
  // The fifth leaves no PIN enrolled, which selects the other message.
  for (const left of [4, 3, 2, 1]) await expect(get().unlockWithPin('0000')).rejects.toThrow(`잘못된 PIN — ${left}회 남음`)
  await expect(get().unlockWithPin('0000')).rejects.toThrow('PIN 5회 오류 — 마스터 비밀번호로 다시 해제하세요')
  expect(get().pin.enrolled).toBe(false)
  // Even the right PIN is refused now, before any decryption, because there is no record left to
  // open.
  await expect(get().unlockWithPin('1234')).rejects.toThrow('PIN 이 등록되어 있지 않습니다')
})

test('after a change of the master password all windows take the new one, and a PIN of the old one goes', async () => {
  const { get, read } = await withPersonalEntries()
  const other = createVaultLock().getState
  await other().unlock(first)
  other().lock()
  // Enrolling works while the vault is locked: the master bits come from the password given here,
  // not from keys in the state.
  await other().enrollPin('1234', first)

  await get().changeMasterPassword(change)
  await expect(other().unlock(first)).rejects.toThrow('잘못된 마스터 비밀번호')
  // The PIN is right and opens its record, but the bits in it belong to the old master password
  // and fail the new verifier. So the PIN is cleared rather than a wrong try counted.
  await expect(other().unlockWithPin('1234')).rejects.toThrow('서버 vault 와 PIN 이 일치하지 않습니다')
  expect(other().pin.enrolled).toBe(false)
  await other().unlock(second)
  expect(await revealPassword('kept', other(), '')).toBe('secret of kept')
  expect(await read('binned')).toBe('secret of binned')
})

test('the change keeps personal entries personal, and everything else about them', async () => {
  const { get, stored, host } = await withPersonalEntries()
  // Taken before the change, with the deletion time in it, so that a lost field or an entry left
  // outside the trash shows up in the comparison.
  const entry = stored('binned')?.entry
  await get().changeMasterPassword(change)
  expect(stored('binned')).toMatchObject({ entry, cipher: { v: 2 } })
  expect(host.vault.rotateMaster).toHaveBeenCalledOnce()
})

// Each function turns the limit that is asked for into the one the host obeys. In the last row a
// request for 500 yields 33 entries, while one for 200 yields 200.
test.each<[string, (limit: number) => number, string?]>([
  ['is carried over', (limit) => limit],
  ['is carried over where the host always lists all', () => 1000],
  ['stops the change where the host lists 200 at most', (limit) => Math.min(limit, 200), '200개까지만'],
  ['stops the change where the host lists 300 at most', (limit) => Math.min(limit, 300), '300개까지만'],
  ['stops the change where the host lists its usual page when it is asked for more', (limit) => (limit > 200 ? 33 : limit), '200개까지만'],
])('a personal entry beyond the first 500 %s', async (_name, countFor, refusal) => {
  const { get, host, write } = await openVault()
  // Fetched before the mock is replaced; looked up inside the new implementation it would be that
  // implementation, calling itself.
  const list = host.entries.list.getMockImplementation()
  host.entries.list.mockImplementation(async ({ limit }) => list?.({ limit: countFor(limit) }) ?? { items: [] })
  // These have no password cipher. The one personal entry is written after them as number 501,
  // where a list cut short would miss it.
  for (let n = 1; n <= 500; n++) write(`shareable ${n}`, { ...fields, title: `shareable ${n}` })
  const key = get().cryptoKey
  if (key) write('last', { ...fields, title: 'last', passwordCipher: await encryptEnvelopeV2('secret', key) })

  const changed = get().changeMasterPassword(change)
  if (refusal) {
    await expect(changed).rejects.toThrow(refusal)
    // The refusal has to come before the first entry is touched, so that nothing needs to be
    // undone.
    expect(host.entries.update).not.toHaveBeenCalled()
  } else await changed
  // Holds in both outcomes: after a refusal the state still has the old key, after a change the
  // new one.
  expect(await revealPassword('last', get(), '')).toBe('secret')
})

// The first two answers mean that there is no password to carry over, so the change goes on.
// Without an answer the entry might be personal, and going on could lose its password.
test.each<[string, Error, string?]>([
  ['no password', new Error('404: entry not found')],
  ['no key for its owner', new Error('409: no item key')],
  ['no answer', new Error('HTTP 502: /entries/65f409a1/reveal'), '"odd" 항목을 옮기지 못해 변경을 멈췄습니다: HTTP 502'],
])('an entry without a version, for which the host has %s, stops the change only if it may be personal', async (_name, answer, refusal) => {
  const { get, host, write, stored, read } = await withPersonalEntries()
  write('odd', { ...fields, deletedAt, title: 'odd' })
  const reveal = host.entries.reveal.getMockImplementation()
  host.entries.reveal.mockImplementation(async (id) => {
    // The prepared answer comes only while the entry is out of the trash; until then the usual
    // implementation replies. The change therefore meets it after a restore.
    if (id === 'odd' && !stored(id)?.entry.deletedAt) throw answer
    return reveal?.(id) ?? {}
  })
  const changed = get().changeMasterPassword(change)
  if (refusal) await expect(changed).rejects.toThrow(refusal)
  else await changed
  // Also expected after a refusal: an entry restored just to be looked at has to return to the
  // trash.
  expect(stored('odd')?.entry.deletedAt).toBe(deletedAt)
  expect([await read('kept'), await read('binned')]).toEqual(['secret of kept', 'secret of binned'])
})

test('for a user whom the host does not name, the change stops only at an entry that it would have to carry over', async () => {
  const { get, host, config, write } = await openVault()
  // The name stays blank even with a vault. The first change still succeeds because there is no
  // entry to carry over.
  host.vault.getConfig.mockImplementation(async () => ({ ...config(), userId: '' }))
  await get().changeMasterPassword(change)
  // Read after the first change, so this is the key of the second password, which the change back
  // has to replace.
  const key = get().cryptoKey
  if (key) write('kept', { ...fields, title: 'kept', passwordCipher: await encryptEnvelopeV2('secret', key) })
  const back = get().changeMasterPassword({ currentPassword: second, newPassword: first })
  await expect(back).rejects.toThrow('"kept" 항목을 옮기지 못해 변경을 멈췄습니다: vault 사용자를 확인할 수 없습니다')
})

test('what another window saves during the change counts', async () => {
  const { get, host, read, write, stored } = await withPersonalEntries()
  // Kept from before the change, as the other window still encrypts under it while this one is
  // about to replace the key.
  const oldKey = get().cryptoKey
  const rotate = host.vault.rotateMaster.getMockImplementation()
  // The saves land at the last moment before the rotation, after the change has dealt with the
  // entries it knew. What it prepared for `kept` is outdated by then, and `new` was not there at
  // all.
  host.vault.rotateMaster.mockImplementation(async (keys) => {
    const save = async (id: string, title: string, password: string) => {
      if (oldKey) write(id, { ...fields, title, passwordCipher: await encryptEnvelopeV2(password, oldKey) })
    }
    await save('kept', 'renamed', 'changed elsewhere')
    await save('new', 'new', 'made elsewhere')
    await rotate?.(keys)
  })
  await get().changeMasterPassword(change)
  expect([await read('kept'), await read('binned'), await read('new')]).toEqual(['changed elsewhere', 'secret of binned', 'made elsewhere'])
  expect(stored('kept')?.entry.title).toBe('renamed')
})

// There are two entries, so the first update falls before the rotation and the third after it. The
// pattern accepts either title because the order of the entries is not fixed.
test.each([
  ['before it, the old password stays', 1, first, /"(kept|binned)" 항목을 옮기지 못해 변경을 멈췄습니다: offline/],
  ['after it, the entry keeps a key of its own', 3, second, null],
] as const)('a host that fails %s', async (_name, failingUpdate, password, refusal) => {
  const { get, host, read, write } = await withPersonalEntries()
  vi.spyOn(console, 'warn').mockReturnValue()
  let updates = 0
  host.entries.update.mockImplementation(async (id, body) => {
    updates += 1
    // Only this one call fails; later ones, such as those that undo or repeat something, get
    // through.
    if (updates === failingUpdate) throw new Error('offline')
    return write(id, body)
  })
  const changed = get().changeMasterPassword(change)
  if (refusal) await expect(changed).rejects.toThrow(refusal)
  else await changed
  // Locking drops the keys in memory, so the entries below have to open with what the password and
  // the host alone provide.
  get().lock()
  await get().unlock(password)
  expect([await read('kept'), await read('binned')]).toEqual(['secret of kept', 'secret of binned'])
})

test.each([
  ['has not changed anything', false, first],
  ['has changed it, but its answer was lost', true, second],
])('when the host refuses the new master password and %s, all entries open', async (_name, isDone, password) => {
  const { get, host, read } = await withPersonalEntries()
  const rotate = host.vault.rotateMaster.getMockImplementation()
  host.vault.rotateMaster.mockImplementation(async (keys) => {
    // With `isDone` the host takes the new keys and still reports a failure. The error alone can't
    // tell the cases apart; only the stored configuration can.
    if (isDone) await rotate?.(keys)
    throw new Error('HTTP 502')
  })
  const changed = get().changeMasterPassword(change)
  if (isDone) await changed
  else await expect(changed).rejects.toThrow('서버 업데이트 실패: HTTP 502')
  get().lock()
  await get().unlock(password)
  expect([await read('kept'), await read('binned')]).toEqual(['secret of kept', 'secret of binned'])
})

test('a PIN that cannot be saved anew is removed, and the new master key holds', async () => {
  const { get, host, read } = await withPersonalEntries()
  await get().enrollPin('1234', first)
  // The wrong PIN counts as a try and stops the change early: the next call can still give `first`
  // as the current password.
  await expect(get().changeMasterPassword({ ...change, currentPin: '9999' })).rejects.toThrow('PIN 이 올바르지 않습니다')
  expect(get().pin.attempts).toBe(1)
  host.pin.save.mockRejectedValue(new Error('keychain closed'))
  // Rejects although the master password has changed by now. The text tells of the PIN alone, and
  // the entry read below opens with the new key.
  await expect(get().changeMasterPassword({ ...change, currentPin: '1234' })).rejects.toThrow(/PIN 업데이트 실패 — .* keychain closed/)
  expect(get().pin.enrolled).toBe(false)
  expect(await read('kept')).toBe('secret of kept')
})

test('what ends after a lock leaves the vault locked', async () => {
  const { get, host } = await openVault()
  const rotate = host.vault.rotateMaster.getMockImplementation()
  host.vault.rotateMaster.mockImplementation(async (keys) => {
    await rotate?.(keys)
    // The lock falls into the middle of the change. The host keeps the new password, which is why
    // `second` unlocks below, but the new keys must not enter the state.
    get().lock()
  })
  await get().changeMasterPassword(change)
  expect(get()).toMatchObject({ state: 'locked', cryptoKey: null })

  // Not awaited, so that the lock on the next line comes while the unlock is under way. It has
  // noted the count of locks by then and finds it changed at the end.
  const unlocking = get().unlock(second)
  get().lock()
  await unlocking
  expect(get()).toMatchObject({ state: 'locked', cryptoKey: null })
})

test('without a host for passwords the lock says so', async () => {
  const { getState } = createVaultLock()
  await getState().reload()
  expect(getState()).toMatchObject({ state: 'error', error: 'window.api.password not available — preload bridge not loaded' })
})

describe('an idle vault', () => {
  beforeEach(() => {
    // The clock must be faked before openVault, since the idle watch starts with the state
    // "unlocked". Promises stay real, as the key derivation depends on them.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] })
  })
  afterEach(() => {
    vi.useRealTimers()
  })

  // Without activity minute 14 is still open and minute 15 locks. A movement at minute 10 leaves
  // only 5 idle minutes at the look at 15, so the next look at 30 locks, not minute 25.
  test.each([
    ['one period after it was opened', [], 15],
    ['with activity at 10 minutes at the second look', [10], 30],
  ])('locks %s', async (_name, activity, lockedAt) => {
    const { get } = await openVault()
    for (let minute = 1; minute < lockedAt; minute++) {
      vi.advanceTimersByTime(minuteMs)
      if (activity.includes(minute)) window.dispatchEvent(new MouseEvent('mousemove'))
    }
    expect(get().state).toBe('unlocked')
    vi.advanceTimersByTime(minuteMs)
    expect(get().state).toBe('locked')
    // Leaving "unlocked" has to stop the watch, or each unlock would add a timer.
    expect(vi.getTimerCount()).toBe(0)
  })

  test('is locked after a sleep of the machine, before the first movement counts', async () => {
    const { get } = await openVault()
    // Moves the clock by eight hours without running any timer, as a sleep does. The movement must
    // be measured against the old activity first; counted at once, it would keep the vault open.
    vi.setSystemTime(Date.now() + 8 * 60 * minuteMs)
    window.dispatchEvent(new MouseEvent('mousemove'))
    expect(get().state).toBe('locked')
  })
})

// A missing, empty or non-numeric setting gives 15 minutes, while "0" is raised to 1 and so can't
// lock a vault the moment it opens.
test.each([
  [undefined, 15],
  ['', 15],
  ['soon', 15],
  ['5', 5],
  ['0', 1],
])('the build setting %j locks after %i minutes', (setting, minutes) => {
  expect(autoLockMinutes(setting)).toBe(minutes)
})
