import { restUrl } from '~/platform/bridge/host'
import { fieldsOf } from '~/platform/bridge/json-fields'
import { changeIdentity, getClientToken, getIdentity } from './session'

/** So long the first screen after a sign-in waits to learn whether it is a guest's. */
const maxWaitMs = 3000

let question: { token: string; answered: Promise<void> } | undefined

/** Not by `apiFetch`, which takes a refusal for the end of the session. */
async function askUserKind(token: string): Promise<void> {
  const response = await fetch(restUrl('/api/v1/iam/whoami'), {
    headers: { 'X-Client-Token': token },
    signal: AbortSignal.timeout(maxWaitMs),
  })
  if (!response.ok && response.status !== 404) return
  // A server without access management has no guests.
  const { user_kind } = response.ok ? fieldsOf(await response.json()) : {}
  if (getClientToken() === token) await changeIdentity({ user_kind: user_kind === 'external' ? 'external' : 'internal' })
}

/** Asks once for each session of a window whether the user is a guest, and waits only while this device has never heard it. */
export async function learnUserKind(): Promise<void> {
  const token = getClientToken()
  if (!token) return
  // Without an answer the user keeps the kind known so far; the server refuses a guest by itself.
  if (question?.token !== token) question = { token, answered: askUserKind(token).catch(() => undefined) }
  if (!getIdentity()?.user_kind) await question.answered
}
