/*
 * Lets the user search for a person in a modal and hands the chosen one to the caller. The typed
 * text is the only state held here; the search hook turns it into people, a searching flag and the
 * state of the load, and the list, spinner, failure and hint follow from these. Picking somebody
 * doesn't close the dialog by itself, so the caller does that through `open`.
 */
import { MessageSquarePlus, Search } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useT } from '~/foundation/i18n/provider'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { FoundPersonRow } from '~/foundation/people-search/FoundPersonRow'
import { searchColleagues } from '~/foundation/people-search/search-colleagues'
import { usePeopleSearch } from '~/foundation/people-search/use-people-search'
import { useAppStore } from '~/foundation/store/app-store'
import type { FoundUser } from '~/platform/bridge/core'

interface NewDirectMessageDialogProps {
  open: boolean
  onClose(): void
  onPick(person: FoundUser): void
}

/** Finds the person to write to. */
export function NewDirectMessageDialog({ open, onClose, onPick }: NewDirectMessageDialogProps) {
  const t = useT()
  return (
    <Modal
      open={open}
      onClose={onClose}
      fromTop
      size={460}
      icon={<MessageSquarePlus size={18} />}
      title={t('dm.newTitle')}
      closeLabel={t('common.close')}
      bodyClassName="flex flex-col"
    >
      <PersonSearch onPick={onPick} />
    </Modal>
  )
}

function PersonSearch({ onPick }: { onPick(person: FoundUser): void }) {
  const t = useT()
  const me = useAppStore((state) => state.settings?.user_tag)
  const [query, setQuery] = useState('')
  // What remains of the hook's result describes the load: it goes to `LoadFailure` as a whole, and
  // its `error` suppresses the hint, so that a failure isn't also reported as an empty result.
  const { people, isSearching, ...load } = usePeopleSearch(query, { search: searchColleagues })
  // Leaves out the user, and nobody while the settings are not there yet. Emptiness is judged
  // after this, so a search that finds only the user says there are no results. Blank text, or a
  // search still running with nobody to show, gives the hint instead.
  const others = people.filter(({ user_tag }) => user_tag !== me)
  return (
    <>
      <TextField
        autoFocus
        aria-label={t('dm.searchPlaceholder')}
        placeholder={t('dm.searchPlaceholder')}
        enterKeyHint="search"
        value={query}
        onChange={(event) => setQuery(event.target.value)}
        startElement={<Search size={16} />}
        endElement={isSearching && <Spinner size={16} />}
        className="shrink-0"
      />
      <div className="-mx-2 mt-2 min-h-0 flex-1 overflow-y-auto narrow:h-[calc(56*var(--vh))] narrow:flex-none">
        {others.map((person) => (
          <FoundPersonRow key={person.user_tag} person={person} query={query} onPick={() => onPick(person)} />
        ))}
        <LoadFailure load={load} />
        {others.length === 0 && !load.error && (
          <p className="px-2 py-8 text-center text-muted">{query.trim() && !isSearching ? t('dm.noResults') : t('dm.searchHint')}</p>
        )}
      </div>
    </>
  )
}
