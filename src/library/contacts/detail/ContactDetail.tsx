/*
 * Shows one contact: its heading with marks and tags, the buttons that act on it, an offer to
 * adopt it if it was collected from mail, and its rows of data. It holds no copy of the record;
 * favorite, delete and promote run through the shared book, while editing, tag filtering and going
 * back are left to the parent. The delete button alone has state, a short armed period between two
 * presses.
 */
import { Pencil, Trash2 } from 'lucide-react'
import { useEffect, useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { Tag } from '~/foundation/kit/marks/Tag'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import type { ContactRecord } from '~/platform/bridge/tool-records/contacts'
import { ContactAvatar, ContactBadges, FavoriteButton } from '../ContactMarks'
import { contactDisplayName, contactOrgLine } from '../display'
import type { AddressBook } from '../use-contacts'
import { BackButton } from './BackButton'
import { ContactDetailRows } from './ContactDetailRows'

interface ContactDetailProps {
  /**
   * Read directly on each render, so a change in the book shows as soon as the parent passes the
   * new record.
   */
  contact: ContactRecord
  /**
   * Its actions are shared by all contacts. The promote button therefore looks for this contact's
   * id in busyKeys, and does not turn busy when another one is being promoted.
   */
  book: AddressBook
  /** Given where the detail covers the list. */
  onBack?(): void
  onEdit(): void
  /**
   * Gets the tag without the '#', which is added for display only.
   */
  onTag(tag: string): void
}

/**
 * Repeated tags are reduced through a Set, because the tag itself is the React key and must be
 * unique. The mail count appears only above 0.
 */
export function ContactDetail({ contact, book, onBack, onEdit, onTag }: ContactDetailProps) {
  // An empty string when company, department and title are all missing; the paragraph is then left
  // out.
  const orgLine = contactOrgLine(contact)
  return (
    <section aria-label="연락처 상세" className="@container min-h-0 flex-1 overflow-y-auto px-5 py-4 narrow:px-4">
      <div className="flex flex-wrap items-start gap-x-3 gap-y-2">
        {onBack && <BackButton onClick={onBack} />}
        <div className="flex min-w-0 flex-1 gap-3 @max-md:order-last @max-md:basis-full">
          <ContactAvatar contact={contact} large />
          <div className="min-w-0">
            <div className="flex flex-wrap items-center gap-x-1.5">
              <h2 className="min-w-0 text-heading text-ink">{contactDisplayName(contact)}</h2>
              {contact.name_en && <span className="text-muted">{contact.name_en}</span>}
              <ContactBadges contact={contact} sharedLabel="공용 주소록" />
            </div>
            {orgLine && <p className="text-soft">{orgLine}</p>}
            {contact.use_count > 0 && <p className="text-muted text-small">메일 {contact.use_count}회 주고받음</p>}
            <div className="mt-2 flex flex-wrap gap-1 empty:hidden">
              {[...new Set(contact.tags)].map((tag) => (
                <Tag key={tag} onClick={() => onTag(tag)}>
                  #{tag}
                </Tag>
              ))}
            </div>
          </div>
        </div>
        <div className="ml-auto flex gap-0.5">
          <FavoriteButton contact={contact} onToggle={book.toggleFavorite.run} />
          <IconButton label="수정" onClick={onEdit}>
            <Pencil />
          </IconButton>
          <DeleteButton asks={contact.scope === 'shared'} onDelete={() => book.remove.run(contact)} />
        </div>
      </div>
      {contact.source === 'auto' && (
        <NoticeStrip
          className="mt-4"
          action={
            <Button
              variant="secondary"
              size="small"
              busy={book.promote.busyKeys.includes(contact.id)}
              onClick={() => book.promote.run(contact)}
            >
              주소록에 추가
            </Button>
          }
        >
          메일에서 자동 수집된 연락처입니다. 주소록에 정식으로 추가할까요?
        </NoticeStrip>
      )}
      <ContactDetailRows contact={contact} />
    </section>
  )
}

/**
 * Milliseconds that a first press stays valid. A second press after that arms the button again
 * instead of deleting.
 */
const armedMs = 3000

interface DeleteButtonProps {
  /** The deletion begins with a question. */
  asks: boolean
  /**
   * Called on the first press if asks is true or the button is armed. For a shared contact that is
   * at once, for a personal one at the second press.
   */
  onDelete(): void
}

/** Deletes at the second press, or asks at the first. */
function DeleteButton({ asks, onDelete }: DeleteButtonProps) {
  // Lives in the button, so it is lost with the detail when another contact is opened, and a press
  // on one contact cannot count towards another.
  const [isArmed, setArmed] = useState(false)
  useEffect(() => {
    // Nothing to time while unarmed; the effect runs again when isArmed changes.
    if (!isArmed) return
    const timer = setTimeout(() => setArmed(false), armedMs)
    // Stops the timer when the button is disarmed or unmounted, so no old timer cuts a later armed
    // period short.
    return () => clearTimeout(timer)
  }, [isArmed])

  return (
    <IconButton
      label={isArmed ? '한 번 더 누르면 삭제됩니다' : '삭제'}
      className={isArmed ? 'bg-rose-600! text-white!' : undefined}
      onClick={() => (isArmed || asks ? onDelete() : setArmed(true))}
    >
      <Trash2 />
    </IconButton>
  )
}
