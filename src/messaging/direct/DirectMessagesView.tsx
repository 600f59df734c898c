/*
 * Shows the list of direct conversations and the chosen chat, side by side where there is room and
 * one at a time where there isn't. What is chosen lives in the app store as the current channel,
 * so a press on a row, the dialog for a new conversation and the way back all work by writing to
 * the store, and the view follows from it. The search text belongs to the list, which filters its
 * rows by it and lends it to the header.
 */
import { MessageSquare, MessageSquarePlus, MessagesSquare, Search, X } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { dmKey, isDmKey } from '~/foundation/conversations/conversation-keys'
import { useT } from '~/foundation/i18n/provider'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { TextField } from '~/foundation/kit/fields/TextField'
import { consumeEscape } from '~/foundation/kit/layers/keys'
import { useNarrowerThan } from '~/foundation/kit/page/element-width'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { rememberPeerName } from '~/foundation/people/peer-names'
import { useAppStore } from '~/foundation/store/app-store'
import { useIsNarrow } from '~/foundation/window/viewport'
import { ChatView, listBesideConversationPx } from '~/messaging/chat-view/ChatView'
import type { FoundUser } from '~/platform/bridge/core'
import { DirectMessageRow } from './DirectMessageRow'
import { listedConversations } from './direct-list'
import { NewDirectMessageDialog } from './NewDirectMessageDialog'
import { tellPeersApart } from './peers-apart'

/** The user's conversations with single people, and the one that is chosen. */
export function DirectMessagesView() {
  const isNarrow = useIsNarrow()
  // Measures the frame itself, not the window. When tight, the list gives way to a chosen chat,
  // which then gets a way back; with nothing chosen, the list takes the whole width and the hint
  // to choose is left out.
  const [frame, isTight] = useNarrowerThan(listBesideConversationPx)
  // A channel may be current as well, and that doesn't count as a choice here.
  const isChosen = useAppStore((state) => isDmKey(state.currentChannel))
  // Loads the list anew each time the view is mounted. The void keeps the call's result from
  // React, which would take a returned value for a cleanup function.
  useEffect(() => void useAppStore.getState().syncDmConversations(), [])

  // Here the frame below is never rendered, so its measure plays no part, and the chat gets no
  // onBack.
  if (isNarrow) return isChosen ? <ChatView /> : <DirectMessageList isAlone />
  return (
    <div ref={frame} className="flex h-full min-w-0">
      {!(isTight && isChosen) && <DirectMessageList isAlone={isTight} />}
      {(isChosen || !isTight) && (
        <div className="min-w-0 flex-1">
          {isChosen ? (
            <ChatView onBack={isTight ? backToList : undefined} />
          ) : (
            <EmptyState
              icon={<MessagesSquare size={20} />}
              title="대화를 선택하세요"
              description="왼쪽 목록에서 상대를 고르거나 ‘새 대화’로 시작하세요."
            />
          )}
        </div>
      )}
    </div>
  )
}

/**
 * Clearing the channel is what brings the list back, as isChosen is derived from it. The view is
 * set after it, in the same order as when a conversation is chosen.
 */
function backToList(): void {
  const { setCurrentChannel, setView } = useAppStore.getState()
  setCurrentChannel(null)
  setView('dm')
}

/** Shows the conversation inside this view, which choosing one would leave. */
function chooseConversation(userTag: string): void {
  const { setCurrentChannel, setView } = useAppStore.getState()
  // This has to come before setView: the other way round, the change of channel would have the
  // last word and leave the view.
  setCurrentChannel(dmKey(userTag))
  setView('dm')
}

function startConversation({ user_tag, display_name }: FoundUser): void {
  // The name is remembered before the conversation opens, because somebody just found may not be
  // in the list that names otherwise come from. Without a display name, an empty one is passed.
  rememberPeerName(user_tag, display_name ?? '')
  chooseConversation(user_tag)
}

