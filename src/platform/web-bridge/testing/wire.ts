import { beforeEach, vi } from 'vitest'

/**
 * Stands in for the server in a test file: keeps what is asked of it and answers what the test tells it. Requests read
 * like `POST /tasks/7/comments {"text":"네"}`, with the path below "/api/v1".
 */
export function standInServer() {
  const server = {
    requests: [] as string[],
    /** The client token that each request carried in its header. */
    tokens: [] as (string | null)[],
    answer: (): Response | Promise<Response> => Response.json({}),
  }
  beforeEach(() => {
    server.requests = []
    server.tokens = []
    server.answer = () => Response.json({})
    vi.stubGlobal('fetch', async (address: string, { method = 'GET', headers, body }: RequestInit = {}) => {
      const path = String(address).slice(location.origin.length).replace('/api/v1', '')
      server.requests.push([method, path, body].filter(Boolean).join(' '))
      server.tokens.push(new Headers(headers).get('X-Client-Token'))
      return server.answer()
    })
  })
  return server
}
