import { errorMessage } from '~/platform/bridge/errors'

/** The browser gives a failed decryption no words of its own. */
export const vaultFailureText = (failure: unknown): string => errorMessage(failure, '복호화에 실패했습니다.')
