/*
 * Replaces the master password of an unlocked vault. The current password and, where enrolled, the
 * PIN are proved first, so a typing error changes nothing in the vault. Then the new key, its
 * verifier and the newly sealed private key are prepared, and `carryPersonalEntries` gets both
 * keys along with the rotation as a callback. The PIN record comes last, since it must wrap the
 * master bits that are then in force.
 */
import { readVaultPinState, type VaultConfig, type VaultEnvelope, type VaultPinState } from '~/platform/bridge/tool-records/passwords'
import { openPrivateKey, publicKeyOf, sealPrivateKey } from '../crypto/key-pairs'
import {
  checkVerifier,
  deriveMasterBits,
  deriveMasterKey,
  importMasterKey,
  makeVerifier,
  unwrapMasterBitsWithPin,
  type Verifier,
} from '../crypto/master-key'
import { vaultFailureText } from '../failure-text'
import { getPinRecord, passwordBridge } from '../service'
import { keyInForce } from './key-in-force'
import { carryPersonalEntries } from './personal-entries'
import { defaultPinState, isPin, savePin } from './pin'

export interface MasterPasswordChange {
  currentPassword: string
  newPassword: string
  /** With a PIN on this device. */
  currentPin?: string
}

/** What the change needs of the lock. */
interface ChangingVault {
  vault: VaultConfig
  pin: VaultPinState
  showPin(pin: VaultPinState): void
  refreshPin(): Promise<void>
  /** Goes on with the new master key, unless the vault was locked meanwhile. */
  hold(masterKey: CryptoKey, vault: VaultConfig): Promise<void>
}

/** The key pair stays, and with it every entry that is shared; personal ones are sealed anew. */
export async function changeMasterPassword(change: MasterPasswordChange, changing: ChangingVault): Promise<void> {
  const { currentPassword, newPassword, currentPin } = change
  const { vault, pin } = changing
  const { userId, kdfSalt, kdfIterations, verifierIv, verifierData } = vault
  // Counts UTF-16 units: seven are refused, eight will do.
  if (newPassword.length < 8) throw new Error('새 비밀번호는 8자 이상이어야 합니다')
  if (newPassword === currentPassword) throw new Error('새 비밀번호가 현재와 같습니다')

  const oldKey = await deriveMasterKey(currentPassword, kdfSalt, kdfIterations)
  if (!(await checkVerifier(oldKey, verifierIv, verifierData))) throw new Error('현재 마스터 비밀번호가 올바르지 않습니다')
  if (pin.enrolled) await testPin(currentPin, changing)
  // Has to be exportable, both for sealing it under the new key and for deriving its public half.
  const privateKey = await openExportably(vault, oldKey)

  // Salt and iterations stay as they are, because the rotation sends only a verifier and a private
  // key. The raw bits are kept next to the key for `savePin`.
  const newBits = await deriveMasterBits(newPassword, kdfSalt, kdfIterations)
  try {
    const newKey = await importMasterKey(newBits)
    const verifier = await makeVerifier(newKey)
    const encryptedPrivateKey = await sealPrivateKey(privateKey, newKey)
    await carryPersonalEntries({
      ...{ oldKey, newKey },
      owner: { userId, publicKey: await publicKeyOf(privateKey) },
      async rotate() {
        await rotate(newKey, verifier, encryptedPrivateKey)
        // Follows the rotation, so the lock doesn't take up a key the server has refused. The new
        // verifier and private key override those spread from `vault`.
        await changing.hold(newKey, { ...vault, ...verifier, encryptedPrivateKey })
      },
    })
    // The new password is already in force here; a failure costs the PIN, not the change.
    if (pin.enrolled && currentPin) await saveUnderPin(newBits, currentPin, changing)
  } finally {
    // Runs after a failure too. `saveUnderPin` is awaited above, so the bits are not wiped while
    // it still needs them.
    newBits.fill(0)
  }
}

async function testPin(pin: string | undefined, { showPin, refreshPin }: ChangingVault): Promise<void> {
  if (!isPin(pin)) throw new Error('PIN 4자리를 입력하세요')
  const record = await getPinRecord()
  if (!record) {
    // The lock believed there was a PIN, so its state is brought up to date before the error.
    await refreshPin()
    throw new Error('PIN 항목을 찾을 수 없습니다')
  }
  try {
    const bits = await unwrapMasterBitsWithPin(record.wrapped, pin, record.deviceSalt)
    // Opening the record was the whole proof; the old bits are not needed.
    bits.fill(0)
  } catch {
    // The failed try is counted, and the answer holds the PIN state to show.
    showPin(readVaultPinState(await passwordBridge().pin.bumpAttempt()))
    throw new Error('PIN 이 올바르지 않습니다')
  }
}

async function openExportably({ encryptedPrivateKey }: VaultConfig, masterKey: CryptoKey): Promise<CryptoKey> {
  try {
    // Thrown inside the `try`, so it gets the same prefix as a failed decryption.
    if (!encryptedPrivateKey) throw new Error('RSA 개인키 누락 — vault 손상')
    return await openPrivateKey(encryptedPrivateKey, masterKey, true)
  } catch (failure) {
    throw new Error(`RSA 개인키 복호화 실패: ${vaultFailureText(failure)}`)
  }
}

async function rotate(newKey: CryptoKey, { verifierIv, verifierData }: Verifier, newEncryptedPrivateKey: VaultEnvelope): Promise<void> {
  try {
    await passwordBridge().vault.rotateMaster({ newVerifierIv: verifierIv, newVerifierData: verifierData, newEncryptedPrivateKey })
  } catch (failure) {
    // Maybe only the answer was lost.
    if (await keyInForce(newKey).catch(() => undefined)) return
    // Reached when the new key is not in force, and also when that could not be found out. The
    // message then carries the failure of the rotation itself.
    throw new Error(`서버 업데이트 실패: ${vaultFailureText(failure)}`)
  }
}

async function saveUnderPin(bits: Uint8Array<ArrayBuffer>, pin: string, { showPin }: ChangingVault): Promise<void> {
  try {
    showPin(await savePin(pin, bits))
  } catch (failure) {
    // The old record would open nothing any more. Where it can't be removed, the next try to unlock by it does so.
    await passwordBridge()
      .pin.clear()
      .catch(() => undefined)
    // Shown as not enrolled even if the removal failed as well.
    showPin(defaultPinState)
    const advice = 'PIN 업데이트 실패 — 안전을 위해 PIN 을 제거했습니다. 새 비밀번호로 PIN 을 다시 등록하세요.'
    throw new Error(`${advice} ${vaultFailureText(failure)}`)
  }
}
