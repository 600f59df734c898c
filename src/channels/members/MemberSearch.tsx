/*
 * A search field that offers colleagues to be added to a channel. The query goes through
 * `usePeopleSearch`, the parent's `isExcluded` sifts the results, and a picked tag goes to
 * `onPick`, whose answer decides whether the field is emptied. While any change is under way all
 * offered rows are disabled, and the one concerned shows a spinner.
 */
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { FoundPersonRow } from '~/foundation/people-search/FoundPersonRow'
import { searchColleagues } from '~/foundation/people-search/search-colleagues'
import { usePeopleSearch } from '~/foundation/people-search/use-people-search'
import { useChannelInfoT } from '../info/texts'

const maxOffered = 8

interface MemberSearchProps {
  isExcluded(tag: string): boolean
  /** Who is being added or removed. */
  busyTag: string | null
  /** Answers whether the person is in now. */
  onPick(tag: string): Promise<boolean>
}

/** Finds colleagues who are not in the channel yet. */
export function MemberSearch({ isExcluded, busyTag, onPick }: MemberSearchProps) {
  const t = useChannelInfoT()
  const [query, setQuery] = useState('')
  // The rest, `load`, feeds the failure message; its `error` also keeps "no result" from being
  // claimed when the search merely failed.
  const { people, isSearching, ...load } = usePeopleSearch(query, { search: searchColleagues })
  // Excluded people are dropped before the cut, so they use up no places: of 12 found with 3
  // excluded, 8 are offered, not 5.
  const offered = people.filter((person) => !isExcluded(person.user_tag)).slice(0, maxOffered)
  // `query` is the text at the time of the pick, `typed` the text now. Picked at "ar" and still
  // "ar", the field is emptied; if it says "bo" by then, it stays. A false answer also leaves it,
  // ready for another try.
  const pick = async (tag: string) => {
    // What was typed meanwhile is not lost.
    if (await onPick(tag)) setQuery((typed) => (typed === query ? '' : typed))
  }
  return (
    <div className="mb-2">
      <SearchField autoFocus placeholder={t('channelInfo.memberAddSearchPlaceholder')} value={query} onSearch={setQuery} />
      {offered.length > 0 && (
        <div className="-mx-2 mt-1.5 border-line border-b pb-1.5">
          {offered.map((person) => (
            <FoundPersonRow
              key={person.user_tag}
              person={person}
              query={query}
              disabled={busyTag !== null}
              endElement={person.user_tag === busyTag ? <Spinner size={16} /> : <Plus size={16} className="text-faint" />}
              onPick={() => void pick(person.user_tag)}
            />
          ))}
        </div>
      )}
      <LoadFailure load={load} />
      {query && !isSearching && !load.error && offered.length === 0 && (
        <p className="mt-2 text-muted text-small">{t('channelInfo.memberSearchNoResult')}</p>
      )}
    </div>
  )
}
