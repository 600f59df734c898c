/*
 * Connects an xterm terminal with one session of the host. Keys and size changes go out through
 * `send` and `tellSize`; the session's output comes in by subscription, mixed with the window's
 * own notes on analysed commands and state changes. The terminal lives in a ref, outside React's
 * rendering, from mount to unmount.
 */
import '@xterm/xterm/css/xterm.css'
import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { useSubscription } from '~/foundation/async/use-subscription'
import { hostPart } from '~/platform/bridge/host-part'
import { analysisNote, stateNote } from './notes'
import { quietly } from './quietly'
import { type OpenTerminal, openTerminal } from './terminal'

const focusAfterMs = 50
const fitAfterMs = 80

export function TerminalView({ sessionId, focused }: { sessionId: string; focused: boolean }) {
  const container = useRef<HTMLDivElement>(null)
  const terminal = useRef<OpenTerminal>(undefined)
  // The terminal is opened once and keeps its first callbacks. As effect events, these two still
  // read the current `sessionId`.
  const send = useEffectEvent((data: string) => quietly(() => hostPart('ssh').write(sessionId, data)))
  const tellSize = useEffectEvent((columns: number, rows: number) => quietly(() => hostPart('ssh').resize(sessionId, columns, rows)))

  useEffect(() => {
    if (!container.current) return
    const opened = openTerminal(container.current, {
      onInput: (data) => send(data),
      onSize: (columns, rows) => tellSize(columns, rows),
    })
    terminal.current = opened
    // Ends the watching of the container's size and disposes of the terminal.
    return () => opened.close()
  }, [])

  // A layout effect ends before a dialog takes the focus. A timer that is still to come would take it away again.
  useLayoutEffect(() => {
    if (!focused) return
    // On mount this runs before the effect above has opened the terminal. The delays give it time
    // to, and `?.` covers a ref that is still empty.
    const timers = [setTimeout(() => terminal.current?.focus(), focusAfterMs), setTimeout(() => terminal.current?.fit(), fitAfterMs)]
    return () => timers.forEach(clearTimeout)
  }, [focused])

  // Drops events of other sessions, and empty text, which the note functions return when there is
  // nothing to say.
  const write = (event: { sessionId: string }, text: string) => {
    if (event.sessionId === sessionId && text) terminal.current?.write(text)
  }
  useSubscription(api.ssh?.onData, (output) => write(output, output.data))
  useSubscription(api.ssh?.onCommandAnalysis, (event) => write(event, analysisNote(event.analysis)))
  useSubscription(api.ssh?.onState, (event) => write(event, stateNote(event)))

  return <div ref={container} className="h-full min-h-0 overflow-clip" />
}
