/** Opens the system's file chooser, in answer to a press. Gives no files when the user cancels. */
export function chooseFiles({ accept = '', multiple = false } = {}): Promise<File[]> {
  // Safari forgets an input that is not on the page, and its answer with it.
  const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple, hidden: true })
  document.body.append(input)
  return new Promise((resolve) => {
    const answer = () => {
      resolve([...(input.files ?? [])])
      input.remove()
    }
    input.addEventListener('change', answer)
    input.addEventListener('cancel', answer)
    input.click()
  })
}
