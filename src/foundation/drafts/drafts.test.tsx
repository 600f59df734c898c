/*
 * Checks drafts through small forms that use the hooks as a view would, and through the store's
 * own functions. Closing a view or a reload is imitated by unmounting and rendering again, or by
 * writing the draft before the first render. Other windows are imitated by storage events or by a
 * second copy of the module. The store lives at module level, so it outlasts each view and has to
 * be reset between tests.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { announceUserChange } from '~/foundation/store/user-change'
import { DraftNotice } from './DraftNotice'
import { admitDrafts, readDraft, writeDraft } from './drafts'
import { useDraft, useDraftInMemory } from './use-draft'
import { useRecordDraft } from './use-record-draft'

/**
 * The dot at the end leaves out the session key, which begins with "parlora.draft-".
 */
const stored = () => Object.keys(localStorage).filter((key) => key.startsWith('parlora.draft.'))

beforeEach(() => {
  localStorage.clear()
  // Clearing the storage is not enough, as the module still holds drafts in its maps. This makes
  // it forget them, but also ends the session, so admitDrafts has to follow or nothing more would
  // be stored.
  announceUserChange()
  admitDrafts()
})

/**
 * The id is part of the draft's key, so a rerender with another id moves the same element to
 * another draft.
 */
function Note({ id }: { id: string }) {
  const [text, setText, end, notice] = useDraft(`note:${id}`, '')
  return (
    <>
      <DraftNotice draft={notice} />
      <input value={text} onChange={(event) => setText(event.target.value)} />
      <button type="button" onClick={() => end('first')}>
        saved
      </button>
    </>
  )
}
const field = () => screen.getByRole<HTMLInputElement>('textbox')
const type = (value: string) => fireEvent.change(field(), { target: { value } })

test('a text is there again after another record and a closed view, and ends with its save', () => {
  const view = render(<Note id="1" />)
  type('first')
  view.rerender(<Note id="2" />)
  expect(field().value).toBe('')
  view.unmount()
  render(<Note id="1" />)
  expect(field().value).toBe('first')
  type('first and more')
  fireEvent.click(screen.getByRole('button', { name: 'saved' }))
  // The save covered "first" only, so the longer text typed since is still unsaved and stays.
  expect(field().value).toBe('first and more')
  type('first')
  fireEvent.click(screen.getByRole('button', { name: 'saved' }))
  expect([field().value, stored()]).toEqual(['', []])
})

test('only what was left before is announced, and one press drops it', () => {
  const notice = () => screen.queryByText('저장하지 않은 변경이 있습니다')
  const view = render(<Note id="1" />)
  type('first')
  // Typing here does not raise the notice; the draft must already be there when the view comes to
  // its key, as on the return to note 1 below.
  expect(notice()).toBeNull()
  view.rerender(<Note id="2" />)
  expect(notice()).toBeNull()
  view.rerender(<Note id="1" />)
  expect(notice()).not.toBeNull()
  fireEvent.click(screen.getByRole('button', { name: '변경 버리기' }))
  type('anew')
  expect([notice(), field().value]).toEqual([null, 'anew'])
})

/**
 * Has no DraftNotice, so the dialog can learn of the restored text only through useDraft itself.
 * Its button bears the notice's label, so both cases press the same name.
 */
function NoteDialog({ onClose }: { onClose(): void }) {
  const [text, , end] = useDraft('note:1', '')
  return (
    <Modal open title="note" onClose={onClose}>
      <input readOnly value={text} />
      <button type="button" onClick={() => end()}>
        변경 버리기
      </button>
    </Modal>
  )
}

