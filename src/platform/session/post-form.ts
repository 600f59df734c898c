import { getNativePlugin } from '~/platform/bridge/phone-shell'

const timeoutMs = 30_000

/**
 * The requests that make a session, which the REST client cannot carry because it waits for one. Inside the phone shell
 * the native side sends them: an identity provider answers no foreign page.
 */
export async function postForm(
  address: string,
  headers: Record<string, string>,
  body: Record<string, string>,
): Promise<{ ok: boolean; status: number; text: string }> {
  const native = getNativePlugin('NativeHttp')
  if (native) {
    const { status, data } = await native.post(address, headers, body)
    return { ok: status >= 200 && status < 300, status, text: typeof data === 'string' ? data : JSON.stringify(data ?? '') }
  }
  const isForm = headers['Content-Type']?.includes('form-urlencoded')
  const response = await fetch(address, {
    method: 'POST',
    headers,
    body: isForm ? new URLSearchParams(body) : JSON.stringify(body),
    signal: AbortSignal.timeout(timeoutMs),
  })
  return { ok: response.ok, status: response.status, text: await response.text() }
}

/** What a refusal says about itself, short enough for a notice. */
export const refusalText = (request: string, answer: { status: number; text: string }): string =>
  `${request} ${answer.status} ${answer.text.slice(0, 120)}`
