import { MessageSquarePlus, Search } from 'lucide-react'
import { useState } from 'react'
import { useT } from '~/foundation/i18n/provider'
import { Modal } from '~/foundation/kit/Modal'
import { Spinner } from '~/foundation/kit/Spinner'
import { TextField } from '~/foundation/kit/TextField'
import { highlightMatch } from '~/foundation/people-search/highlight'
import { formatUserLabel } from '~/foundation/people-search/person-match'
import { usePeopleSearch } from '~/foundation/people-search/use-people-search'
import { useAppStore } from '~/foundation/store/app-store'
import type { FoundUser } from '~/platform/bridge/core'

const mostFound = 15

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
  const { people, isSearching } = usePeopleSearch(query, { search: (text) => api.searchUsers(text, mostFound) })
  const others = people.filter(({ user_tag }) => user_tag !== me)
  return (
    <>
      <TextField
        autoFocus
        aria-label={t('dm.searchPlaceholder')}
        placeholder={t('dm.searchPlaceholder')}
        value={query}
        onChange={(event) => setQuery(event.target.value)}
        startElement={<Search size={16} />}
        endElement={isSearching && <Spinner size={16} />}
        className="shrink-0"
      />
      <div className="-mx-2 mt-2 min-h-0 flex-1 overflow-y-auto narrow:h-[56dvh] narrow:flex-none">
        {others.map((person) => (
          <PersonRow key={person.user_tag} person={person} query={query} onPick={() => onPick(person)} />
        ))}
        {others.length === 0 && (
          <p className="px-2 py-8 text-center text-muted">{query.trim() && !isSearching ? t('dm.noResults') : t('dm.searchHint')}</p>
        )}
      </div>
    </>
  )
}

interface PersonRowProps {
  person: FoundUser
  query: string
  onPick(): void
}

function PersonRow({ person, query, onPick }: PersonRowProps) {
  const name = person.display_name?.trim() || person.user_tag
  return (
    <button
      type="button"
      onClick={onPick}
      className="flex h-12 w-full items-center gap-2.5 rounded-6 px-2 text-left transition-colors hover:bg-hover focus-visible:-outline-offset-2 narrow:h-14"
    >
      <span
        aria-hidden="true"
        className="grid size-8 shrink-0 place-items-center rounded-full bg-avatar font-semibold text-avatar-ink text-caption"
      >
        {Array.from(name).slice(0, 2).join('').toUpperCase()}
      </span>
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium text-ink narrow:text-[15px]">{highlightMatch({ text: name, query })}</span>
        <span className="block truncate text-muted text-small leading-4">{formatUserLabel(person)}</span>
      </span>
    </button>
  )
}
