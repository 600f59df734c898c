/*
 * Holds the fonts and colours that `openTerminal` passes to xterm.
 */
import type { ITheme } from '@xterm/xterm'

/**
 * Tried from left to right, with the generic family last.
 */
export const terminalFontStack = '"SF Mono", "Cascadia Mono", "JetBrains Mono", Menlo, Consolas, "Liberation Mono", monospace'

/**
 * The background equals that of the box around the terminal in `SshSessionWindow`, so its padding
 * doesn't show as a frame.
 */
export const terminalTheme: ITheme = {
  background: '#0f1226',
  foreground: '#e6e7ff',
  cursor: '#a5b4fc',
  selectionBackground: '#4c4f8a',
  black: '#1e2140',
  red: '#fb7185',
  green: '#4ade80',
  yellow: '#facc15',
  blue: '#7c9cff',
  magenta: '#c4a1ff',
  cyan: '#67d8ef',
  white: '#d6d8f5',
  brightBlack: '#8085b3',
  brightRed: '#fda4af',
  brightGreen: '#86efac',
  brightYellow: '#fde68a',
  brightBlue: '#a5b8ff',
  brightMagenta: '#ddc7ff',
  brightCyan: '#a5ecf8',
  brightWhite: '#ffffff',
}
