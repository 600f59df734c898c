import { openConversation } from '~/foundation/conversations/message-navigation'
import { useShortcuts } from '~/foundation/kit/layers/keys'
import { useAppStore } from '~/foundation/store/app-store'

function holdsText(target: EventTarget | null): boolean {
  if (target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement) return target.value !== ''
  return target instanceof HTMLElement && target.isContentEditable && target.textContent !== ''
}

/** The next or previous entry, round and round; from outside the list its first or last. */
export function neighbourOf<Entry>(list: readonly Entry[], current: Entry | null, step: 1 | -1): Entry | undefined {
  const position = current === null ? -1 : list.indexOf(current)
  if (position < 0) return step === 1 ? list[0] : list.at(-1)
  return list[(position + step + list.length) % list.length]
}

/** Alt with the arrow up or down goes through the channels that need attention. */
export function useAttentionKeys(slugsInNeed: () => readonly string[]): void {
  useShortcuts((event) => {
    const step = event.key === 'ArrowDown' ? 1 : event.key === 'ArrowUp' ? -1 : null
    if (!step || !event.altKey || event.metaKey || event.ctrlKey || event.shiftKey || holdsText(event.target)) return
    const { view, currentChannel } = useAppStore.getState()
    const next = neighbourOf(slugsInNeed(), view === 'channel' ? currentChannel : null, step)
    if (next === undefined) return
    event.preventDefault()
    openConversation(next)
  })
}
