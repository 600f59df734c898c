// biome-ignore-all lint/correctness/useJsxKeyInIterable: each entry of the tables is rendered by itself
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import type { KeyboardEvent, ReactNode } from 'react'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { Button } from '../buttons/Button'
import { ConfirmDialog } from '../dialogs/ConfirmDialog'
import { Modal } from '../dialogs/Modal'
import { focusAtEnd } from '../fields/focus-at-end'
import { SearchField } from '../fields/SearchField'
import { FloatingWindow } from '../floating-window/FloatingWindow'
import { SideDrawer } from '../panels/SideDrawer'
import { focusWhenFree } from './focus'
import { consumeEscape, useEscape, useShortcuts } from './keys'
import { Layer } from './Layer'
import type { LayerKind } from './layer-stack'

/**
 * The names of the handlers that ran, in order. Tests compare the whole list, so a handler that
 * ran in addition to the right one fails them too.
 */
let heard: string[] = []
const note = (name: string) => () => void heard.push(name)
beforeEach(() => {
  heard = []
})
afterEach(cleanup)

/**
 * Sends the key to whatever has the focus, as a browser does, so where the focus stands decides
 * which handlers the event passes.
 */
const press = (key: string, more = {}) => fireEvent.keyDown(document.activeElement ?? document.body, { key, ...more })

/**
 * An omitted `closeOnEsc` is passed on as undefined, which leaves the choice to `Layer`: on for
 * dialogs and popups, off for windows.
 */
function Box(props: { name: string; kind?: LayerKind; closeOnEsc?: boolean; children?: ReactNode }) {
  const { name, kind = 'modal', closeOnEsc, children } = props
  return (
    <Layer kind={kind} closeOnEsc={closeOnEsc} onClose={note(name)}>
      <div role="dialog" aria-label={name} tabIndex={-1}>
        {children}
      </div>
    </Layer>
  )
}

/**
 * Draws nothing; what matters is where it is rendered. Inside a `Box` it belongs to that layer, by
 * itself to the page.
 */
function Part({ name }: { name: string }) {
  useEscape(true, note(name))
  return null
}

function Shortcut({ name }: { name: string }) {
  useShortcuts((event) => event.key === 's' && heard.push(name))
  return null
}

/**
 * `autoFocus` moves the focus while rendering, so a key pressed right afterwards starts in this
 * field.
 */
const field = <input autoFocus />
const rename = <input autoFocus onKeyDown={(event) => consumeEscape(event) && heard.push('rename')} />
/**
 * `onSearch` only records the text and `value` stays as given, so clearing the field shows up as
 * `search: ""` in the list.
 */
const search = (value: string, onKeyDown?: (event: KeyboardEvent) => void) => (
  <SearchField autoFocus value={value} onSearch={(text) => heard.push(`search: "${text}"`)} onKeyDown={onKeyDown} />
)
const form = (children?: ReactNode) => <Box name="form">{children}</Box>
const mail = (children?: ReactNode) => (
  <Box name="mail" kind="window">
    {children}
  </Box>
)
/** Opened in this order, over a page with a thread. */
const open = (layers: ReactNode[]) => {
  // This page handler is there in every test that uses `open`, so an empty list also proves that
  // Escape did not fall through to the page.
  render(<Part name="thread" />)
  // Each layer gets a React root of its own, and the order of rendering becomes the order on the
  // stack.
  for (const layer of layers) render(layer)
}

