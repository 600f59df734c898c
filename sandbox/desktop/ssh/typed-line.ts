const esc = '\x1b'
const keySequences = new RegExp(`${esc}(?:\\[[0-?]*[ -/]*[@-~]|O.|.)`, 'g')

/** Follows what somebody types at a prompt. */
export function createTypedLine() {
  let letters: string[] = []
  return {
    type(text: string): void {
      for (const key of text.replaceAll(keySequences, '')) {
        if (key === '\x7f' || key === '\b') letters.pop()
        else if (key === '\x03' || key === '\x15') letters = []
        else if (key >= ' ') letters.push(key)
      }
    },
    /** The line, which ends here. */
    enter(): string {
      const line = letters.join('')
      letters = []
      return line.trim()
    },
  }
}
