import type { CreateChannelRequest, FoundUser } from '~/platform/bridge/core'
import type { Priority } from '~/platform/bridge/records'
import { isValidSlug, slugFromName } from './slug'

/** What the user has filled in of a new channel. */
export interface ChannelDraft {
  name: string
  slug: string
  /** The user typed the slug, so it no longer follows the name. */
  isSlugOwn: boolean
  description: string
  visibility: 'public' | 'private'
  priority: Priority
  /** In the order they were added; the creator is not among them. */
  members: FoundUser[]
  /** What stands in the field for the tag of somebody who has never signed in. */
  typedTag: string
}

export function newDraft(name: string): ChannelDraft {
  return {
    name,
    slug: slugFromName(name),
    isSlugOwn: false,
    description: '',
    visibility: 'public',
    priority: 'normal',
    members: [],
    typedTag: '',
  }
}

/** The slug follows the name until the user types one, and again once the name has been emptied. */
export function withName(draft: ChannelDraft, name: string): ChannelDraft {
  const isSlugOwn = draft.isSlugOwn && name !== ''
  return { ...draft, name, isSlugOwn, slug: isSlugOwn ? draft.slug : slugFromName(name) }
}

export function withSlug(draft: ChannelDraft, slug: string): ChannelDraft {
  return { ...draft, slug: slug.toLowerCase(), isSlugOwn: true }
}

export function withMember(draft: ChannelDraft, person: FoundUser, me: string | undefined): ChannelDraft {
  const isTaken = person.user_tag === me || draft.members.some(({ user_tag }) => user_tag === person.user_tag)
  return isTaken ? draft : { ...draft, members: [...draft.members, person] }
}

/** Takes the typed tag among the members. */
export function withTypedTag(draft: ChannelDraft, me: string | undefined): ChannelDraft {
  const user_tag = draft.typedTag.trim()
  if (!user_tag) return draft
  return withMember({ ...draft, typedTag: '' }, { user_tag, display_name: null, email: null, avatar_url: null }, me)
}

export const canCreate = ({ name, slug }: ChannelDraft): boolean => name.trim() !== '' && isValidSlug(slug)

export function creationRequest({ name, slug, description, visibility, priority, members }: ChannelDraft): CreateChannelRequest {
  return {
    slug,
    name: name.trim(),
    description: description.trim(),
    visibility,
    default_priority: priority,
    member_user_tags: members.map((member) => member.user_tag),
  }
}
