import { tellApart } from '~/foundation/text/tell-apart'
import { displayNameOf } from './names'
import { usePeopleFields } from './profiles'
import { shortUserTag } from './user-tag'

interface Person {
  user_tag?: string | null
  display_name?: string | null
}

/**
 * Tells the people of a list apart where they are shown as by `useDisplayName`, with the user's own names for them:
 * "harin.park" where there are two 박하린, else nothing.
 */
export function useNamesakes(people: readonly Person[]): (person: Person) => string {
  const aliases = usePeopleFields((state) => state.aliases)
  const profiles = usePeopleFields((state) => state.profiles)
  return tellApart(
    people,
    ({ user_tag, display_name }) => displayNameOf({ aliases, profiles }, user_tag, display_name),
    ({ user_tag }) => shortUserTag(user_tag),
  )
}

/** The same where the records' own names are shown. */
export const tellPeopleApart = (people: readonly Person[]): ((person: Person) => string) =>
  tellApart(
    people,
    ({ user_tag, display_name }) => display_name || user_tag || '',
    ({ user_tag }) => shortUserTag(user_tag),
  )
