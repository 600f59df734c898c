import { dmPeerFromKey, isDmKey } from '~/foundation/conversations/conversation-keys'
import { useDisplayName } from '~/foundation/people/names'
import { useAppStore } from '~/foundation/store/app-store'
import { conversationOfWindow } from '~/foundation/window/app-window'
import type { AppWindowKind, AppWindowRequest } from '~/platform/bridge/namespaces/desktop/members'

const headings: Record<AppWindowKind, (name: string) => string> = {
  channel: (name) => `#${name}`,
  project: (name) => name || '프로젝트',
  proposal: (name) => name || '제안 프로젝트',
  pending: (name) => name || '대기 프로젝트',
  notifications: () => '알림',
  dm: () => 'DM',
  calendar: () => '일정',
  mail: () => '메일',
  plugin: (name) => name || '플러그인',
}

/** The name is that of the channel, or the plugin's id. */
function appWindowTitle(kind: AppWindowKind, name: string): string {
  return `${headings[kind](name)} — Parlora`
}

/** The window's title as far as it is known by now: channels and people go by their keys at first. */
export function useWindowTitle(request: Required<AppWindowRequest>): string {
  const conversation = conversationOfWindow(request)
  const peer = isDmKey(conversation) ? dmPeerFromKey(conversation) : null
  const peerName = useDisplayName(peer)
  const channelName = useAppStore((state) => state.channels.find((channel) => channel.slug === conversation)?.name)
  // A conversation with a person is no channel, so it has no "#".
  return peer ? `${peerName} — Parlora` : appWindowTitle(request.kind, channelName ?? request.arg ?? '')
}
