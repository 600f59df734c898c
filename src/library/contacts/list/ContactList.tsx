/*
 * Shows the contacts of an address book that pass the filter and the search, as a list of
 * selectable rows with a favorite button. The book supplies the contacts, the load state and the
 * favorite action; the selection belongs to the parent and changes through onSelect. Filtering
 * happens on each render, so a change in the book shows without a step of its own.
 */
import { Contact } from 'lucide-react'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { LongList } from '~/foundation/kit/lists/LongList'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import type { ContactRecord } from '~/platform/bridge/tool-records/contacts'
import { ContactAvatar, ContactBadges, FavoriteButton } from '../ContactMarks'
import { contactDisplayName, contactOrgLine, dottedLine } from '../display'
import type { AddressBook } from '../use-contacts'
import { type ContactFilter, emptyListText, filterKey, visibleContacts } from './filters'

interface ContactListProps {
  book: AddressBook
  filter: ContactFilter
  search: string
  /**
   * An id that is not among the visible contacts simply marks no row.
   */
  selectedId: string | null
  onSelect(id: string): void
}

/**
 * The order of the checks matters: a running load hides an earlier error, and an empty list is
 * reported only when neither applies. LongList is keyed by filter and search, so a change of
 * either mounts a new list instead of carrying over the state of the old one.
 */
export function ContactList({ book, filter, search, selectedId, onSelect }: ContactListProps) {
  if (book.isLoading) return <Loading />
  if (book.loadError !== undefined) return <ErrorState title="불러오지 못했습니다" description={book.loadError} onRetry={book.reload} />
  const visible = visibleContacts(book.contacts, filter, search)
  if (visible.length === 0) return <EmptyState icon={<Contact />} title={emptyListText(filter, search)} />
  return (
    <LongList
      key={`${filterKey(filter)} ${search}`}
      label="연락처 목록"
      items={visible}
      itemKey={({ id }) => id}
      header={<div className="h-1.5" />}
    >
      {(contact) => (
        <ContactRow
          contact={contact}
          isSelected={contact.id === selectedId}
          onSelect={onSelect}
          onToggleFavorite={book.toggleFavorite.run}
        />
      )}
    </LongList>
  )
}

interface ContactRowProps {
  contact: ContactRecord
  isSelected: boolean
  onSelect(id: string): void
  onToggleFavorite(contact: ContactRecord): void
}

/**
 * The favorite button is laid over the row as its sibling, not placed inside it, so a click on it
 * does not also select the contact. The empty endElement keeps room for it at the row's end.
 */
function ContactRow({ contact, isSelected, onSelect, onToggleFavorite }: ContactRowProps) {
  const name = contactDisplayName(contact)
  // `||` rather than `??`, so that an empty email also gives way to the phone number. If the
  // joined line is empty, the row gets no meta element.
  const facts = dottedLine(contact.email || contact.phone, contactOrgLine(contact))
  return (
    <div className="relative">
      <ListRow
        twoLines
        active={isSelected}
        aria-current={isSelected}
        startElement={<ContactAvatar contact={contact} />}
        title={
          <span className="flex items-center gap-1">
            <span title={name} className={isSelected ? 'truncate' : 'truncate font-medium text-ink'}>
              {name}
            </span>
            <ContactBadges contact={contact} sharedLabel="공용" />
          </span>
        }
        metaElements={facts ? [facts] : []}
        endElement={<span className="w-2.5 shrink-0 narrow:w-6" />}
        onClick={() => onSelect(contact.id)}
      />
      <div className="absolute top-1/2 right-2.5 flex -translate-y-1/2">
        <FavoriteButton contact={contact} onToggle={onToggleFavorite} />
      </div>
    </div>
  )
}
