import { hostCapabilities } from '~/platform/bridge/host'

/** Opens the assistant's own window, or brings it forward. */
export async function openAiWindow(): Promise<void> {
  if (!api.ai?.openWindow) throw new Error('AI 창 API를 사용할 수 없습니다.')
  await api.ai.openWindow()
}

/** Opens the assistant: in a window of its own where the host has them, else over the page. */
export async function openAssistant(): Promise<void> {
  if (hostCapabilities.multiWindow) await openAiWindow()
  else window.dispatchEvent(new Event('parlora:open-ai'))
}
