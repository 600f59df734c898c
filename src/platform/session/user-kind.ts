import { ApiError } from '~/platform/bridge/errors'
import { fieldsOf } from '~/platform/bridge/json-fields'
import { apiFetch } from '~/platform/rest'
import { changeIdentity, getClientToken, getIdentity } from './session'

/** So long the first screen after a sign-in waits to learn whether it is a guest's. */
const maxWaitMs = 3000

let question: { token: string; answered: Promise<void> } | undefined

async function askUserKind(token: string): Promise<void> {
  const answer = await apiFetch('/api/v1/iam/whoami', { timeoutMs: maxWaitMs }).catch((failure: unknown) => {
    // A server without access management has no guests.
    if (failure instanceof ApiError && failure.status === 404) return {}
    throw failure
  })
  if (getClientToken() === token) await changeIdentity({ user_kind: fieldsOf(answer).user_kind === 'external' ? 'external' : 'internal' })
}

/** Asks once for each session of a window whether the user is a guest, and waits only while this device has never heard it. */
export async function learnUserKind(): Promise<void> {
  const token = getClientToken()
  if (!token) return
  // Without an answer the user keeps the kind known so far; the server refuses a guest by itself.
  if (question?.token !== token) question = { token, answered: askUserKind(token).catch(() => undefined) }
  if (!getIdentity()?.user_kind) await question.answered
}
