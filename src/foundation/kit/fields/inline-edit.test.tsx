/*
 * Drives `useInlineEdit` through a bare button and input, and checks which pairs of new and stored
 * text reach `onSave`, what the next edit starts from, and what is handed back as a toast. A
 * `rerender` with another `value` plays the stored text changing, and an unmount plays the place
 * vanishing. Drafts and the queues of saves are kept per `draftKey` beyond a single mount, so each
 * test that needs a key uses its own.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { announceUserChange } from '~/foundation/store/user-change'
import { clearToasts, getToasts } from '~/foundation/toast/toast'
import { useInlineEdit } from './inline-edit'

/**
 * Shows either the button or the input, so opening an edit and ending it swap the two elements as
 * in a real place.
 */
function Name(options: Parameters<typeof useInlineEdit>[0]) {
  const { isEditing, opener, field } = useInlineEdit(options)
  return isEditing ? <input {...field} /> : <button type="button" {...opener} />
}

/**
 * A save that succeeds does not change `value` here; only `store` does.
 */
function show(isStored = true) {
  const onSave = vi.fn(async () => isStored)
  const { rerender } = render(<Name value="old" onSave={onSave} />)
  return { onSave, store: (value: string) => rerender(<Name value={value} onSave={onSave} />) }
}

// Toasts outlive a test, and `notices` would count those of the one before.
beforeEach(clearToasts)

/**
 * Looked up anew each time, since every edit puts a new input on the page.
 */
const field = () => screen.getByRole<HTMLInputElement>('textbox')
const open = () => fireEvent.click(screen.getByRole('button'))
const type = (value: string) => fireEvent.change(field(), { target: { value } })

/**
 * Holds on to the input, because the key may take it off the page before the blur is sent. The
 * blur must find the edit already ended, or Enter would save twice and Escape would save after
 * all.
 */
async function pressAndBlur(key: string) {
  const input = field()
  await act(async () => {
    fireEvent.keyDown(input, { key })
    fireEvent.blur(input)
  })
}

test.each([
  ['Enter', [['new', 'old']]],
  ['Escape', []],
])('%s and the blur after it', async (key, saves) => {
  const { onSave } = show()
  open()
  type('new')
  await pressAndBlur(key)
  expect(onSave.mock.calls).toEqual(saves)
  // Focus goes back to the button only when a key ended the edit; the blur that follows must not
  // turn this into an edit ended by leaving.
  expect(document.activeElement).toBe(screen.getByRole('button'))
})

// In the first visit nothing is typed, so the blur has no change to save, although the stored text
// is no longer the one the edit began with.
test("a colleague's change is neither undone by a visit to the field nor put over what is typed", () => {
  const { onSave, store } = show()
  open()
  store('theirs')
  fireEvent.blur(field())
  expect(onSave).not.toHaveBeenCalled()

  open()
  expect(field().value).toBe('theirs')
  type('mine')
  store('theirs again')
  expect(field().value).toBe('mine')
})

test('a text that could not be saved is there for the next try', async () => {
  const { onSave } = show(false)
  open()
  type('new')
  await pressAndBlur('Enter')
  // Nothing is typed this time: the text kept from the failed save counts as changed from the
  // start, so Enter alone sends it again.
  open()
  await pressAndBlur('Enter')
  expect(onSave.mock.calls).toEqual([
    ['new', 'old'],
    ['new', 'old'],
  ])
})

test('a text that was being typed when its place vanished is there for the next edit, unless Escape gave it up', async () => {
  const options = { value: 'old', onSave: async () => true, draftKey: 'task-title:1' }
  const first = render(<Name {...options} />)
  open()
  type('half')
  // No save and no blur is needed for the text to survive: each change writes it to the draft.
  first.unmount()
  render(<Name {...options} />)
  open()
  expect(field().value).toBe('half')
  await pressAndBlur('Escape')
  open()
  expect(field().value).toBe('old')
})

const notices = () => getToasts().map(({ message }) => message)

test('what was typed over a text that another device has changed meanwhile is handed back', async () => {
  const { onSave, store } = show()
  open()
  type('mine')
  store('theirs')
  // Typing on after the change must not make 'theirs' the text this was made from. `was` stays
  // 'old', so the save still notices the clash.
  type('mine, more')
  await pressAndBlur('Enter')
  expect(onSave).not.toHaveBeenCalled()
  expect(notices()).toEqual(['mine, more'])
  open()
  expect(field().value).toBe('theirs')
})

test('another device may also go back to what was saved here before', async () => {
  const { onSave, store } = show()
  for (const text of ['one', 'one, two']) {
    open()
    type(text)
    await pressAndBlur('Enter')
    store(text)
  }
  open()
  type('one, two, three')
  // Only the last save, 'one, two', counts as our own. If 'one' did too, the other device's return
  // to it would be overwritten.
  store('one')
  await pressAndBlur('Enter')
  expect(onSave).toHaveBeenCalledTimes(2)
  expect(notices()).toEqual(['one, two, three'])
})

