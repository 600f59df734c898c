/** What a failure says about itself, for the end of a sentence. */
export const failureReason = (failure: unknown): string => (failure instanceof Error && failure.message) || '알 수 없는 오류'