function DirectMessageList({ isAlone }: { isAlone: boolean }) {
  const t = useT()
  const conversations = useAppStore((state) => state.directConversations)
  const current = useAppStore((state) => state.currentChannel)
  const me = useAppStore((state) => state.settings?.user_tag ?? '')
  const aliases = useAppStore((state) => state.aliases)
  const profiles = useAppStore((state) => state.profiles)
  // Has three states: true after a failed load, false once the list was read, and neither while
  // that is still open. The strict comparison below tells the last two apart.
  const isMissing = useAppStore((state) => state.missingLists.direct)
  // Conversations already held count as read, so they stay in sight while a new sync runs or after
  // it failed. Only a list that is empty and neither read nor failed shows the loading state.
  const isRead = isMissing === false || conversations.length > 0
  const [search, setSearch] = useState('')
  const [isStarting, setStarting] = useState(false)
  const openDialog = () => setStarting(true)
  // Gets all conversations, not the filtered ones. Otherwise a tag would vanish from a name as
  // soon as the search hid its namesake.
  const tagOfNamesake = tellPeersApart({ directConversations: conversations, aliases, profiles })
  // May be empty for two reasons, which the empty states below tell apart by the search text:
  // nothing matches, or there are no conversations yet.
  const listed = listedConversations(conversations, search, { aliases, profiles })

  return (
    <section
      aria-label={t('sidebar.sectionDirect')}
      className={classes('flex h-full shrink-0 flex-col', isAlone ? 'w-full' : 'w-80 border-line border-r')}
    >
      <ListHeader search={search} onSearch={setSearch} onStart={openDialog} />
      {listed.length > 0 ? (
        <ul className="min-h-0 flex-1 overflow-y-auto py-1.5">
          {listed.map((conversation) => (
            <li key={conversation.peer_tag}>
              <RowBoundary record={conversation}>
                <DirectMessageRow
                  conversation={conversation}
                  tag={tagOfNamesake(conversation)}
                  me={me}
                  isCurrent={current === dmKey(conversation.peer_tag)}
                  onOpen={() => chooseConversation(conversation.peer_tag)}
                />
              </RowBoundary>
            </li>
          ))}
        </ul>
      ) : (
        <div className="min-h-0 flex-1">
          {isMissing && (
            <ErrorState title="대화 목록을 불러오지 못했습니다" onRetry={() => void useAppStore.getState().syncDmConversations()} />
          )}
          {!isRead && !isMissing && <Loading />}
          {isRead && search.trim() && <EmptyState icon={<Search size={20} />} title="검색 결과가 없습니다" />}
          {isRead && !search.trim() && (
            <EmptyState
              icon={<MessageSquare size={20} />}
              title="아직 대화가 없습니다"
              action={<Button onClick={openDialog}>대화 시작</Button>}
            />
          )}
        </div>
      )}
      <NewDirectMessageDialog
        open={isStarting}
        onClose={() => setStarting(false)}
        onPick={(person) => {
          // Opening the chat can take this list off the screen, as it does in a narrow window.
          startConversation(person)
          setStarting(false)
        }}
      />
    </section>
  )
}

/**
 * The text is held by the list; the header itself knows just whether its field has the focus.
 */
interface ListHeaderProps {
  search: string
  onSearch(text: string): void
  onStart(): void
}

/** The search field lies over the title while it is used. */
function ListHeader({ search, onSearch, onStart }: ListHeaderProps) {
  const t = useT()
  // The field stays mounted while it is hidden, so the search button can focus it at once. The
  // tabIndex of -1 keeps it out of the tab order until then, but doesn't hinder focus().
  const field = useRef<HTMLInputElement>(null)
  const [isFocused, setFocused] = useState(false)
  // Text keeps the field open after the focus has left, as the list is still filtered by it.
  // Blanks alone don't. The clear button prevents the default of a press, so the focus stays in
  // the field and clearing doesn't close it.
  const isSearching = isFocused || search.trim() !== ''
  return (
    <header className="relative flex h-11 shrink-0 items-center gap-2 border-line border-b pr-2.5 pl-4 narrow:h-12 narrow:pr-2">
      <MessagesSquare size={18} className="text-soft" />
      <h1 className="min-w-0 flex-1 truncate text-ink text-title">{t('sidebar.sectionDirect')}</h1>
      <IconButton label="대화 검색" onClick={() => field.current?.focus()}>
        <Search />
      </IconButton>
      <IconButton label={t('dm.newTitle')} onClick={onStart}>
        <MessageSquarePlus />
      </IconButton>
      <div
        className={classes(
          'absolute inset-0 flex items-center bg-sheet px-2.5 transition-opacity duration-menu narrow:px-2',
          !isSearching && 'pointer-events-none opacity-0',
        )}
      >
        <TextField
          ref={field}
          className="flex-1"
          aria-label="대화 검색"
          placeholder="대화 검색"
          tabIndex={isSearching ? undefined : -1}
          value={search}
          onChange={(event) => onSearch(event.target.value)}
          onFocus={() => setFocused(true)}
          onBlur={() => setFocused(false)}
          onKeyDown={(event) => {
            // Keys other than a consumed Escape go on to the field as usual.
            if (!consumeEscape(event)) return
            // Both steps are needed to bring the title back, since either text or focus would keep
            // the field open.
            onSearch('')
            event.currentTarget.blur()
          }}
          startElement={<Search size={16} />}
          endElement={
            search && (
              <IconButton
                label={t('archived.clearSearch')}
                size="small"
                onPointerDown={(event) => event.preventDefault()}
                onMouseDown={(event) => event.preventDefault()}
                onClick={() => onSearch('')}
              >
                <X />
              </IconButton>
            )
          }
        />
      </div>
    </header>
  )
}
