/*
 * Shows one address book at a time, personal or shared, to search, edit, approve and delete
 * contacts and to pick recipients from. `useLoad` holds the contacts of the shown book; the
 * selection, the open form and the visible rows are worked out against them at each render, so a
 * reload corrects all three. Approving, deleting and saving go to the API and then reload, and a
 * change event refreshes the list too. Picking hands entries to the caller and closes.
 */
import { BookUser, Plus } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { LongList } from '~/foundation/kit/lists/LongList'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Loading } from '~/foundation/kit/states/Loading'
import { UnderlinedTabs } from '~/foundation/kit/tabs/UnderlinedTabs'
import { errorMessage } from '~/platform/bridge/errors'
import type { ContactScope } from '~/platform/bridge/namespaces/mail'
import type { ContactRecord } from '~/platform/bridge/tool-records/contacts'
import { endOpenForms } from '../../end-with-dialog'
import type { Notify } from '../../notify'
import { loadContacts, mailApi } from '../../service'
import { type RecipientEntry, type RecipientField, recipientLabels } from '../addresses'
import { ContactForm } from './ContactForm'
import { ContactRow } from './ContactRow'
import { confirmSharedDeletion } from './confirm-shared-deletion'
import { isPending, visibleContacts } from './contacts'

interface AddressBookDialogProps {
  onClose(): void
  onPick(entries: RecipientEntry[], field: RecipientField): void
  notify: Notify
}

const tabs = [
  { key: 'personal', label: '개인' },
  { key: 'shared', label: '공용' },
] as const

const recipientFields = ['to', 'cc', 'bcc'] as const

