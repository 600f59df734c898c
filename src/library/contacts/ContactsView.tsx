/*
 * Lays out the address book as a list beside, or on narrow widths stacked with, a detail pane. One
 * selection object decides what the pane shows: a contact, its edit form, an empty form or the
 * placeholder. The header, filters and list feed that state, and useContacts supplies the records
 * and the actions on them. Records saved by the editor, the staff directory or the text dialog all
 * come back through showSaved, which puts them into the book before selecting them. Closing goes
 * through the mounted editor if there is one, so that its draft is ended too.
 */
import { Contact } from 'lucide-react'
import { useDeferredValue, useEffect, useRef, useState } from 'react'
import { handBackDraft } from '~/foundation/drafts/hand-back'
import { useNarrowerThan } from '~/foundation/kit/page/element-width'
import { ListDetail } from '~/foundation/kit/page/ListDetail'
import { Page } from '~/foundation/kit/page/Page'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { PluginContext } from '~/foundation/plugins/context'
import type { ContactRecord } from '~/platform/bridge/tool-records/contacts'
import { type ContactsDialog, ContactsHeader } from './ContactsHeader'
import { ContactDetail } from './detail/ContactDetail'
import { AddContactFromTextDialog } from './editor/AddContactFromTextDialog'
import { ContactEditDialog, type ContactEditor } from './editor/ContactEditDialog'
import { contactDraftKey } from './editor/contact-form'
import { EditorPane } from './editor/EditorPane'
import { ContactFilterChips, ContactFilterSidebar } from './list/ContactFilters'
import { ContactList } from './list/ContactList'
import type { ContactFilter } from './list/filters'
import { StaffDirectory } from './list/StaffDirectory'
import { ContactsImportExportDialog } from './transfer/ContactsImportExportDialog'
import { DuplicateContactsDialog } from './transfer/DuplicateContactsDialog'
import { useContacts } from './use-contacts'

const contactsNarrowWidth = 760

/** What the detail pane holds. */
interface Selection {
  /**
   * In 'create' the id is null; in 'edit' it names a contact that must still be in the book for
   * the form to show.
   */
  mode: 'view' | 'edit' | 'create'
  id: string | null
}

/**
 * One shared object, so setting it again when nothing is selected leaves the state identical.
 */
const nothingSelected: Selection = { mode: 'view', id: null }

