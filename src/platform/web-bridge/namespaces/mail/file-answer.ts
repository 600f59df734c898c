import type { AttachmentPolicy } from '~/platform/bridge/namespaces/mail'
import { getClientToken } from '~/platform/session/session'
import { fieldOf } from '../../answers'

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
  return fieldOf(await refusal.json().catch(() => undefined), 'policy')
}

/** The name a file answer gives its file. */
export function filenameFromContentDisposition(header: string | null): string | undefined {
  const encoded = header?.match(/filename\*=UTF-8''([^;]+)/i)?.[1]?.trim()
  if (encoded) return decoded(encoded)
  const plain = header?.match(/filename=(?:"([^"]*)"|([^";]*))/i)
  return plain?.[1] || plain?.[2]?.trim() || undefined
}

function decoded(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** The name to save a file answer under. Some mail programs send Hangul in single letters, which most systems show apart. */
export function fileNameOf(answer: Response, wanted: string | undefined, otherwise: string): string {
  return (wanted || filenameFromContentDisposition(answer.headers.get('Content-Disposition')) || otherwise).normalize('NFC')
}
