import { errorMessage } from '~/platform/bridge/errors'

/** The browser gives a failed decryption no words of its own. */
export const vaultFailureText = (failure: unknown): string => errorMessage(failure, '복호화에 실패했습니다.')

/* A host's refusal has its status in its text, or only the words. An id in the text may hold the same digits. */
export const isNotFound = (failure: unknown): boolean => /\b404\b|not found/i.test(vaultFailureText(failure))
export const isWithoutItemKey = (failure: unknown): boolean => /\b409\b|no item key/i.test(vaultFailureText(failure))
