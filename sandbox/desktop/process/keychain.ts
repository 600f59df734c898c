import { fieldsOf, textOf } from '~/platform/bridge/json-fields'

/** Who is signed in on this installation, and where. */
interface Session {
  serverUrl: string
  token: string
  me: string
}

export type Keychain = ReturnType<typeof createKeychain>

/** What the installation keeps under lock, by the names that the page gives it. Without a sign-in there is no session. */
export function createKeychain() {
  const kept = new Map<string, unknown>()
  const settings = () => fieldsOf(kept.get('app:settings'))
  return {
    get: (key: string) => kept.get(key),
    set: (key: string, value: unknown) => void kept.set(key, value),
    remove: (key: string) => void kept.delete(key),
    keys: () => [...kept.keys()],
    clear: () => kept.clear(),

    /** What the user has chosen. */
    settings,
    session(): Session | undefined {
      const token = textOf(fieldsOf(kept.get('auth:device')).client_token)
      const me = textOf(fieldsOf(kept.get('auth:identity')).user_tag)
      const serverUrl = textOf(settings().server_url)
      return token && me && serverUrl ? { token, me, serverUrl } : undefined
    },
  }
}
