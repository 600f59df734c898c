import { useAppStore } from '../store/app-store'

const absoluteAddress = /^(https?|data|blob):/i

/**
 * The address from which a picture or file is loaded. Paths come from other people's messages and profiles, so the
 * separator is always ours: whatever the path says, the token only ever reaches `serverUrl`.
 */
export function withMediaToken(address: string | null | undefined, serverUrl: string, clientToken: string): string {
  if (!address) return ''
  if (absoluteAddress.test(address)) return address
  const joined = serverUrl.replace(/\/$/, '') + (address.startsWith('/') ? '' : '/') + address
  // Without a server address, a path such as "//host/x" would name a host of its own.
  if (!serverUrl || !clientToken) return joined
  return `${joined}${joined.includes('?') ? '&' : '?'}token=${encodeURIComponent(clientToken)}`
}

/** The same with the signed-in user's server and token; nothing for an empty path. */
export function resolveServerMediaUrl(path: string | null | undefined): string | undefined {
  const settings = useAppStore.getState().settings
  return withMediaToken(path, settings?.server_url ?? '', settings?.client_token ?? '') || undefined
}

/** The same for a component, which is rendered again when the token changes. */
export function useMediaAddress(): (path: string | null | undefined) => string {
  const serverUrl = useAppStore((state) => state.settings?.server_url ?? '')
  const clientToken = useAppStore((state) => state.settings?.client_token ?? '')
  return (path) => withMediaToken(path, serverUrl, clientToken)
}
