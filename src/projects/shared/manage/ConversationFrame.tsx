import { ArrowLeft, Info } from 'lucide-react'
import { type ReactNode, type RefCallback, useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { useBackWithinView } from '~/foundation/kit/layers/back-button'
import { useEscape } from '~/foundation/kit/layers/keys'
import { useDetailFocus } from '~/foundation/kit/page/detail-focus'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { ChatView } from '~/messaging/chat-view/ChatView'
import { useProjectsT } from '../../texts/use-projects-t'
import { type FrameLayout, projectListWidth } from './frame-layout'

type Tab = 'chat' | 'info'

interface OpenItem {
  code: string
  /** Its channel, which the caller has made the current conversation. */
  slug: string | undefined
  /** An `InfoAside`, at full width while the layout is tabbed. */
  info: ReactNode
}

interface ConversationFrameProps {
  frameRef: RefCallback<HTMLElement>
  layout: FrameLayout
  /** Stays mounted, and scrolled as it was, while the conversation covers it. */
  list: ReactNode
  open: OpenItem | null
  onClose(): void
  infoLabel: string
  firstTab: Tab
  /** Stands in place of the chat of an item without a channel. */
  withoutChannel?: ReactNode
}

const isTyping = () => document.activeElement?.matches('input, textarea') === true

/** A list of projects or proposals, and beside or over it the open one's conversation with its information. */
export function ConversationFrame({ frameRef, list, open, ...detail }: ConversationFrameProps) {
  const { layout, onClose } = detail
  const isOpen = open !== null
  const coversList = isOpen && !layout.isWide
  const { detailRef, onFocusInList } = useDetailFocus(isOpen, coversList)
  useBackWithinView(coversList, onClose)
  useEscape(coversList, () => {
    if (!isTyping()) onClose()
  })

  const isSideList = isOpen && layout.isWide
  return (
    <div ref={frameRef} className="relative isolate flex h-full min-h-0 min-w-0 flex-1 bg-sheet">
      <div
        inert={coversList}
        onFocusCapture={onFocusInList}
        className={classes('flex min-w-0 flex-col', isSideList ? 'shrink-0 border-line border-r' : 'flex-1', coversList && 'invisible')}
        style={{ width: isSideList ? projectListWidth : undefined }}
      >
        {list}
      </div>
      {open && (
        <div
          ref={detailRef}
          tabIndex={-1}
          className={classes('flex min-w-0 flex-1 flex-col bg-sheet outline-none', coversList && 'absolute inset-0')}
        >
          <OpenConversation key={open.code} open={open} {...detail} />
        </div>
      )}
    </div>
  )
}

type OpenConversationProps = Omit<ConversationFrameProps, 'frameRef' | 'list' | 'open'> & { open: OpenItem }

function OpenConversation({ open, layout, onClose, infoLabel, firstTab, withoutChannel }: OpenConversationProps) {
  const t = useProjectsT()
  // The part that was used last stays when something beside the view leaves no room for both.
  const [tab, setTab] = useState(firstTab)
  const shows = (part: Tab) => !layout.isTabbed || tab === part
  return (
    <>
      {!layout.isWide && (
        <div className="flex h-9 shrink-0 items-center gap-1 border-line border-b px-2 narrow:h-12">
          <IconButton label={t('projects.backToList')} onClick={onClose}>
            <ArrowLeft />
          </IconButton>
          <span className="min-w-0 flex-1 truncate font-mono text-muted text-small">{open.code}</span>
          {layout.isTabbed && (
            <SegmentedTabs
              items={[
                { key: 'chat', label: t('projects.tabChannel') },
                { key: 'info', label: infoLabel, icon: <Info size={14} /> },
              ]}
              selected={tab}
              onSelect={setTab}
            />
          )}
        </div>
      )}
      <div className="flex min-h-0 flex-1">
        {shows('chat') && (
          <div onFocusCapture={() => setTab('chat')} className="flex min-w-0 flex-1 flex-col">
            {open.slug ? <ChatView key={open.slug} hidesBack={!layout.isWide} /> : withoutChannel}
          </div>
        )}
        {shows('info') && (
          <div onFocusCapture={() => setTab('info')} className="contents">
            {open.info}
          </div>
        )}
      </div>
    </>
  )
}