// Each row gives the layers from bottom to top and then everything that may hear one Escape. The
// dialog that refuses still keeps the key from the form beneath it, hence its empty list.
test.each<[string, ReactNode[], string[]]>([
  ['the page, with nothing above it', [], ['thread']],
  ['the upper of two dialogs', [form(), <Box name="question" />], ['question']],
  ['the inner of two that opened together', [form(<Box name="drawer" />)], ['drawer']],
  ['nothing beneath a dialog that refuses', [form(), <Box name="busy" closeOnEsc={false} />], []],
  ['a detail before the dialog it stands in', [form(<Part name="detail" />)], ['detail']],
  ['no part of the page that opened beneath a dialog', [form(), <Part name="search" />], ['form']],
  ['a rename before its dialog', [form(rename)], ['rename']],
  ['a form only when its search is empty', [form(search(''))], ['form']],
  ['no form whose search holds text, which it clears', [form(search('Kim'))], ['search: ""']],
  [
    'the hits of a search before it clears that',
    [form(search('Kim', (event) => void (consumeEscape(event) && heard.push('hits'))))],
    ['hits'],
  ],
  [
    'a popup before the field beneath it',
    [
      rename,
      <Layer kind="popup" focus="stay" onClose={note('hints')}>
        …
      </Layer>,
    ],
    ['hints'],
  ],
  ['the page beside a window', [mail()], ['thread']],
  ['nothing of the page from inside a window', [mail(field)], []],
  ['a window that asks for it, from anywhere', [field, <Box name="help" kind="window" closeOnEsc />], ['help']],
])('Escape closes %s', (_, layers, closed) => {
  open(layers)
  press('Escape')
  expect(heard).toEqual(closed)
})

// Escape during text composition belongs to the input method, which browsers also report as key
// code 229; a repeat comes from a key held down. The form would close on a plain Escape, so the
// empty list is due to these flags.
test.each([{ isComposing: true }, { keyCode: 229 }, { repeat: true }])('Escape closes nothing with %o', (more) => {
  open([form(field)])
  press('Escape', more)
  expect(heard).toEqual([])
})

// A window does not take the focus on opening, so without a field in it the key goes to the page.
// In the last row the focus is still in the window's field, since a dialog takes it by a timer
// that has not run yet; the open question alone silences both shortcuts.
test.each<[string, ReactNode[], string[]]>([
  ['the page while the focus is beside a window', [mail(<Shortcut name="mail" />)], ['page']],
  [
    'a window while the focus is in it',
    [
      mail(
        <>
          {field}
          <Shortcut name="mail" />
        </>,
      ),
    ],
    ['mail'],
  ],
  [
    'nobody while a question is open',
    [
      mail(
        <>
          {field}
          <Shortcut name="mail" />
        </>,
      ),
      <Box name="question" />,
    ],
    [],
  ],
])('a shortcut reaches %s', (_, layers, reached) => {
  open([<Shortcut name="page" />, ...layers])
  press('s')
  expect(heard).toEqual(reached)
})

// Both dialogs are open and would record their own title, so a single name shows that the lower
// one stayed silent.
test('Enter answers only the upper of two questions', () => {
  open(['lower', 'upper'].map((name) => <ConfirmDialog open title={name} onClose={() => {}} onConfirm={note(name)} />))
  press('Enter')
  expect(heard).toEqual(['upper'])
})

test('a press brings a window to the front, but not out from under a dialog', () => {
  const box = (name: string) => screen.getByRole('dialog', { name })
  // The box is a direct child of the layer's root element, and the stacking height is read from
  // there.
  const height = (name: string) => Number(box(name).parentElement?.style.zIndex)
  open([mail(), <Box name="clocks" kind="window" />])
  expect(height('mail')).toBeLessThan(height('clocks'))
  fireEvent.pointerDown(box('mail'))
  expect(height('mail')).toBeGreaterThan(height('clocks'))
  render(form())
  // Raising a window reorders it among the windows only; the dialog opened since has to stay above
  // it.
  fireEvent.pointerDown(box('clocks'))
  expect(height('clocks')).toBeLessThan(height('form'))
})

test('answering a question does not count as a press outside the popup that asked it', () => {
  open([<Box name="popup" kind="popup" />])
  const question = render(<Box name="question" />)
  // The question lies outside the popup's element, so by position alone this would be a press
  // outside.
  fireEvent.mouseDown(screen.getByRole('dialog', { name: 'question' }))
  expect(heard).toEqual([])
  question.unmount()
  // With the question gone, a press on the page closes the popup, which shows that it was still
  // listening before.
  fireEvent.mouseDown(document.body)
  expect(heard).toEqual(['popup'])
})

/**
 * `beforeinput` has to come first, while the field still holds its old text; the `input` event
 * then sets the new one. An editable element keeps its text in `textContent` instead of `value`.
 */
const typeInto = (field: HTMLElement, value: string) => {
  fireEvent(field, new InputEvent('beforeinput', { bubbles: true }))
  fireEvent.input(field, field.isContentEditable ? { target: { textContent: value } } : { target: { value } })
}

