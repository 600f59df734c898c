import { checkVerifier } from '../crypto/master-key'
import { getVaultConfig } from '../service'

/** Which of the keys opens the vault as it stands now. Fails when the host can't say. */
export async function keyInForce(...masterKeys: CryptoKey[]): Promise<CryptoKey | undefined> {
  const { verifierIv, verifierData } = await getVaultConfig()
  for (const key of masterKeys) if (await checkVerifier(key, verifierIv, verifierData)) return key
  return undefined
}

/**
 * After a change elsewhere this window's key opens nothing new, and nothing that is sealed under it could be opened again.
 * `moreAdvice` is told as well.
 */
export async function requireInForce(masterKey: CryptoKey, moreAdvice = ''): Promise<void> {
  if (await keyInForce(masterKey)) return
  const advice = 'vault 를 잠갔다가 다시 해제한 뒤 다시 시도하세요.'
  throw new Error(`마스터 비밀번호가 다른 곳에서 변경되었습니다. ${advice}${moreAdvice && ` ${moreAdvice}`}`)
}