// The rows hold functions because the table is built while the module loads, when the constant
// `person` further down cannot be read yet.
test.each([
  ['without a notice', (onClose: () => void) => <NoteDialog onClose={onClose} />],
  [
    'of a record',
    (onClose: () => void) => (
      <Modal open title="person" onClose={onClose}>
        <Form record={person} />
      </Modal>
    ),
  ],
])('a click beside a dialog does not close it while text from before a reload stands there, %s', (_, dialog) => {
  writeDraft('note:1', 'typed before')
  // A record's draft keeps for a field the value it had when the change began, and the value now.
  writeDraft('person:1', { name: { was: person.name, is: 'typed before' } })
  const onClose = vi.fn()
  render(dialog(onClose))
  const clickBeside = () => fireEvent.click(document.querySelector('.animate-fade-in[aria-hidden]') ?? document.body)
  clickBeside()
  expect(onClose).not.toHaveBeenCalled()
  // Once the draft has ended, nothing typed is at stake and the same click closes the dialog.
  fireEvent.click(screen.getByRole('button', { name: '변경 버리기' }))
  clickBeside()
  expect(onClose).toHaveBeenCalled()
})

test('the views of other windows follow', () => {
  render(<Note id="1" />)
  type('here')
  localStorage.setItem('parlora.draft.note:1', '"there"')
  // Browsers send storage events to the other windows only, so the test sends it itself. The event
  // drops the cached "here", and the next read takes "there" from storage.
  act(() => void window.dispatchEvent(new StorageEvent('storage', { key: 'parlora.draft.note:1' })))
  expect(field().value).toBe('there')
})

test('after a sign-out nothing is left, and no window writes it back before somebody signs in', () => {
  render(<Note id="1" />)
  type('private')
  act(announceUserChange)
  expect([field().value, stored()]).toEqual(['', []])
  // With the session ended, the text is kept in this window's map but not written to storage.
  // admitDrafts then forgets it, so the next user starts with an empty field.
  type('late')
  expect(stored()).toEqual([])
  act(admitDrafts)
  expect(field().value).toBe('')
  type('next user')
  expect(stored()).toHaveLength(1)
})

test('a window that has not heard of the sign-out leaves the next user’s drafts alone', async () => {
  // The import after the reset gives a second store with its own session and maps over the same
  // localStorage. It has to be loaded before the announcement, while the old session still stands.
  vi.resetModules()
  const other = await import('./drafts')
  const { announceUserChange: announceThere } = await import('~/foundation/store/user-change')
  announceUserChange()
  admitDrafts()
  writeDraft('note:1', 'next user')
  other.writeDraft('note:1', 'late')
  // The second window finds a session other than its own, so it does not empty the storage. It
  // knows "late" where "next user" is stored, and what differs is left alone.
  announceThere()
  expect(localStorage.getItem('parlora.draft.note:1')).toBe('"next user"')
})

test('what was typed before the sign-out of another window was heard here goes with it', () => {
  writeDraft('note:1', 'typed on')
  localStorage.setItem('parlora.draft.note:2', '"next user"')
  localStorage.setItem('parlora.draft-session', 'later')
  window.dispatchEvent(new StorageEvent('storage', { key: 'parlora.draft-session' }))
  // note:1 goes because storage still holds just what this window wrote. note:2 was never known
  // here and stays, but reads as undefined until somebody is admitted under the new session.
  expect([stored(), readDraft('note:2')]).toEqual([['parlora.draft.note:2'], undefined])
})

test('what must not lie on the device stays in memory', () => {
  function Secret() {
    const [text, setText] = useDraftInMemory('pin', '')
    return <input value={text} onChange={(event) => setText(event.target.value)} />
  }
  const view = render(<Secret />)
  type('1234')
  view.unmount()
  render(<Secret />)
  // The text outlasts the unmounted view because the map belongs to the module, while no draft key
  // appears in storage.
  expect([field().value, stored()]).toEqual(['1234', []])
})

const person = { name: '한지우', phone: '02-1', memo: '', tags: ['a'] }

