import { useEffect } from 'react'
import { requestProfiles, usePeopleFields } from '~/foundation/people/profiles'
import { entryOf } from '~/foundation/store/entry-of'

/** Those of them who have left the company. Profiles that are not known yet are asked for, all at once. */
export function useDeparted(tags: readonly string[]): string[] {
  const asked = tags.join('\n')
  useEffect(() => requestProfiles(asked.split('\n')), [asked])
  const departed = usePeopleFields(({ profiles }) => tags.filter((tag) => entryOf(profiles, tag)?.departed).join('\n'))
  return departed.split('\n')
}
