import { FitAddon } from '@xterm/addon-fit'
import { Unicode11Addon } from '@xterm/addon-unicode11'
import { WebLinksAddon } from '@xterm/addon-web-links'
import { Terminal } from '@xterm/xterm'
import { pageZoom } from '~/foundation/geometry/measure'
import { openLink, webSchemes } from '~/foundation/text/links'
import { watchResize } from '~/foundation/window/watch-resize'
import { terminalFontStack, terminalTheme } from './theme'

interface TerminalEvents {
  /** Keys and what was pasted. */
  onInput(data: string): void
  /** In character cells. */
  onSize(columns: number, rows: number): void
}

export interface OpenTerminal {
  write(text: string): void
  focus(): void
  fit(): void
  close(): void
}

const usualFontSize = 13

/** Puts a terminal into the element, which it fills from now on. */
export function openTerminal(container: HTMLElement, { onInput, onSize }: TerminalEvents): OpenTerminal {
  const follow = (_event: MouseEvent, address: string) => openLink(address, { schemes: webSchemes })
  const terminal = new Terminal({
    allowProposedApi: true,
    // Of the links that a server marks as such. The terminal would open them in a window of its own.
    linkHandler: { activate: follow },
    cursorBlink: true,
    cursorStyle: 'block',
    fontFamily: terminalFontStack,
    fontSize: usualFontSize,
    lineHeight: 1.2,
    scrollback: 5000,
    theme: terminalTheme,
  })
  const fitting = new FitAddon()
  terminal.loadAddon(fitting)
  terminal.loadAddon(new Unicode11Addon())
  terminal.loadAddon(new WebLinksAddon(follow))
  terminal.unicode.activeVersion = '11'
  terminal.open(container)
  terminal.element?.addEventListener('paste', pasteAsText, { capture: true })

  /** An ESC hidden in it could end what the shell takes as pasted, and it would run the rest as if it were typed. */
  function pasteAsText(event: ClipboardEvent): void {
    event.preventDefault()
    event.stopPropagation()
    terminal.paste((event.clipboardData?.getData('text/plain') ?? '').replaceAll('\x1b', ''))
  }

  /** False while the container has no size yet. */
  function fit(): boolean {
    // The terminal looks for the pointer in unzoomed pixels, so the app's own zoom enlarges its letters instead.
    const zoom = pageZoom()
    container.style.zoom = String(1 / zoom)
    terminal.options.fontSize = usualFontSize * zoom
    if (!fitting.proposeDimensions()) return false
    fitting.fit()
    return true
  }
  fit()
  terminal.onData(onInput)
  terminal.onResize(({ cols, rows }) => onSize(cols, rows))
  const stopWatching = watchResize(container, () => {
    if (fit()) onSize(terminal.cols, terminal.rows)
  })
  return {
    write: (text) => terminal.write(text),
    focus: () => terminal.focus(),
    fit: () => void fit(),
    close() {
      stopWatching()
      terminal.dispose()
    },
  }
}
