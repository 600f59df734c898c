import { useShortcuts } from '~/foundation/kit/layers/keys'

interface Hotkey {
  /** Control or Command. */
  hasModifier: boolean
  hasShift: boolean
  hasAlt: boolean
  key: string
}

/** Reads a combination such as "cmd+k", "shift+enter" or "escape". */
export function parseHotkey(combo: string): Hotkey {
  const parts = combo
    .toLowerCase()
    .split('+')
    .map((part) => part.trim())
  const has = (...names: string[]) => names.some((name) => parts.includes(name))
  return {
    hasModifier: has('cmd', 'mod', 'ctrl'),
    hasShift: has('shift'),
    hasAlt: has('alt', 'opt', 'option'),
    key: parts.at(-1) ?? '',
  }
}

export function matchHotkey(
  press: Pick<KeyboardEvent, 'key' | 'ctrlKey' | 'metaKey' | 'shiftKey' | 'altKey'>,
  { hasModifier, hasShift, hasAlt, key }: Hotkey,
): boolean {
  return (
    (press.ctrlKey || press.metaKey) === hasModifier &&
    press.shiftKey === hasShift &&
    press.altKey === hasAlt &&
    press.key.toLowerCase() === key
  )
}

/** In a text, or in a list whose choice the arrow keys change. */
function isField(target: EventTarget | null): boolean {
  return target instanceof HTMLElement && (target.matches('input, textarea, select') || target.isContentEditable)
}

/** Binds combinations of keys, the first that matches, while the focus is in no field and nothing lies above the view. */
export function useVisionHotkeys(bindings: Record<string, (press: KeyboardEvent) => void>, enabled = true): void {
  useShortcuts((press) => {
    if (!enabled || isField(press.target)) return
    const binding = Object.entries(bindings).find(([combo]) => matchHotkey(press, parseHotkey(combo)))
    if (!binding) return
    press.preventDefault()
    binding[1](press)
  })
}
