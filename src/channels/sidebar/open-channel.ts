import { useAppStore } from '~/foundation/store/app-store'

/** Tells the phone layout to show the conversation, also when it is the current one already. */
export function announceOpenChannel(slug: string): void {
  window.dispatchEvent(new CustomEvent('parlora:open-channel', { detail: { slug } }))
}

export function openConversation(key: string): void {
  useAppStore.getState().setCurrentChannel(key)
  announceOpenChannel(key)
}
