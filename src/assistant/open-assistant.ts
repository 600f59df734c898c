import { hostCapabilities } from '~/platform/bridge/host'
import { hostPart } from '~/platform/bridge/host-part'

/** Opens the assistant's own window, or brings it forward. */
export async function openAiWindow(): Promise<void> {
  await hostPart('ai').openWindow()
}

/** Opens the assistant: in a window of its own where the host has them, else over the page. */
export async function openAssistant(): Promise<void> {
  if (hostCapabilities.multiWindow) await openAiWindow()
  else window.dispatchEvent(new Event('parlora:open-ai'))
}
