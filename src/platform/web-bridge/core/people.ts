/*
 * Looks up people, edits the user's own profile and passes presence requests to the socket.
 * Lookups and profile changes go over REST, and a successful profile change is then copied into
 * the stored identity. The presence members return at once, without waiting for any state.
 */
import type { CoreBridge, DeviceEntry, FoundUser } from '~/platform/bridge/core'
import { fieldsOf, textOf } from '~/platform/bridge/json-fields'
import type { UserProfile } from '~/platform/bridge/records'
import { restGet, restPatch } from '~/platform/rest'
import { changeIdentity, getIdentity } from '~/platform/session/session'
import { queryPresenceTags, subscribePresenceTags, unsubscribePresenceTags } from '~/platform/socket/connection'
import { pickList } from '../answers'
import { apiPath } from '../api-path'

const done = { ok: true }

/** More of them would make an address too long for servers. */
const mostTags = 200

const fetchProfiles = async (tags: string[]) =>
  pickList<UserProfile>(await restGet('/api/v1/devices/profiles', { tags: tags.join(',') }), 'profiles')

export const peopleMembers = {
  searchUsers: async (query, limit) => pickList<FoundUser>(await restGet('/api/v1/devices/users', { q: query, limit }), 'users'),
  resolveProfiles: async (tags) => {
    // For 1001 tags this gives six starts, 0 to 1000. An empty list still gives one start, and so
    // one request with empty tags.
    const starts = Array.from({ length: Math.ceil(tags.length / mostTags) || 1 }, (_, index) => index * mostTags)
    // Promise.all keeps the order of the groups, and one failed group fails the whole call.
    return (await Promise.all(starts.map((start) => fetchProfiles(tags.slice(start, start + mostTags))))).flat()
  },

  profile: {
    setName: async (name) => {
      const names = fieldsOf(await restPatch('/api/v1/devices/me', { display_name: name }))
      const display_name = textOf(names.display_name)
      const base_display_name = textOf(names.base_display_name)
      const custom_display_name = textOf(names.custom_display_name)
      // The stored identity changes only if the server returned a display name; otherwise the old
      // one stays.
      if (display_name) await changeIdentity({ display_name, base_display_name, custom_display_name })
      return { display_name, base_display_name, custom_display_name: custom_display_name ?? null }
    },
    setAvatar: async () => {
      throw new Error('아바타 변경은 추후 지원 예정(웹)')
    },
    removeAvatar: async () => {
      // The server comes first: if it refuses, the stored identity keeps its picture.
      await restPatch('/api/v1/devices/me', { avatar_url: null })
      await changeIdentity({ avatar_url: undefined })
    },
  },
  listMyDevices: async () => {
    const me = getIdentity()?.user_tag
    if (!me) return []
    return pickList<DeviceEntry>(await restGet(apiPath`/devices/user/${me}`), 'devices')
  },
  getPendingInviteToken: async () => {
    // An empty invite parameter falls through to token, and without a location both are absent and
    // the result is null.
    const address = new URLSearchParams(globalThis.location?.search)
    return address.get('invite') || address.get('token') || null
  },

  // The answers come as presence events.
  subscribePresence: async (tags) => {
    subscribePresenceTags(tags)
    return done
  },
  unsubscribePresence: async (tags) => {
    unsubscribePresenceTags(tags)
    return done
  },
  queryPresence: async (tags) => {
    queryPresenceTags(tags)
    return done
  },
} satisfies Partial<CoreBridge>
