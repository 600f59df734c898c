/*
 * Renders the title bar of the address book with its search and actions. The search text belongs
 * to the caller and goes back through onSearch, and the buttons report what was asked for without
 * opening a dialog themselves. A narrow layout moves the search below the bar and shrinks the
 * create button to an icon.
 */
import { ArrowDownUp, ClipboardPaste, Contact, Merge, Plus } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { PageHeader } from '~/foundation/kit/page/PageHeader'
import { ContactsSettings } from './ContactsSettings'
import type { Notify } from './notices'

/**
 * The dialogs that the header can ask for through onOpen. Creating a contact is not among them,
 * since it has its own callback.
 */
export type ContactsDialog = 'from-text' | 'import-export' | 'duplicates'

interface ContactsHeaderProps {
  /** The search then has a line of its own. */
  isNarrow: boolean
  search: string
  onSearch(text: string): void
  onCreate(): void
  onOpen(dialog: ContactsDialog): void
  onClose(): void
  notify: Notify
}

export function ContactsHeader({ isNarrow, search, onSearch, onCreate, onOpen, onClose, notify }: ContactsHeaderProps) {
  // Built once and placed at one of two spots, so both layouts share value and handler. The spots
  // have different parents, so a change of isNarrow mounts a new field; the search text survives
  // because the caller holds it.
  const searchField = (
    <SearchField
      placeholder="이름·이메일·회사·전화 검색"
      value={search}
      onSearch={onSearch}
      className={isNarrow ? 'px-4 pb-2' : 'mr-2 w-64'}
    />
  )
  return (
    <div className="shrink-0 border-line border-b">
      <PageHeader icon={<Contact />} title="주소록" onClose={onClose}>
        {!isNarrow && searchField}
        <IconButton label="텍스트 붙여넣기로 추가" onClick={() => onOpen('from-text')}>
          <ClipboardPaste />
        </IconButton>
        <IconButton label="가져오기 / 내보내기" onClick={() => onOpen('import-export')}>
          <ArrowDownUp />
        </IconButton>
        <IconButton label="중복 정리" onClick={() => onOpen('duplicates')}>
          <Merge />
        </IconButton>
        <ContactsSettings notify={notify} />
        {isNarrow ? (
          <IconButton label="새 연락처" onClick={onCreate}>
            <Plus className="text-accent" />
          </IconButton>
        ) : (
          <Button variant="primary" icon={<Plus size={14} />} className="mx-1.5" onClick={onCreate}>
            새 연락처
          </Button>
        )}
      </PageHeader>
      {isNarrow && searchField}
    </div>
  )
}
