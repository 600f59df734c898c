import { endDrafts } from '~/foundation/drafts/drafts'
import { createSelectorStore, type SelectorStore } from '~/foundation/store/selector-store'
import { createWindowSignal } from '~/foundation/window/window-signal'
import { errorMessage } from '~/platform/bridge/errors'
import { readVaultPinState, type VaultConfig, type VaultPinState } from '~/platform/bridge/tool-records/passwords'
import type { Bytes } from '../crypto/bytes'
import {
  checkVerifier,
  deriveMasterBits,
  deriveMasterKey,
  importMasterKey,
  makeVerifier,
  unwrapMasterBitsWithPin,
} from '../crypto/master-key'
import { getPinRecord, getPinState, getVaultConfig, inVaultTurn, passwordBridge } from '../service'
import { changeMasterPassword, type MasterPasswordChange } from './change-master-password'
import { type IdleWatch, watchIdle } from './idle-lock'
import { createSealedPair, noKeys, openKeys, type VaultKeys } from './keys'
import { defaultPinState, isPin, savePin } from './pin'

/** "setupPin": just created in this window; its keys are held and the setup offers a PIN. */
type VaultState = 'loading' | 'notSetup' | 'setupPin' | 'locked' | 'unlocked' | 'error'

/** Made in another window or on another device while this one was setting it up. Nothing of it was changed. */
export class VaultExistsError extends Error {
  override name = 'VaultExistsError'
  override message = '이미 만들어진 vault 가 있습니다 — 그 마스터 비밀번호로 해제하세요'
}

/** A vault was made, its master password changed, or this device's PIN. */
export const vaultChanged = createWindowSignal('vault-changed')

/** The user has locked the vault, which is meant for all windows of the device. An idle window locks itself alone. */
export const vaultLocked = createWindowSignal('vault-locked')

/** How the keys of all drafts begin that may hold a password. They are kept in memory, and only while the vault is open. */
export const vaultDrafts = 'vault:'

/** Unless said otherwise the operations reject with a text for the user, and then leave the state as it was. */
export interface VaultLock extends VaultKeys {
  state: VaultState
  /** Why the configuration could not be read. */
  error: string | null
  config: VaultConfig | null
  pin: VaultPinState
  /** Reads the configuration for the first time; later calls do nothing. */
  start(): void
  /** Reads it again. Never rejects. */
  reload(): Promise<void>
  /** After a change in another window: an open vault stays open. Never rejects. */
  follow(): Promise<void>
  setup(masterPassword: string): Promise<void>
  completeSetup(): void
  unlock(masterPassword: string): Promise<void>
  unlockWithPin(pin: string): Promise<void>
  /** Also replaces the PIN that there is. */
  enrollPin(pin: string, masterPassword: string): Promise<void>
  clearPin(): Promise<void>
  changeMasterPassword(change: MasterPasswordChange): Promise<void>
  lock(): void
  /** Counts as the user's activity. */
  bump(): void
}

