/** Focuses the field before the next frame is rendered, and selects what was asked for. */
export function focusNextFrame(field: HTMLTextAreaElement | null, selection?: [start: number, end: number]): void {
  requestAnimationFrame(() => {
    field?.focus({ preventScroll: true })
    if (selection) field?.setSelectionRange(...selection)
  })
}

/** Edits as if the user had typed, so that undo takes it back. */
function replaceSelection(field: HTMLTextAreaElement, text: string): void {
  if (field.readOnly) return
  field.focus({ preventScroll: true })
  if (document.execCommand('insertText', false, text)) return
  field.setRangeText(text)
  field.dispatchEvent(new Event('input', { bubbles: true }))
}

/** Puts the marker before and after the selected text, which stays selected. */
export function wrapSelection(field: HTMLTextAreaElement, marker: string): void {
  const { selectionStart, selectionEnd, value } = field
  const text = value.slice(selectionStart, selectionEnd) || '텍스트'
  replaceSelection(field, marker + text + marker)
  const start = selectionStart + marker.length
  focusNextFrame(field, [start, start + text.length])
}

/** Adds the beginning of an address after the selected text, ready to be typed over. */
export function insertLink(field: HTMLTextAreaElement): void {
  const { selectionStart, selectionEnd, value } = field
  const selected = value.slice(selectionStart, selectionEnd)
  if (/^https?:\/\//.test(selected.trim())) return
  const before = selected && `${selected} `
  const address = 'https://'
  replaceSelection(field, before + address)
  const start = selectionStart + before.length
  focusNextFrame(field, [start, start + address.length])
}
