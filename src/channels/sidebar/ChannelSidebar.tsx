import { Hash, Lock, LogOut } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { connectionStatusText, useOnlineStatus } from '~/foundation/connection-status'
import { dmKey } from '~/foundation/conversation-keys'
import { useT } from '~/foundation/i18n/provider'
import { classes } from '~/foundation/kit/classes'
import { IconButton } from '~/foundation/kit/IconButton'
import { useSidebarWidth } from '~/foundation/panel-widths'
import { useDisplayName } from '~/foundation/people/names'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import { useAppStore } from '~/foundation/store/app-store'
import { signOut } from '~/foundation/store/sign-out'
import type { DirectConversation } from '~/foundation/store/state'
import type { ChannelRecord } from '~/platform/bridge/records'
import { ConversationRow } from './ConversationRow'

export interface ChannelSidebarProps {
  onOpenBrowser(): void
  onOpenCreate(): void
  onOpenSettings(): void
  /** On the narrow layout: fills its parent. */
  fullWidth?: boolean
}

/** The channels the sidebar lists, in the user's own order. */
export function subscribedChannels(channels: ChannelRecord[]): ChannelRecord[] {
  const place = (channel: ChannelRecord) => channel.subscription?.sort_order ?? 0
  return channels
    .filter((channel) => channel.subscription?.subscribed && !channel.archived)
    .sort((a, b) => place(a) - place(b) || (a.slug < b.slug ? -1 : 1))
}

/** The user's conversations, and who is signed in. */
export function ChannelSidebar({ fullWidth = false }: ChannelSidebarProps) {
  const t = useT()
  const width = useSidebarWidth()
  const channels = subscribedChannels(useAppStore((state) => state.channels))
  const directConversations = useAppStore((state) => state.directConversations)
  const pinned = channels.filter((channel) => channel.subscription?.pinned)
  const others = channels.filter((channel) => !channel.subscription?.pinned)

  return (
    <nav aria-label={t('sidebar.title')} className="flex h-full flex-col bg-frame" style={{ width: fullWidth ? '100%' : width }}>
      <h1 className="shrink-0 px-4 pt-1 pb-3 font-bold text-heading text-ink narrow:pt-3 narrow:text-figure">{t('sidebar.title')}</h1>
      <div className="min-h-0 flex-1 overflow-y-auto px-2 pb-4">
        {!channels.length && <p className="px-2 py-1 text-muted">{t('sidebar.noSubscriptions')}</p>}
        <Zone title={t('sidebar.sectionPinned')}>{pinned.map(channelRow)}</Zone>
        <Zone title={t('sidebar.sectionChannels')}>{others.map(channelRow)}</Zone>
        <Zone title={t('sidebar.sectionDirect')}>
          {directConversations.map((conversation) => (
            <DirectRow key={conversation.peer_tag} conversation={conversation} />
          ))}
        </Zone>
      </div>
      <Account />
    </nav>
  )
}

function Zone({ title, children }: { title: string; children: ReactNode[] }) {
  if (!children.length) return null
  return (
    <section className="pb-2">
      <h2 className="flex h-7 items-center px-2 font-semibold text-small text-soft narrow:h-9">{title}</h2>
      {children}
    </section>
  )
}

const channelRow = (channel: ChannelRecord) => <ChannelRow key={channel.slug} channel={channel} />

function ChannelRow({ channel }: { channel: ChannelRecord }) {
  const { slug } = channel
  const Icon = channel.visibility === 'private' ? Lock : Hash
  return (
    <ConversationRow
      conversation={slug}
      icon={<Icon className="size-4 narrow:size-5" />}
      label={channel.name}
      unread={useAppStore((state) => state.unreadByChannel[slug] ?? 0)}
      mentions={useAppStore((state) => state.mentionByChannel[slug] ?? 0)}
      total={useAppStore((state) => state.totalByChannel[slug] ?? 0)}
      muted={channel.subscription?.muted}
    />
  )
}

function DirectRow({ conversation }: { conversation: DirectConversation }) {
  const name = useDisplayName(conversation.peer_tag, conversation.display_name)
  return (
    <ConversationRow
      conversation={dmKey(conversation.peer_tag)}
      icon={
        <ProfileAvatar
          tag={conversation.peer_tag}
          display={name}
          clickable={false}
          sizeClass="size-5 narrow:size-7"
          textClass="text-[9px] narrow:text-micro"
        />
      }
      label={name}
      unread={conversation.unread}
    />
  )
}

function Account() {
  const userTag = useAppStore((state) => state.settings?.user_tag)
  const name = useAppStore((state) => state.settings?.display_name)
  const connection = useAppStore((state) => state.connection)
  const isOnline = useOnlineStatus()
  const [isLeaving, setIsLeaving] = useState(false)
  const leave = () => {
    setIsLeaving(true)
    void signOut().finally(() => setIsLeaving(false))
  }
  const isConnected = connection === 'connected'
  return (
    <div className="flex shrink-0 items-center gap-2.5 border-line border-t px-4 py-2.5 narrow:pb-[max(10px,env(safe-area-inset-bottom))]">
      <ProfileAvatar tag={userTag} display={name} clickable={false} sizeClass="size-8" />
      <div className="min-w-0 flex-1">
        <p className="truncate font-semibold text-ink">{name || userTag}</p>
        <p className={classes('text-small', isConnected ? 'text-muted' : isOnline ? 'text-amber-700' : 'text-rose-700')}>
          {connectionStatusText(connection, isOnline)}
        </p>
      </div>
      <IconButton label="로그아웃" disabled={isLeaving} onClick={leave}>
        <LogOut />
      </IconButton>
    </div>
  )
}
