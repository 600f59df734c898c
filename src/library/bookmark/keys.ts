import { useEffect, useEffectEvent } from 'react'

export const isCommand = (event: KeyboardEvent, letter: string): boolean =>
  (event.metaKey || event.ctrlKey) && event.key.toLowerCase() === letter

/** How far an arrow key moves in a list; 0 for any other key. */
export const arrowStep = ({ key }: KeyboardEvent): number => Number(key === 'ArrowDown') - Number(key === 'ArrowUp')

/** Command or Control with a letter, also while a dialog is open. A key that the shell has taken stays the shell's. */
export function useCommandKey(letter: string, onPress: () => void): void {
  const hear = useEffectEvent((event: KeyboardEvent) => {
    if (event.defaultPrevented || !isCommand(event, letter)) return
    event.preventDefault()
    onPress()
  })
  useEffect(() => {
    const listener = (event: KeyboardEvent) => hear(event)
    window.addEventListener('keydown', listener)
    return () => window.removeEventListener('keydown', listener)
  }, [])
}
