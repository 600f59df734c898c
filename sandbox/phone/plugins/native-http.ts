/*
 * Sends the app's POST requests with `fetch` and answers status and data, for error statuses too.
 */
import type { PhonePlugins } from '~/platform/bridge/phone-shell'

export const NativeHttp: PhonePlugins['NativeHttp'] = {
  async post(address, headers, body) {
    // The spelling counts: under `content-type` the body would go out as JSON.
    const type = headers['Content-Type'] ?? ''
    const fields = Object.entries(body).map(([name, value]) => [name, String(value)])
    const answer = await fetch(address, {
      method: 'POST',
      headers,
      body: type.includes('form-urlencoded') ? new URLSearchParams(fields) : JSON.stringify(body),
    })
    const isJson = answer.headers.get('content-type')?.includes('json')
    return { status: answer.status, data: isJson ? await answer.json() : await answer.text() }
  },
}
