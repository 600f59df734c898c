import { errorMessage } from '~/platform/bridge/errors'
/** What a failure says about itself, for the end of a sentence. */
export const failureReason = (failure: unknown): string => errorMessage(failure, '알 수 없는 오류')
