import { errorMessage } from '~/platform/bridge/errors'

/** The browser gives a failed decryption no words of its own. */
export const vaultFailureText = (failure: unknown): string => errorMessage(failure, '복호화에 실패했습니다.')

/** A host's refusal bears its status, or has it in its text, or only the words. An id in the text may hold the same digits. */
function isRefusal(failure: unknown, signs: RegExp): boolean {
  const status = failure instanceof Error && 'status' in failure ? failure.status : ''
  return signs.test(`${status} ${vaultFailureText(failure)}`)
}
export const isNotFound = (failure: unknown): boolean => isRefusal(failure, /\b404\b|not found/i)
export const isWithoutItemKey = (failure: unknown): boolean => isRefusal(failure, /\b409\b|no item key/i)
