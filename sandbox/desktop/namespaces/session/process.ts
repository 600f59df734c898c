/*
 * Signs users in and out, exposes the keychain and sends presence requests over the server
 * connection. Each window keeps its own set of watched tags, while the connection is shared by
 * them all. Methods that declare `this` need the calling window there.
 */
import type { Desktop } from '../../process/desktop'
import type { HostWindow } from '../../process/windows'

const done = { ok: true }

/** Who is signed in, what is kept for them, and the line to their server. */
export function members({ keychain, signIn, connection, windows, enterUser, forgetUser, endSession }: Desktop) {
  const watchedElsewhere = (tag: string) => windows.all().some((window) => window.watched.has(tag))
  return {
    keychain: {
      get: keychain.get,
      set: keychain.set,
      remove: keychain.remove,
      keys: keychain.keys,
    },
    fetchAuthConfig: signIn.config,
    async registerDevice({ user_tag, server_url }: { user_tag: string; server_url: string }): Promise<void> {
      await signIn.byTag(server_url, user_tag)
      // Reached only when the sign-in succeeded; a failure leaves the user not entered.
      enterUser()
    },
    /** The user's own sign-out; the other windows learn of it. */
    signOut(this: HostWindow): void {
      keychain.clear()
      forgetUser()
      windows.tell('auth:logged-out', {}, this)
    },
    endSession,

    reconnect() {
      connection.reconnect()
      return done
    },
    notifyNotificationsRead(this: HostWindow): void {
      windows.tell('notifications:read-changed', undefined, this)
    },

    subscribePresence(this: HostWindow, tags: string[]) {
      for (const tag of tags) this.watched.add(tag)
      connection.send({ type: 'presence:subscribe', tags })
      return done
    },
    unsubscribePresence(this: HostWindow, tags: string[]) {
      // The tag leaves this window's set first, or the window would count itself as still
      // watching. If another window watches 'b', unsubscribing 'a' and 'b' sends only 'a'.
      for (const tag of tags) this.watched.delete(tag)
      connection.send({ type: 'presence:unsubscribe', tags: tags.filter((tag) => !watchedElsewhere(tag)) })
      return done
    },
    // The return value says that the question was sent, and doesn't hold the presence itself.
    queryPresence(tags: string[]) {
      connection.send({ type: 'presence:query', tags })
      return done
    },
  }
}