/** The user's own contacts and the company's, to keep and to write to. Open while mounted. */
export function AddressBookDialog({ onClose, onPick, notify }: AddressBookDialogProps) {
  const [scope, setScope] = useState<ContactScope>('personal')
  const [search, setSearch] = useState('')
  const [wantsPending, setWantsPending] = useState(false)
  const [selectedIds, setSelectedIds] = useState<string[]>([])
  // Undefined means no form, an empty object a form for a new contact, and `edited` the record the
  // form was opened with. The object's identity counts too: `onSaved` compares it to see whether
  // its own form is still the one shown.
  const [form, setForm] = useState<{ edited?: ContactRecord }>()
  const book = useLoad(scope, (shown) => loadContacts(shown))
  // Also brings in changes made outside this dialog, which then reach an open form through
  // `edited`.
  useSubscription(api.mail?.onContactsChanged, book.refresh)

  // Empty until the first load is done. An edited contact that is not in here, for example while
  // the other book is shown, falls back to the record its form was opened with.
  const contacts = book.data ?? []
  // What the user leaves alone is saved as it is by then.
  const edited = contacts.find(({ id }) => id === form?.edited?.id) ?? form?.edited
  // One that was deleted elsewhere is no longer among them.
  const selected = contacts.filter(({ id }) => selectedIds.includes(id))
  // The shared book counts none, so neither the switch nor the filter appears there.
  const pendingCount = scope === 'personal' ? contacts.filter(isPending).length : 0
  // The filter goes with its switch when the last of them is approved.
  const onlyPending = wantsPending && pendingCount > 0
  // Search and filter narrow just the rows. `selected` is taken from `contacts`, so a chosen
  // contact that the search hides is still counted and picked.
  const visible = visibleContacts(contacts, search, onlyPending)

  const deselect = (id: string) => setSelectedIds((ids) => ids.filter((other) => other !== id))
  // Options shared by both actions. `keyOf` ties a run to its contact's id, as one action serves
  // all rows, and the error's own text follows `words`.
  const failing = (words: string) => ({
    keyOf: (contact: ContactRecord) => contact.id,
    onFailure: (failure: unknown) => notify(words + errorMessage(failure), 'error'),
  })
  // The success notice waits for the reload, so that it does not come ahead of the updated list.
  const approve = useAction(async ({ id, name, email }: ContactRecord) => {
    await mailApi().contacts.approve(id)
    await book.reload()
    notify(`${name || email} 을(를) 승인했습니다`, 'success')
  }, failing('승인 실패: '))
  const remove = useAction(async ({ id, name, email }: ContactRecord) => {
    // Only the shared book asks first. A refusal ends the action without an error or a reload.
    if (scope === 'shared' && !(await confirmSharedDeletion(name || email || ''))) return
    await mailApi().contacts.delete(id)
    // Comes after the deletion, so a contact whose deletion failed stays selected.
    deselect(id)
    await book.reload()
  }, failing('삭제 실패: '))

  // Choosing the tab that is already shown must not lose the selection. A real change drops the
  // selection and the pending filter, which belong to the old book, but keeps the search text and
  // an open form.
  function openTab(tab: ContactScope) {
    if (tab === scope) return
    setScope(tab)
    setSelectedIds([])
    setWantsPending(false)
  }

  // Ends the forms before this one unmounts. Unmounting alone counts as an interruption, after
  // which the text typed for a new contact is offered again.
  function closeForm() {
    endOpenForms()
    setForm(undefined)
  }
  // The user's own way out, by the modal. It discards typed text, as `closeForm` does.
  function close() {
    endOpenForms()
    onClose()
  }

  // Calls `onClose` directly and not `close`, so that a half-filled form for a new contact is
  // still there when the book is opened again.
  function pick(field: RecipientField) {
    // Contacts without an address are left out here, although the footer counts them: of three
    // selected with one lacking an address, two are handed over and the notice says 2. If none is
    // left, nothing happens and the dialog stays open.
    const entries = selected.flatMap(({ email, name }) => (email ? { email, name, valid: true } : []))
    if (entries.length === 0) return
    onPick(entries, field)
    notify(`${entries.length}명을 ${recipientLabels[field]}에 추가`, 'info')
    onClose()
  }

  const footer = (
    <>
      <span className="mr-auto text-small text-soft">{selected.length}명 선택</span>
      {recipientFields.map((field) => (
        <Button key={field} variant={field === 'to' ? 'primary' : 'secondary'} disabled={selected.length === 0} onClick={() => pick(field)}>
          {recipientLabels[field]}
        </Button>
      ))}
    </>
  )
  // Two keys below force a fresh start. The form's key is the edited contact's id, so going from
  // one contact to another does not carry typed text along. The list's key joins tab and search,
  // so a new result is mounted as a new list.
  return (
    <Modal open onClose={close} size="lg" title="주소록" footer={footer} bodyClassName="flex basis-120 flex-col gap-3 pb-2!">
      <UnderlinedTabs label="주소록" items={tabs} selected={scope} onSelect={openTab} />
      <div className="flex shrink-0 gap-2">
        <SearchField className="flex-1" placeholder="이름·이메일·회사 검색" value={search} onSearch={setSearch} />
        {pendingCount > 0 && (
          <Button
            variant="plain"
            aria-pressed={onlyPending}
            {...tooltip('받은 메일에서 자동 수집된 미승인 주소만 보기')}
            className="aria-pressed:bg-accent-tint aria-pressed:text-accent-ink"
            onClick={() => setWantsPending(!onlyPending)}
          >
            미승인 {pendingCount}
          </Button>
        )}
        <Button icon={<Plus size={14} />} aria-expanded={Boolean(form)} onClick={() => (form ? closeForm() : setForm({}))}>
          추가
        </Button>
      </div>
      {form && (
        <ContactForm
          key={edited?.id}
          scope={scope}
          edited={edited}
          notify={notify}
          onCancel={closeForm}
          onSaved={() => {
            // Another one may have been opened meanwhile.
            setForm((shown) => (shown === form ? undefined : shown))
            // Runs whichever form is shown by now, since the saved contact has to appear in the
            // list either way.
            void book.reload()
          }}
        />
      )}
      <div className="-mx-2 flex min-h-32 flex-1 flex-col">
        {book.isLoading && !book.data && <Loading />}
        <LoadFailure load={book} />
        {book.data && visible.length === 0 && (
          <EmptyState
            icon={<BookUser size={20} />}
            title={search ? '검색 결과가 없습니다' : '주소록이 비어 있습니다. “추가”로 등록하세요.'}
          />
        )}
        {visible.length > 0 && (
          <LongList key={`${scope} ${search}`} label="연락처 목록" items={visible} itemKey={(contact) => contact.id}>
            {(contact) => (
              <ContactRow
                contact={contact}
                isSelected={selectedIds.includes(contact.id)}
                onToggle={() => (selectedIds.includes(contact.id) ? deselect(contact.id) : setSelectedIds([...selectedIds, contact.id]))}
                onApprove={() => approve.run(contact)}
                onEdit={() => setForm({ edited: contact })}
                onDelete={() => remove.run(contact)}
              />
            )}
          </LongList>
        )}
      </div>
    </Modal>
  )
}