/** The lock of one window's vault. Its PIN is the device's, so all windows count on the same tries. */
export function createVaultLock(): SelectorStore<VaultLock> {
  let hasStarted = false
  let reloads = 0
  let locks = 0
  let idle: IdleWatch | undefined

  /** What ends after the vault was locked must not open it again. */
  function untilLocked(): () => boolean {
    const before = locks
    return () => locks === before
  }

  const store = createSelectorStore<VaultLock>((set, get) => {
    /** Another window or device may have changed the vault, so every operation begins by reading it. */
    async function readConfig(): Promise<VaultConfig> {
      const config = await getVaultConfig()
      set({ config })
      return config
    }
    async function readVault(): Promise<VaultConfig> {
      const config = await readConfig()
      if (!config.hasVault || !config.verifierIv || !config.verifierData) throw new Error('vault not set up')
      return config
    }
    /** What the host has made of the keys it was given; as they were sent, when it can't say. */
    const readStored = (sent: VaultConfig) => getVaultConfig().catch(() => sent)
    const refreshPin = async () => set({ pin: await getPinState().catch(() => defaultPinState) })
    const opens = (masterKey: CryptoKey, { verifierIv, verifierData }: VaultConfig) => checkVerifier(masterKey, verifierIv, verifierData)

    /** Vaults of older clients have no key pair yet. Another window may be adding one at the same time: the stored one counts. */
    async function withKeyPair(masterKey: CryptoKey, vault: VaultConfig): Promise<VaultConfig> {
      const { verifierIv, verifierData, encryptedPrivateKey } = vault
      if (encryptedPrivateKey || !verifierIv || !verifierData) return vault
      const pair = await createSealedPair(masterKey)
      try {
        await passwordBridge().vault.setup({ verifierIv, verifierData, ...pair })
      } catch (failure) {
        const stored = await readStored(vault)
        if (stored.encryptedPrivateKey) return stored
        throw failure
      }
      return readStored({ ...vault, ...pair })
    }

    async function open(masterKey: CryptoKey, vault: VaultConfig, isWanted: () => boolean): Promise<void> {
      const config = await withKeyPair(masterKey, vault)
      const keys = await openKeys(masterKey, config)
      if (isWanted()) set({ ...keys, config, state: 'unlocked' })
    }

    async function masterBitsByPin(pin: string): Promise<Bytes> {
      const record = await getPinRecord()
      if (!record) {
        await refreshPin()
        throw new Error('PIN 이 등록되어 있지 않습니다')
      }
      try {
        return await unwrapMasterBitsWithPin(record.wrapped, pin, record.deviceSalt)
      } catch {
        const state = readVaultPinState(await passwordBridge().pin.bumpAttempt())
        set({ pin: state })
        throw new Error(state.enrolled ? `잘못된 PIN — ${state.attemptsLeft}회 남음` : 'PIN 5회 오류 — 마스터 비밀번호로 다시 해제하세요')
      }
    }

    return {
      ...noKeys,
      state: 'loading',
      error: null,
      config: null,
      pin: defaultPinState,

      start() {
        if (hasStarted) return
        hasStarted = true
        void get().reload()
      },

      async reload() {
        const reload = ++reloads
        set({ state: 'loading', error: null })
        try {
          const { hasVault } = await readConfig()
          await refreshPin()
          if (reload !== reloads) return
          const standing = get().cryptoKey ? 'unlocked' : 'locked'
          set({ state: hasVault ? standing : 'notSetup' })
        } catch (failure) {
          if (reload === reloads) set({ state: 'error', error: errorMessage(failure) })
        }
      },

      async follow() {
        if (!['locked', 'unlocked', 'setupPin'].includes(get().state)) return get().reload()
        // What can't be read now is read by the next operation.
        await readConfig().catch(() => undefined)
        await refreshPin()
      },

      async setup(masterPassword) {
        const isWanted = untilLocked()
        const config = await readConfig()
        if (config.hasVault) {
          await get().reload()
          throw new VaultExistsError()
        }
        const masterKey = await deriveMasterKey(masterPassword, config.kdfSalt, config.kdfIterations)
        const records = { ...(await makeVerifier(masterKey)), ...(await createSealedPair(masterKey)) }
        await passwordBridge().vault.setup(records)
        vaultChanged.send()
        const created = await readStored({ ...config, ...records, hasVault: true })
        const keys = await openKeys(masterKey, created)
        if (isWanted()) set({ ...keys, config: created, state: 'setupPin' })
      },

      completeSetup() {
        if (get().state === 'setupPin') set({ state: get().cryptoKey ? 'unlocked' : 'locked' })
      },

      async unlock(masterPassword) {
        const isWanted = untilLocked()
        const vault = await readVault()
        const masterKey = await deriveMasterKey(masterPassword, vault.kdfSalt, vault.kdfIterations)
        if (!(await opens(masterKey, vault))) throw new Error('잘못된 마스터 비밀번호')
        await open(masterKey, vault, isWanted)
      },

      async unlockWithPin(pin) {
        const isWanted = untilLocked()
        const vault = await readVault()
        const bits = await masterBitsByPin(pin)
        const masterKey = await importMasterKey(bits)
        bits.fill(0)
        if (!(await opens(masterKey, vault))) {
          await passwordBridge().pin.clear()
          await refreshPin()
          throw new Error('서버 vault 와 PIN 이 일치하지 않습니다 — 마스터 비밀번호로 해제하세요')
        }
        await passwordBridge().pin.resetAttempts()
        await refreshPin()
        await open(masterKey, vault, isWanted)
      },

      enrollPin: (pin, masterPassword) =>
        inVaultTurn(async () => {
          const vault = await readConfig()
          if (!vault.hasVault) throw new Error('vault not set up')
          if (!isPin(pin)) throw new Error('PIN 은 4자리 숫자여야 합니다')
          const bits = await deriveMasterBits(masterPassword, vault.kdfSalt, vault.kdfIterations)
          try {
            if (!(await opens(await importMasterKey(bits), vault))) throw new Error('마스터 비밀번호가 올바르지 않습니다')
            set({ pin: await savePin(pin, bits) })
            vaultChanged.send()
          } finally {
            bits.fill(0)
          }
        }),

      async clearPin() {
        await passwordBridge().pin.clear()
        set({ pin: defaultPinState })
        vaultChanged.send()
      },

      async changeMasterPassword(change) {
        const isWanted = untilLocked()
        await inVaultTurn(async () => {
          const vault = await readVault()
          await changeMasterPassword(change, {
            vault,
            pin: get().pin,
            showPin: (pin) => set({ pin }),
            refreshPin,
            async hold(masterKey, changed) {
              set({ config: changed })
              await open(masterKey, changed, isWanted)
            },
          })
        }).finally(vaultChanged.send)
      },

      lock() {
        locks += 1
        endDrafts(vaultDrafts)
        set({ ...noKeys, state: get().state === 'unlocked' ? 'locked' : get().state })
      },

      bump: () => idle?.bump(),
    }
  })

  store.subscribe(({ state }, previous) => {
    if (state === previous.state) return
    idle?.stop()
    idle = state === 'unlocked' ? watchIdle(store.getState().lock) : undefined
  })
  return store
}
