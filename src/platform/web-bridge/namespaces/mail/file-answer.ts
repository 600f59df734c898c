import type { AttachmentPolicy } from '~/platform/bridge/namespaces/mail'
import { getClientToken } from '~/platform/session/session'
import { pickField } from '../../answers'

/** What a refusal without a verdict of its own counts as. */
export const defaultBlockPolicy: AttachmentPolicy = { decision: 'block', category: 'unknown', reason: '보안 정책으로 차단됨' }

/** Asks for a file; it may take as long as it needs. */
export function fetchMailFile(address: string, options: RequestInit = {}): Promise<Response> {
  const headers = new Headers(options.headers)
  const token = getClientToken()
  if (token) headers.set('X-Client-Token', token)
  return fetch(address, { ...options, headers })
}

/** The security check's verdict in a refusal; undefined when it has none. */
export async function policyOf(refusal: Response): Promise<AttachmentPolicy | undefined> {
  return pickField(await refusal.json().catch(() => undefined), 'policy')
}
