import { sameUserGuard } from '~/foundation/store/user-change'
import { UserChangedError } from '~/platform/bridge/errors'

/**
 * A request to the user's messenger server for what the bridge has no member for, on every host. It is neither repeated nor
 * does it announce an expired session. Once its user has signed out it fails, so that no next step follows in another's name.
 * Tools use `createRouteClient`, which stands on it.
 */
export async function fetchFromServer(path: string, request: RequestInit = {}): Promise<Response> {
  const isSameUser = sameUserGuard()
  const { server_url, client_token } = await api.getSettings()
  if (!isSameUser()) throw new UserChangedError()
  if (!server_url) throw new Error('서버 주소가 없습니다.')
  const headers = new Headers(request.headers)
  headers.set('X-Client-Token', client_token ?? '')
  const response = await fetch(server_url.replace(/\/$/, '') + path, { ...request, headers })
  if (!isSameUser()) throw new UserChangedError()
  return response
}
