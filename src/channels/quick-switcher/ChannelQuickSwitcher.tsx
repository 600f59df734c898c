import { useEffect, useState } from 'react'
import { SwitcherDialog } from './SwitcherDialog'

/** The "K" key also while a Korean keyboard gives it its own letter. */
const isShortcut = ({ key, ctrlKey, metaKey, shiftKey, altKey }: KeyboardEvent) =>
  (ctrlKey || metaKey) && !shiftKey && !altKey && ['k', 'K', 'ㅏ'].includes(key)

/** A field says so when the key means something else in it, as in the mail editor. */
const isClaimed = ({ target }: KeyboardEvent) => target instanceof Element && target.matches('[aria-keyshortcuts~="Control+K"]')

/** Command or Control and K, wherever else the focus is, open the dialog that leads to any channel in a few letters. */
export function ChannelQuickSwitcher() {
  const [isOpen, setIsOpen] = useState(false)
  useEffect(() => {
    const press = (event: KeyboardEvent) => {
      if (!isShortcut(event) || isClaimed(event)) return
      event.preventDefault()
      // Without this dialog the window's own shortcut has the key.
      event.stopImmediatePropagation()
      if (!event.repeat) setIsOpen((wasOpen) => !wasOpen)
    }
    window.addEventListener('keydown', press, true)
    return () => window.removeEventListener('keydown', press, true)
  }, [])
  return isOpen && <SwitcherDialog onClose={() => setIsOpen(false)} />
}
