// @vitest-environment happy-dom
import { expect, onTestFinished, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { addPictures, createBodyEditor, insertUploadedImage } from './body-editor'

/**
 * Opens a real editor in the page with mocks for its callbacks. `press` and `paste` send DOM
 * events to the editable element, so the editor's own handlers run as they would for a user.
 */
function open(value: string) {
  const onChange = vi.fn()
  const onPictures = vi.fn()
  const options = { value, autoFocus: false, notify: vi.fn(), onChange, onCompositionChange: vi.fn(), onPictures }
  const editor = createBodyEditor(document.body.appendChild(document.createElement('div')), options)
  onTestFinished(() => editor.destroy())
  const press = (key: KeyboardEventInit) => editor.view.dom.dispatchEvent(new KeyboardEvent('keydown', { cancelable: true, ...key }))
  const paste = (texts: Record<string, string>, ...files: File[]) => {
    const clipboardData = new DataTransfer()
    for (const [type, text] of Object.entries(texts)) clipboardData.setData(type, text)
    for (const file of files) clipboardData.items.add(file)
    // A plain event gets its clipboard data attached by hand, since the handlers read it from
    // there.
    editor.view.dom.dispatchEvent(Object.assign(new Event('paste', { cancelable: true }), { clipboardData }))
  }
  return { editor, onChange, onPictures, press, paste }
}

// The level is the one after the key press, not the one read from the margin: a very wide margin
// ends at 8 even after Tab, and one given in em ends at 0 after Shift+Tab.
test.each([
  ['70px', false, 3],
  ['400px', false, 8],
  ['2em', true, 0],
])('a paragraph with a margin of %s after Tab (with Shift: %s) is at level %i', (margin, shiftKey, level) => {
  const { editor, press } = open(`<p style="margin-left:${margin}">가</p>`)
  press({ key: 'Tab', shiftKey })
  expect(editor.getAttributes('paragraph').indent).toBe(level)
})

// The ftp link leaves only its text. The other keeps its address as written, but its own `target`
// and `rel` are replaced.
test('only web and mail links are kept, and all of them open apart', () => {
  const { editor } = open('<p><a href="ftp://a.example">가</a><a href="www.b.example" target="_self" rel="me">나</a></p>')
  expect(editor.getHTML()).toBe('<p>가<a target="_blank" rel="noopener noreferrer nofollow" href="www.b.example">나</a></p>')
})

test('pictures of one batch do not replace each other, and the next letter replaces none, also after one was pasted', () => {
  const { editor, paste } = open('')
  for (const name of ['a', 'b']) insertUploadedImage(editor, `/uploads/${name}`, name)
  paste({ 'text/html': '<img src="/uploads/c" alt="c">' })
  editor.commands.insertContent('가')
  expect(editor.getHTML()).toMatch(/alt="a".*alt="b".*alt="c".*가/)
})

/**
 * Has line breaks between the tags, a paragraph inside a cell and an empty cell, none of which may
 * add a line.
 */
const excelTable =
  '<table>\n<tr>\n<td>화면</td>\n<td class="n"><p>12</p></td>\n<td></td>\n<td>340</td>\n</tr>\n<tr><td>합계</td></tr></table>'

// The bar marks where one block ends. Cells of a row stay on one line with a no-break space
// between them, so the empty third cell shows as two of these between 12 and 340. Paragraphs
// within a cell become lines, and an empty line of plain text stays.
test.each([
  ['text/html', excelTable, '화면 \u00a0 12 \u00a0 \u00a0 340|합계'],
  ['text/html', '<table><tr><td><p>가</p><p>나</p></td><td>다</td></tr></table>', '가|나|다'],
  ['text/plain', '가\r\n\r\n나', '가||나'],
])('pasted %s %j keeps its lines and cells', (type, pasted, lines) => {
  const { editor, paste } = open('')
  paste({ [type]: pasted })
  expect(editor.getText({ blockSeparator: '|' })).toBe(lines)
})

test.each([
  ['cells', { 'text/html': excelTable, 'text/plain': '화면\t12' }, 0],
  [
    'a picture of a web page',
    { 'text/html': '<meta charset="utf-8"><img src="https://a.example/a.png">', 'text/plain': 'https://a.example/a.png' },
    1,
  ],
  ['a screenshot', {}, 1],
])('of %s with a picture beside it, %j, %i pictures are taken', (_what, texts, taken) => {
  const { editor, onPictures, paste } = open('')
  paste(texts, new File(['a'], 'image.png', { type: 'image/png' }))
  expect(onPictures).toHaveBeenCalledTimes(taken)
  // Either the picture or the text is used. `onPictures` is a mock that inserts nothing, so the
  // body stays empty when a picture is taken.
  expect(editor.isEmpty).toBe(taken > 0)
})

/**
 * Neither this nor `drawing` may end up as a picture in the body.
 */
const spacer = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7'
const drawing = `data:image/svg+xml;base64,${btoa('<svg xmlns="http://www.w3.org/2000/svg"/>')}`
/**
 * Different texts give different pictures, which the test can tell apart.
 */
const written = (text: string) => `data:image/webp;base64,${btoa(text)}`

test('pictures written out in a pasted text are sent once they are uploaded, also when the text is brought back by "redo"', async () => {
  const { editor, onChange, onPictures, paste } = open('')
  const sent = () => onChange.mock.lastCall?.[0]
  const pasted = `<p>가<img src="${spacer}"><img src="${drawing}">나</p><img src="${written('a')}"><p>다</p><img src="${written('b')}" alt="도면"><p>라</p>`
  paste({ 'text/html': pasted, 'text/plain': '가나 다 라' })
  // Of four pictures two are left, shown from blob addresses until they are uploaded. The next
  // check shows that the reported HTML leaves them out.
  expect(editor.getHTML().match(/blob:/g)).toHaveLength(2)
  expect(sent()).toBe('<p>가나</p><p>다</p><p>라</p>')

  // Takes the text away before the uploads finish, so the pictures are settled while their places
  // are not in the document.
  editor.commands.undo()
  // The first upload fails and the second succeeds. Pictures are uploaded in turn, so the failure
  // belongs to "a".
  standInApi({
    uploadFile: vi.fn(async () => ({ url: '/uploads/b', name: 'b', mime: 'image/webp', size: 1 })).mockRejectedValueOnce(new Error('500')),
  })
  const notify = vi.fn()
  await addPictures(editor, onPictures.mock.lastCall?.[0], notify)
  expect(notify).toHaveBeenCalledExactlyOnceWith('이미지 업로드 실패: 500', 'error')
  // The uploaded picture is not put in at the caret, because its place is in the undone text.
  expect(editor.isEmpty).toBe(true)
  editor.commands.redo()
  // Redo brings the text back with the outcome of each upload: "a" is gone and "b" has its final
  // address.
  expect(sent()).toBe('<p>가나</p><p>다</p><img src="/uploads/b" alt="도면"><p>라</p>')
})

test('a syllable is reported once, when it is finished', () => {
  const { editor, onChange } = open('')
  editor.view.dom.dispatchEvent(new Event('compositionstart'))
  editor.commands.insertContent('한')
  // The document has changed by now, but the report waits for the end of the composition.
  expect(onChange).not.toHaveBeenCalled()
  editor.view.dom.dispatchEvent(new Event('compositionend'))
  expect(onChange.mock.calls).toEqual([['<p>한</p>']])
})