const content = (
  <>
    <input aria-label="name" defaultValue="Kim" />
    <textarea aria-label="note" />
    <div contentEditable suppressContentEditableWarning tabIndex={-1} data-testid="body" />
    <SearchField placeholder="people" value="" onSearch={() => {}} />
  </>
)

test.each<[string, ReactNode]>([
  [
    'dialog',
    <Modal open title="form" onClose={note('form')}>
      {content}
    </Modal>,
  ],
  [
    'drawer',
    <SideDrawer title="form" onClose={note('form')}>
      {content}
    </SideDrawer>,
  ],
  [
    'window',
    <FloatingWindow title="form" onClose={note('form')}>
      {content}
    </FloatingWindow>,
  ],
])(
  'a click beside a %s does not close it while typed text stands there, nor does the rest of the double click that opened it',
  (_, form) => {
    render(form)
    // Where a kind has no backdrop, the page's body stands for what lies beside it.
    const backdrop = () => document.querySelector('.animate-fade-in[aria-hidden]') ?? document.body
    // `detail` is the click count, so 2 marks the second click of a double click.
    const clickBeside = (detail = 1) => fireEvent.click(backdrop(), { detail })
    const field = (name: string) => (name === 'body' ? screen.getByTestId(name) : screen.getByRole('textbox', { name }))
    for (const [name, before] of [
      ['name', 'Kim'],
      ['note', ''],
      ['body', ''],
    ] as const) {
      typeInto(field(name), 'Lee')
      // `fireEvent` answers false when a handler has prevented the default, which for a mouse
      // press is moving the focus.
      expect(fireEvent.mouseDown(backdrop()), 'The press takes the focus from the field').toBe(false)
      clickBeside()
      expect(heard, name).toEqual([])
      // Putting the first text back ends the field's hold on the form. Otherwise the next field
      // would pass the check merely because this one was still changed.
      typeInto(field(name), before)
    }
    // Text in a search field does not keep the form open, so the next click is ignored for its
    // count of 2 alone, and the single click after it closes.
    typeInto(field('people'), 'Lee')
    clickBeside(2)
    expect(heard).toEqual([])
    clickBeside()
    expect(heard).toEqual(['form'])
    // `onClose` only records, so the form is still there. Escape closes it in spite of the typed
    // text, unlike a click beside it.
    typeInto(field('note'), 'Lee')
    press('Escape')
    expect(heard).toEqual(['form', 'form'])
  },
)

test('a field that takes the focus by itself beneath a dialog gets it when that closes, behind its text', () => {
  render(<textarea aria-label="message" defaultValue="Hello" />)
  const dialog = render(form(field))
  const message = screen.getByLabelText<HTMLTextAreaElement>('message')
  // The caret starts at 0, so finding it at 5, the length of "Hello", proves that the callback ran
  // and not just that the focus came back.
  message.setSelectionRange(0, 0)
  const typedInto = document.activeElement
  // The dialog's field has the focus, so the request must wait until the dialog is gone.
  focusWhenFree(message, () => focusAtEnd(message))
  expect(document.activeElement).toBe(typedInto)
  dialog.unmount()
  expect(document.activeElement).toBe(message)
  expect(message.selectionStart).toBe(5)
})

test.each([
  ['has the focus again', false],
  ['leaves it to whoever has clicked into the page meanwhile', true],
])('a button that was off while it worked %s', async (_, hasGoneOn) => {
  const work = (busy: boolean) => (
    <>
      <Button busy={busy}>save</Button>
      <input />
    </>
  )
  const { rerender } = render(work(false))
  const button = screen.getByRole('button')
  button.focus()
  fireEvent.click(button)
  rerender(work(true))
  // A browser takes the focus from a button that is off.
  screen.getByRole('textbox').focus()
  // Leaves the focus on the body, with no other control holding it.
  screen.getByRole('textbox').blur()
  // The press is the only difference between the two cases: the focus is on the body in both.
  if (hasGoneOn) fireEvent.pointerDown(document.body)
  rerender(work(false))
  // Lets waiting microtasks run, so that a focus given back in one of them is seen, or found
  // missing, by the check.
  await Promise.resolve()
  expect(document.activeElement).toBe(hasGoneOn ? document.body : button)
})
