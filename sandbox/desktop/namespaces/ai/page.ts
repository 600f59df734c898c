/*
 * Gives a page its `ai` members: the context and its changes go through the process, while the
 * assistant opens in a named window.
 */
import type { AiBridge } from '~/platform/bridge/namespaces/assistant'
import type { PageMembers } from '../../page/members'
import { openWindow } from '../../page/open-window'
import { inProcess } from '../../page/process'

const { onContextChanged } = inProcess<Pick<AiBridge, 'onContextChanged'>>('ai')

/** There is one. */
async function openAssistantWindow(): Promise<void> {
  const opened = openWindow('', 'assistant', { width: 480, height: 760 })
  // Any other address means the window was already open, so its page is not loaded again.
  if (opened.location.href === 'about:blank') opened.location.replace('/desktop/?mail-ai=1')
}

export const members: PageMembers = ({ ai }) => ({
  ai: { ...ai, context: inProcess('ai.context'), onContextChanged, openWindow: openAssistantWindow },
})
