// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { readPaste } from './pasted-files'

const file = (name: string, type: string) => new File(['a'], name, { type })

it.each([
  ['a screenshot', '', [file('image.png', 'image/png')], ['image.png'], false],
  ['a copied file, which comes with its name', '도면.pdf', [file('도면.pdf', 'application/pdf')], ['도면.pdf'], false],
  ['table cells, which come with a picture of them', '1\t2', [file('image.png', 'image/png')], [/^pasted-\d+\.png$/], true],
  ['text', '안녕', [], [], true],
])('pastes %s', (_, text, copied, names, hasText) => {
  const data = new DataTransfer()
  // Without text nothing is set, so `getData` answers with an empty string and `readPaste` keeps
  // the files' own names.
  if (text) data.setData('text/plain', text)
  for (const one of copied) data.items.add(one)
  const pasted = readPaste(data)
  expect(pasted.hasText).toBe(hasText)
  // Strings and patterns both go through `stringMatching`, since a renamed picture has the current
  // milliseconds in its name.
  expect(pasted.files.map(({ name }) => name)).toEqual(names.map((name) => expect.stringMatching(name)))
})
