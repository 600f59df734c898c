import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useInlineEdit } from './inline-edit'

function Name(options: Parameters<typeof useInlineEdit>[0]) {
  const { isEditing, opener, field } = useInlineEdit(options)
  return isEditing ? <input {...field} /> : <button type="button" {...opener} />
}

function show(isStored = true) {
  const onSave = vi.fn(async () => isStored)
  const { rerender } = render(<Name value="old" onSave={onSave} />)
  return { onSave, store: (value: string) => rerender(<Name value={value} onSave={onSave} />) }
}

const field = () => screen.getByRole<HTMLInputElement>('textbox')
const open = () => fireEvent.click(screen.getByRole('button'))
const type = (value: string) => fireEvent.change(field(), { target: { value } })

async function pressAndBlur(key: string) {
  const input = field()
  await act(async () => {
    fireEvent.keyDown(input, { key })
    fireEvent.blur(input)
  })
}

test.each([
  ['Enter', [['new']]],
  ['Escape', []],
])('%s and the blur after it', async (key, saves) => {
  const { onSave } = show()
  open()
  type('new')
  await pressAndBlur(key)
  expect(onSave.mock.calls).toEqual(saves)
  expect(document.activeElement).toBe(screen.getByRole('button'))
})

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
  open()
  await pressAndBlur('Enter')
  expect(onSave.mock.calls).toEqual([['new'], ['new']])
})

test('a text that was being typed when its place vanished is there for the next edit, unless Escape gave it up', async () => {
  const options = { value: 'old', onSave: async () => true, draftKey: 'task-title:1' }
  const first = render(<Name {...options} />)
  open()
  type('half')
  first.unmount()
  render(<Name {...options} />)
  open()
  expect(field().value).toBe('half')
  await pressAndBlur('Escape')
  open()
  expect(field().value).toBe('old')
})
