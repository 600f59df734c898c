/*
 * Checks which rights a user is offered, given the user's kind, their part in the channel and the
 * channel's state. `rightsOf` turns the granted rights into one line of names, so a case compares
 * the full set and an extra right fails as surely as a missing one. Most operations need no
 * support from the host, but three are offered just when the host has a function for them.
 */
import { beforeEach, expect, it } from 'vitest'
import type { ChannelRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { channelRights } from './rights'

/**
 * Is not called here: `channelRights` looks only at whether a function exists.
 */
const offered = async () => undefined
const newHost = { renameChannel: offered, setChannelVisibility: offered, setChannelHistoryVisibility: offered }

beforeEach(() => standInApi(newHost))

const ara = { user_tag: 'ara', user_kind: 'internal' } as const
const guest = { user_tag: 'guest', user_kind: 'external' } as const

/** Ara is a member of the channel and has made it, unless the case says otherwise. */
function rightsOf(user: typeof ara | typeof guest, change: Partial<ChannelRecord> = {}): string {
  // Fields in `change` win over the defaults, also when they are null, as with a creator who has
  // left.
  const channel: ChannelRecord = {
    slug: 'hall',
    name: '강당',
    visibility: 'public',
    created_by: 'ara',
    subscription: { subscribed: true },
    ...change,
  }
  // The names come in the order in which `channelRights` builds its object, so reordering it there
  // breaks the expected lines.
  return Object.entries(channelRights(channel, user))
    .flatMap(([right, isGiven]) => (isGiven ? right : []))
    .join(' ')
}

/**
 * Leaves out 'propose', since a member of a project has the rest but not that.
 */
const member = 'rename leave addMembers inviteGuests ownSettings editTags'

it.each([
  ['its creator', ara, {}, 'rename changeVisibility archive leave addMembers removeMembers inviteGuests ownSettings editTags propose'],
  [
    'the creator of a private one',
    ara,
    { visibility: 'private' },
    'rename changeVisibility changeHistory archive leave addMembers removeMembers inviteGuests ownSettings editTags propose',
  ],
  ['a creator who has left', ara, { subscription: null }, 'changeVisibility archive removeMembers editTags propose'],
  ['the creator once it is archived', ara, { archived: true }, 'archive leave'],
  ['a member', ara, { created_by: 'bom' }, `${member} propose`],
  ['a member without a known creator', ara, { created_by: null }, `${member} propose`],
  ['a member of a project', ara, { created_by: 'bom', kind: 'project' }, member],
  ['a member once it is archived', ara, { created_by: 'bom', archived: true }, 'leave'],
  ['somebody who looks in', ara, { created_by: 'bom', subscription: { subscribed: false } }, 'editTags propose'],
  ['a guest', guest, {}, 'rename leave ownSettings editTags'],
] as const)('offers %s what is theirs to do', (_who, user, change, rights) => expect(rightsOf(user, change)).toBe(rights))

// Without the three functions, the creator of a private channel loses `rename`, `changeVisibility`
// and `changeHistory` and keeps the others.
it('offers nothing that the host cannot do', () => {
  standInApi()
  expect(rightsOf(ara, { visibility: 'private' })).toBe('archive leave addMembers removeMembers inviteGuests ownSettings editTags propose')
})