export function ContactsView({ ctx }: { ctx: PluginContext }) {
  const { notify } = ctx
  const [frame, isNarrow] = useNarrowerThan(contactsNarrowWidth)
  const [search, setSearch] = useState('')
  // The input follows search at once, while the list may lag behind it, so typing stays responsive
  // in a long book.
  const listedSearch = useDeferredValue(search)
  const [filter, setFilter] = useState<ContactFilter>({ kind: 'all' })
  const [staffQuery, setStaffQuery] = useState('')
  const [selection, setSelection] = useState(nothingSelected)
  const { mode, id } = selection
  const [dialog, setDialog] = useState<ContactsDialog | null>(null)
  // The updater looks at the selection of the moment the deletion is reported. If the user has
  // moved on to another contact by then, that one stays open.
  const book = useContacts(ctx, (deletedId) => setSelection((now) => (now.id === deletedId ? nothingSelected : now)))
  const { contacts } = book
  // Looked up on each render instead of being kept in state, so the pane shows the record as the
  // book now has it.
  const selected = contacts.find((contact) => contact.id === id)
  // Set only when the book is loaded and lacks the selected id. With 'k' selected it is null
  // during loading, null while 'k' is listed, and 'k' once it has disappeared. Without the
  // isLoaded check a book still loading would look like a deletion.
  const goneId = selected || !book.isLoaded ? null : id
  // The editor of a vanished contact is no longer rendered, so its draft is handed back from here.
  useEffect(() => {
    if (goneId) handBackDraft(contactDraftKey(goneId))
  }, [goneId])

  // Choosing the contact that is already open returns the same object. An edit in progress
  // therefore stays in edit mode, and the identity check in showSaved still holds.
  const select = (chosenId: string) => setSelection((now) => (now.id === chosenId ? now : { mode: 'view', id: chosenId }))
  // Leaving an edit returns to the same contact in view mode; leaving anything else empties the
  // pane.
  const goBack = () => setSelection(mode === 'edit' ? { mode: 'view', id } : nothingSelected)
  const editorRef = useRef<ContactEditor>(null)
  // The ref is filled only while a form is mounted. Its cancel ends the draft and then calls
  // goBack, but does nothing during a save, so the pane cannot be closed at that time.
  const closeDetail = () => (editorRef.current ? editorRef.current.cancel() : goBack())
  const closeDialog = () => setDialog(null)
  /** Opens it, unless the user has turned to something else while it was saved. */
  function showSaved(stored: ContactRecord) {
    // Comes first and regardless of the selection: the record belongs in the book even if the user
    // has turned elsewhere.
    book.put(stored)
    // Compares object identity, not ids. Any real change of selection makes a new object, so even
    // leaving a contact and returning to it counts as having turned away.
    setSelection((now) => (now === selection ? { mode: 'view', id: stored.id } : now))
  }

  const list = (
    <>
      {isNarrow && <ContactFilterChips contacts={contacts} filter={filter} onFilter={setFilter} />}
      {filter.kind === 'directory' ? (
        <StaffDirectory query={staffQuery} onQuery={setStaffQuery} onAdded={showSaved} notify={notify} />
      ) : (
        <ContactList book={book} filter={filter} search={listedSearch} selectedId={id} onSelect={select} />
      )}
    </>
  )
  // An edit without its record gives false here, and no detail either, so the placeholder appears.
  // The key remounts the form for another contact, so no field state passes from one to the next.
  const editor = (mode === 'create' || (mode === 'edit' && selected)) && (
    <EditorPane key={id} title={selected ? '연락처 수정' : '새 연락처'} onBack={selected || isNarrow ? closeDetail : undefined}>
      <ContactEditDialog
        ref={editorRef}
        contact={selected}
        defaultScope={filter.kind === 'shared' ? 'shared' : 'personal'}
        onCancel={goBack}
        onSaved={showSaved}
        notify={notify}
      />
    </EditorPane>
  )
  // The key also resets state inside the detail, such as a delete button waiting for its second
  // press.
  const detail = selected && (
    <ContactDetail
      key={id}
      contact={selected}
      book={book}
      onBack={isNarrow ? goBack : undefined}
      onEdit={() => setSelection({ mode: 'edit', id })}
      onTag={(tag) => setFilter({ kind: 'tag', tag })}
    />
  )

  return (
    <Page>
      <ContactsHeader
        isNarrow={isNarrow}
        search={search}
        onSearch={setSearch}
        onCreate={() => setSelection((now) => (now.mode === 'create' ? now : { mode: 'create', id: null }))}
        onOpen={setDialog}
        onClose={ctx.navigation.closePlugin}
        notify={notify}
      />
      <div ref={frame} className="flex min-h-0 flex-1">
        {!isNarrow && <ContactFilterSidebar contacts={contacts} filter={filter} onFilter={setFilter} />}
        <ListDetail
          stacked={isNarrow}
          sideWidth={300}
          list={list}
          detail={editor || detail}
          onClose={closeDetail}
          placeholder={<EmptyState icon={<Contact />} title="연락처를 선택하세요" />}
        />
      </div>
      {dialog === 'from-text' && (
        <AddContactFromTextDialog
          onClose={closeDialog}
          onRegistered={(stored) => {
            // The dialog goes before the selection changes, so the new contact is not opened
            // behind it.
            closeDialog()
            showSaved(stored)
          }}
          notify={notify}
        />
      )}
      {dialog === 'import-export' && <ContactsImportExportDialog onClose={closeDialog} onChanged={book.refresh} notify={notify} />}
      {dialog === 'duplicates' && <DuplicateContactsDialog onClose={closeDialog} onChanged={book.refresh} notify={notify} />}
    </Page>
  )
}
