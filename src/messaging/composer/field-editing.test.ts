// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { insertLink, wrapSelection } from './field-editing'

const bold = (field: HTMLTextAreaElement) => wrapSelection(field, '**')

/** Brackets stand for the selection. */
it.each([
  ['굵은 [글]', bold, '굵은 **[글]**'],
  ['[]', bold, '**[텍스트]**'],
  ['자료 [도면]', insertLink, '자료 도면 [https://]'],
  ['자료 []', insertLink, '자료 [https://]'],
  ['[https://corp.kr]', insertLink, '[https://corp.kr]'],
])('makes of %j with %o: %j', async (before, edit, after) => {
  // Refusing the command drives the edits through the setRangeText fallback of replaceSelection.
  document.execCommand = () => false
  const field = document.createElement('textarea')
  document.body.append(field)
  field.value = before.replace(/[[\]]/g, '')
  // The closing bracket's index is one too high once the opening one is gone: "굵은 [글]" has them at
  // 3 and 5, which selects 3 to 4.
  field.setSelectionRange(before.indexOf('['), before.indexOf(']') - 1)
  edit(field)
  // The edit asked for its frame first, so its selection is set before this goes on.
  await new Promise(requestAnimationFrame)
  const { value, selectionStart: start, selectionEnd: end } = field
  expect(`${value.slice(0, start)}[${value.slice(start, end)}]${value.slice(end)}`).toBe(after)
})
