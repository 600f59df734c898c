export interface EndedCommand {
  command: string
  output: string
  truncated: boolean
  /** Null for a command that was cut off. */
  exitCode: number | null
}

const markStart = '\x1b]133;'
const markEnd = '\x07'

/** How much of an output is worth keeping. */
export const longestOutput = 64 * 1024

/** Finds the commands in a terminal's output by the shell's marks around them. */
export function createCommandReader(onStart: () => void, onEnd: (command: EndedCommand) => void) {
  let running: Omit<EndedCommand, 'exitCode'> | undefined
  /** A mark that has not arrived as a whole. */
  let rest = ''

  function keep(text: string): void {
    if (!running || running.truncated) return
    running.output += text
    if (running.output.length <= longestOutput) return
    running.output = running.output.slice(0, longestOutput)
    running.truncated = true
  }

  function take(mark: string): void {
    const [kind, ...details] = mark.split(';')
    if (kind === 'C') {
      const command = details.find((detail) => detail.startsWith('cmdline_url='))?.slice('cmdline_url='.length) ?? ''
      running = { command: decodeURIComponent(command), output: '', truncated: false }
      onStart()
    } else if (kind === 'D' && running) {
      onEnd({ ...running, exitCode: Number(details[0]) })
      running = undefined
    }
  }

  return function read(data: string): void {
    let text = rest + data
    rest = ''
    for (let start = text.indexOf(markStart); start >= 0; start = text.indexOf(markStart)) {
      const end = text.indexOf(markEnd, start)
      if (end < 0) break
      keep(text.slice(0, start))
      take(text.slice(start + markStart.length, end))
      text = text.slice(end + markEnd.length)
    }
    const last = text.lastIndexOf(markStart[0] ?? '')
    const tail = last < 0 ? '' : text.slice(last)
    if (tail && (markStart.startsWith(tail) || tail.startsWith(markStart))) {
      rest = tail
      text = text.slice(0, last)
    }
    keep(text)
  }
}