test('before a save the stored text is read anew, unless that fails', async () => {
  const onSave = vi.fn(async () => true)
  const readStored = vi.fn().mockResolvedValueOnce('theirs').mockRejectedValueOnce(new Error('offline')).mockResolvedValue('mine again')
  render(<Name value="old" onSave={onSave} readStored={readStored} />)
  // The first read finds 'theirs' and hands 'mine' back. The second fails, so the save goes by
  // `value`, 'old'. The third finds 'mine again', which was saved from here. The space in 'old '
  // is needed because a change to the text already shown fires no `onChange`.
  for (const text of ['mine', 'mine again', 'old ']) {
    open()
    type(text)
    await pressAndBlur('Enter')
  }
  expect(notices()).toEqual(['mine'])
  expect(onSave.mock.calls).toEqual([
    ['mine again', 'old'],
    ['old ', 'mine again'],
  ])
})

test('a save from here is no such change, though its answer is late or lost and the server has trimmed it', async () => {
  const onSave = vi.fn(async () => false)
  const name = (value: string) => <Name value={value} onSave={onSave} draftKey="task-title:2" />
  const first = render(name('old'))
  open()
  type('mine ')
  await pressAndBlur('Enter')
  open()
  type('mine, more ')
  // The save answered false, yet its text arrives as stored, trimmed. It matches the last text
  // sent, 'mine ', once both are trimmed, so it is no foreign change.
  first.rerender(name('mine'))
  await pressAndBlur('Enter')
  expect(onSave).toHaveBeenLastCalledWith('mine, more ', 'mine')
  first.unmount()
  // This new place has sent nothing itself; it recognises the stored text by the draft it finds,
  // again without regard to the space.
  render(name('mine, more'))
  open()
  expect(field().value).toBe('mine, more ')
  expect(notices()).toEqual([])
})

test('what waits for the stored text when its user signs out is neither saved nor shown for the next one, nor taken for saved', async () => {
  const onSave = vi.fn(async () => true)
  let answer = (_stored: string) => {}
  render(<Name value="old" onSave={onSave} readStored={() => new Promise((resolve) => (answer = resolve))} />)
  // 'old' would lead to a save and 'theirs' to a toast; the check of the user after the wait has
  // to prevent both.
  for (const stored of ['old', 'theirs']) {
    open()
    type('mine')
    await pressAndBlur('Enter')
    announceUserChange()
    await act(async () => answer(stored))
  }
  expect(onSave).not.toHaveBeenCalled()
  expect(notices()).toEqual([])
  open()
  expect(field().value).toBe('mine')
})

/**
 * `answer` settles the latest call of `onSave`, since each call replaces the resolver.
 */
function slowSave() {
  let answer = (_isStored: boolean) => {}
  const onSave = vi.fn(() => new Promise<boolean>((resolve) => (answer = resolve)))
  return { onSave, answer: () => act(async () => answer(true)) }
}

test('what was typed on while a save was slow outlives its place, too', async () => {
  const { onSave, answer } = slowSave()
  const name = (value: string) => <Name value={value} onSave={onSave} draftKey="task-title:3" />
  const first = render(name('old'))
  open()
  type('mine')
  await pressAndBlur('Enter')
  open()
  type('mine, more')
  await answer()
  first.rerender(name('mine'))
  // By now 'mine' is stored, so this change is noted as made from 'mine'. With 'old' as its
  // origin, the next place would hand it back instead of keeping it.
  type('mine, more yet')
  first.unmount()
  render(name('mine'))
  open()
  expect(field().value).toBe('mine, more yet')
  expect(notices()).toEqual([])
})

test('a line can be added while the one before it is still being saved, also from a place that is gone', async () => {
  const { onSave, answer } = slowSave()
  const name = (value: string) => <Name value={value} onSave={onSave} draftKey="task-description:1" />
  const first = render(name('old'))
  open()
  type('old, one')
  await pressAndBlur('Enter')
  first.unmount()
  // The new place takes 'old, one' from the draft and counts it as possibly saved, so its arrival
  // below is no clash.
  const { rerender } = render(name('old'))
  open()
  type('old, one, two')
  rerender(name('old, one'))
  await pressAndBlur('Enter')
  // The second save waits in the queue that both places share through the `draftKey`.
  expect(onSave).toHaveBeenCalledOnce()
  await answer()
  expect(onSave).toHaveBeenLastCalledWith('old, one, two', 'old, one')
  await answer()
  expect(notices()).toEqual([])
})

// Neither save is ever answered; both start because each key has a queue of its own.
test('a save that hangs holds no other text back', async () => {
  const { onSave } = slowSave()
  for (const draftKey of ['task-title:4', 'task-title:5']) {
    const { unmount } = render(<Name value="old" onSave={onSave} draftKey={draftKey} />)
    open()
    type('new')
    await pressAndBlur('Enter')
    unmount()
  }
  expect(onSave).toHaveBeenCalledTimes(2)
})

test('where new names are made, the next one can be begun while the last is still being saved, and is saved after it', async () => {
  const { onSave, answer } = slowSave()
  render(<Name value="" onSave={onSave} />)
  open()
  type('one')
  await pressAndBlur('Enter')
  open()
  type('t')
  await answer()
  type('two')
  await pressAndBlur('Enter')
  open()
  type('three')
  await pressAndBlur('Enter')
  // 'three' has been entered too, but waits until 'two' is answered.
  expect(onSave).toHaveBeenLastCalledWith('two', '')
  await answer()
  expect(onSave).toHaveBeenLastCalledWith('three', '')
  await answer()
  expect(notices()).toEqual([])
})