function Form({ record }: { record: typeof person }) {
  const draft = useRecordDraft('person:1', record)
  return (
    <>
      <DraftNotice draft={draft} />
      <input value={draft.fields.name} onChange={(event) => draft.change({ name: event.target.value })} />
      <button type="button" onClick={() => draft.change({ tags: [...draft.fields.tags, 'mine'] })}>
        tag
      </button>
      <button type="button" onClick={() => draft.end({ name: '한지우 팀장' })}>
        saved
      </button>
      <output>{JSON.stringify({ ...draft.fields, changes: draft.changes })}</output>
    </>
  )
}
const shown = () => JSON.parse(document.querySelector('output')?.textContent ?? '')

test('only changed fields are kept, and laid over the record as it is now', () => {
  const view = render(<Form record={person} />)
  type('한지우 팀장')
  expect(screen.queryByText('저장하지 않은 변경이 있습니다')).toBeNull()
  view.unmount()
  render(<Form record={{ ...person, phone: '02-2' }} />)
  // The name comes from the draft and the phone from the newer record, since the draft holds no
  // phone.
  expect(shown()).toEqual({ name: '한지우 팀장', phone: '02-2', memo: '', tags: ['a'], changes: { name: '한지우 팀장' } })
  // getByText throws when nothing matches, so the call is itself the check.
  screen.getByText('저장하지 않은 변경이 있습니다')
  fireEvent.click(screen.getByRole('button', { name: '변경 버리기' }))
  expect([shown().name, readDraft('person:1')]).toEqual(['한지우', undefined])
  type('한지우 이사')
  expect(screen.queryByText('저장하지 않은 변경이 있습니다')).toBeNull()
})

test('where somebody else has changed the same field, theirs is shown, and the typed text can be copied', () => {
  const view = render(<Form record={person} />)
  type('한지우 팀장')
  view.unmount()
  render(<Form record={{ ...person, name: '한지우 이사' }} />)
  // The draft began from "한지우" but the record now says "한지우 이사", so the typed name is no longer a
  // change and is only offered for copying.
  expect(shown()).toMatchObject({ name: '한지우 이사', changes: {} })
  screen.getByText(/한지우 팀장/)
  screen.getByRole('button', { name: '복사' })
  fireEvent.click(screen.getByRole('button', { name: '닫기' }))
  expect(screen.queryByText(/한지우 팀장/)).toBeNull()
})

test('a text that was saved trimmed, without an answer, was overtaken by nobody', () => {
  const view = render(<Form record={person} />)
  type('한지우 팀장 ')
  view.unmount()
  render(<Form record={{ ...person, name: '한지우 팀장' }} />)
  // The record differs from where the draft began, yet equals the typed text without its last
  // space, so it counts as the user's own save.
  expect(screen.queryByText(/입력하던 내용/)).toBeNull()
})

test('what was typed during a save is a change of what was saved, not of the text before', () => {
  const view = render(<Form record={person} />)
  type('한지우 팀장님')
  fireEvent.click(screen.getByRole('button', { name: 'saved' }))
  view.unmount()
  render(<Form record={{ ...person, name: '한지우 팀장' }} />)
  // The save moves the starting value to "한지우 팀장". Had it stayed "한지우", the user's own save would
  // look like somebody else's change and overrule the longer text.
  expect(shown().changes).toEqual({ name: '한지우 팀장님' })
})

test('a list keeps the changes of both', () => {
  const view = render(<Form record={person} />)
  fireEvent.click(screen.getByRole('button', { name: 'tag' }))
  view.unmount()
  render(<Form record={{ ...person, tags: ['theirs', 'a'] }} />)
  // Between "a" and "a, mine" the user added one entry, and that addition is laid over the newer
  // list.
  expect(shown().tags).toEqual(['theirs', 'a', 'mine'])
})

test('a colleague’s change while the form is open leaves what is being typed', () => {
  const view = render(<Form record={person} />)
  type('한지우 팀장')
  view.rerender(<Form record={{ ...person, name: '한지우 이사', phone: '02-2' }} />)
  // Unlike after a remount, the conflicting name does not displace the typed one here, while the
  // untouched phone follows the record.
  expect(shown()).toMatchObject({ name: '한지우 팀장', phone: '02-2' })
})
