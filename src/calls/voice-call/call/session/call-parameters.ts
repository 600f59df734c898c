import { jsonOf, listOf, textOf } from '~/platform/bridge/json-fields'
import type { Invitee } from '../../../engine/room/pending-invites'

/** What the host opened the window for. */
export interface CallParameters {
  room_id: string
  is_host: boolean
  channel_slug: string | undefined
  invitees: Invitee[]
  /** Stands for the other side until somebody is there. */
  host_name: string | undefined
}

const readTexts = jsonOf(listOf((value) => (typeof value === 'string' ? value : undefined)))

/** From the window's location hash; nothing without a room. */
export function readCallParameters(hash: string): CallParameters | undefined {
  const query = new URLSearchParams(hash.slice(hash.indexOf('?') + 1))
  const field = (name: string) => textOf(query.get(name))
  const room_id = field('room_id')
  if (!room_id) return undefined
  const names = readTexts(query.get('invitee_names'))
  const is_host = (field('role') ?? 'host') === 'host'
  return {
    room_id,
    is_host,
    channel_slug: field('channel_slug'),
    invitees: is_host
      ? readTexts(query.get('invitees')).map((user_tag, place) => ({ user_tag, display_name: names[place] || undefined }))
      : [],
    host_name: field('host_name') ?? field('host_tag'),
  }
}
