/*
 * Plays an interactive shell on an SSH channel. Keys build up a line, Enter passes it to
 * `runLine`, and `pour` writes the output piece by piece. While a command runs, `running` is set
 * and typed text waits in `typedAhead`, to be taken as input after the next prompt. Ctrl-C goes
 * past that queue and stops the command through the shared `running` object.
 */
import { once } from 'node:events'
import { setImmediate as nextTurn } from 'node:timers/promises'
import type { ServerChannel } from 'ssh2'
import { type Machine, runLine } from './commands'

const mark = (text: string) => `\x1b]133;${text}\x07`

/** Korean and other wide letters take two columns. */
const columnsOf = (letter: string) => (/[\u1100-\u115f\u2e80-\ua4cf\uac00-\ud7a3\uf900-\ufaff\uff00-\uff60]/u.test(letter) ? 2 : 1)

const esc = '\x1b'
/**
 * The longer forms come first: were the single character tried before them, the arrow key `\x1b[A`
 * would leave an `A` in the line.
 */
const keySequences = new RegExp(`${esc}(?:\\[[0-?]*[ -/]*[@-~]|O.|.)`, 'g')

interface Running {
  isStopped: boolean
}

/** Writes a command's output as fast as the other side takes it, until somebody stops it. Answers with the exit code. */
export async function pour(output: Generator<string, number>, channel: ServerChannel, running: Running, lineEnd: string): Promise<number> {
  for (;;) {
    // 130 is what shells report for a command interrupted by Ctrl-C.
    if (running.isStopped || channel.destroyed) return 130
    const piece = output.next()
    if (piece.done) return piece.value
    // A false answer means the buffer is full. Waiting for `drain` alone would hang if the channel
    // closed meanwhile.
    if (!channel.write(piece.value.replaceAll('\n', lineEnd))) await Promise.race([once(channel, 'drain'), once(channel, 'close')])
    // Gives incoming data a turn between pieces; without it `yes` could keep a Ctrl-C from being
    // read.
    await nextTurn()
  }
}

/** A prompt with a line to type, and marks by which a terminal tells commands from their output. */
export function openShell(channel: ServerChannel, machine: Machine, user: string): void {
  let line: string[] = []
  let running: Running | undefined
  let typedAhead = ''

  const prompt = () => {
    line = []
    channel.write(`${mark('A')}\x1b[1;32m${user}@${machine.name}\x1b[0m:\x1b[1;34m~\x1b[0m$ ${mark('B')}`)
  }
  const erase = () => {
    // A wide letter such as `한` needs two steps back, two spaces and two steps back again.
    const columns = columnsOf(line.pop() ?? '')
    channel.write('\b'.repeat(columns) + ' '.repeat(columns) + '\b'.repeat(columns))
  }

  async function run(command: string): Promise<void> {
    running = { isStopped: false }
    channel.write(`\r\n${mark(`C;cmdline_url=${encodeURIComponent(command)}`)}`)
    const code = await pour(runLine(command, { machine, user }), channel, running, '\r\n')
    // Must be cleared before `take(waiting)`, which would otherwise queue the same text again.
    running = undefined
    if (channel.destroyed) return
    channel.write(mark(`D;${code}`))
    prompt()
    const waiting = typedAhead
    typedAhead = ''
    take(waiting)
  }

  function take(text: string): void {
    for (const [place, key] of [...text].entries()) {
      // Checked at every key, because Enter may start a command in the middle of the text. Of
      // `ls\rpwd\r`, `pwd\r` waits until `ls` is done.
      if (running) {
        typedAhead += [...text].slice(place).join('')
        return
      }
      if (key === '\r' || key === '\n') enter(line.join(''))
      else if (key === '\x7f' || key === '\b') line.length > 0 && erase()
      else if (key === '\x15') while (line.length > 0) erase()
      else if (key === '\x03') {
        channel.write('^C\r\n')
        prompt()
      } else if (key === '\x04') {
        if (line.length === 0) leave()
      } else if (key >= ' ') {
        line.push(key)
        channel.write(key)
      }
    }
  }

  function enter(command: string): void {
    if (command.trim() === 'exit') leave()
    else if (command.trim()) void run(command)
    else {
      channel.write('\r\n')
      prompt()
    }
  }

  function leave(): void {
    channel.write('\r\nlogout\r\n')
    channel.exit(0)
    channel.end()
  }

  // Decoding as a stream keeps a Korean letter whole when its bytes arrive in two pieces.
  channel.setEncoding('utf8')
  channel.on('data', (data: string) => {
    if (running && data.includes('\x03')) {
      running.isStopped = true
      typedAhead = ''
      channel.write('^C\r\n')
      return
    }
    take(data.replaceAll(keySequences, ''))
  })
  channel.write(`샌드박스 서버 ${machine.name}에 오신 것을 환영합니다. help 로 명령을 볼 수 있습니다.\r\n`)
  prompt()
}
