/** Gives a field the focus with the caret behind its text. Serves as the `ref` of a field that is to have it when it appears. */
export function focusAtEnd(field: HTMLTextAreaElement | null, options?: FocusOptions): void {
  field?.focus(options)
  field?.setSelectionRange(field.value.length, field.value.length)
}
