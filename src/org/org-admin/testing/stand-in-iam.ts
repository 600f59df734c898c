import { vi } from 'vitest'
import { mustRead } from '~/platform/bridge/json-fields'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { type IamWhoami, readWhoami } from '../iam/records'

const base = 'https://talk.example/api/v1/iam'

export const holderOf = (...permissions: string[]): IamWhoami => mustRead(readWhoami, { is_admin: true, permissions })

/**
 * Plays the server: `answers` maps "GET /roles" to a JSON value or a `Response`, and may be changed later. All else gets `{}`.
 * Gives the requests so far, each as "PATCH /roles/r1 {…}".
 */
export function standInIam(answers: Record<string, unknown> = {}): string[] {
  const requests: string[] = []
  standInApi({ getSettings: async () => ({ server_url: new URL(base).origin, client_token: 'T' }) })
  vi.stubGlobal('fetch', async (address: string, { method, body }: RequestInit) => {
    const request = `${method} ${address.slice(base.length)}`
    requests.push(body ? `${request} ${body}` : request)
    const answer = answers[request.replace(/\?.*/, '')] ?? {}
    return answer instanceof Response ? answer.clone() : Response.json(answer)
  })
  return requests
}
