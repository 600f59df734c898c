/*
 * Draws the dialog that finds a channel: a search field above a ranked list, where the arrow keys
 * or the pointer mark a row and Enter or a click opens it. The query is local state, while
 * channels, counts and recent visits come from outside, and each render builds the rows anew from
 * all of them. The marked row is held by its slug, not by its position. The focus stays in the
 * field, which points to the marked row through aria-activedescendant. A pick opens the
 * conversation and then calls onClose, upon which the owner unmounts the dialog.
 */
import { BellOff, CornerDownLeft, Search } from 'lucide-react'
import { type KeyboardEvent, useEffect, useId, useRef, useState } from 'react'
import { openConversation } from '~/foundation/conversations/message-navigation'
import { useRecentChannels } from '~/foundation/conversations/recent-channels'
import { classes } from '~/foundation/kit/classes'
import { focusWhenFree } from '~/foundation/kit/layers/focus'
import { isComposing } from '~/foundation/kit/layers/keys'
import { Layer } from '~/foundation/kit/layers/Layer'
import { useMarkedRow } from '~/foundation/kit/lists/marked-row'
import { ChannelIcon } from '~/foundation/kit/marks/ChannelIcon'
import { CountPill } from '~/foundation/kit/marks/CountPill'
import { KeyCap } from '~/foundation/kit/marks/KeyCap'
import { useAppStore } from '~/foundation/store/app-store'
import { entryOf } from '~/foundation/store/entry-of'
import { keyedName } from '~/foundation/text/keyed-name'
import { tellChannelsApart } from '~/foundation/text/tell-apart'
import { isNarrow } from '~/foundation/window/viewport'
import { type SwitcherEntry, shownUnread, switcherEntries } from './switcher-list'

/** Each conversation that opens takes the focus into its message field; the one that is open already is to have it there too. */
function typeInOpenConversation(): void {
  // This is the first such field in the document. Where there is none, the pick goes on without
  // moving the focus.
  const field = document.querySelector<HTMLElement>('[data-message-field] textarea')
  // On a phone this would bring up the keyboard.
  if (field && !isNarrow()) focusWhenFree(field, () => field.focus())
}

/** Open while mounted. */
export function SwitcherDialog({ onClose }: { onClose(): void }) {
  return (
    <Layer kind="modal" onClose={onClose}>
      <div className="fixed inset-0 flex items-start justify-center px-4 pt-[calc(16*var(--vh))]">
        <div aria-hidden="true" className="absolute inset-0 animate-fade-in bg-backdrop backdrop-blur-[2px]" onMouseDown={onClose} />
        <div
          role="dialog"
          aria-modal="true"
          tabIndex={-1}
          aria-label="채널 이동"
          className="relative flex w-115 max-w-full animate-card-in flex-col overflow-hidden rounded-12 bg-sheet shadow-4 outline-none"
        >
          <Switcher onClose={onClose} />
        </div>
      </div>
    </Layer>
  )
}

/**
 * Holds the state of one search. It is mounted together with the dialog, so each opening begins
 * with an empty query.
 */
function Switcher({ onClose }: { onClose(): void }) {
  // The listbox id and the prefix of the row ids. The field refers to both, so they have to be
  // built in the same way everywhere.
  const listId = useId()
  const channels = useAppStore((state) => state.channels)
  // The whole maps are needed here, since the counts decide the order of the entries as well as
  // the number shown in each row.
  const unreadByChannel = useAppStore((state) => state.unreadByChannel)
  const mentionByChannel = useAppStore((state) => state.mentionByChannel)
  const recent = useRecentChannels()
  const [query, setQuery] = useState('')
  // An empty query gives recent channels and those with news, or the first ones by name if there
  // are neither. Any other query gives the matches, best first.
  const entries = switcherEntries(channels, query, { recent, unreadByChannel, mentionByChannel })
  // A message that arrives can reorder the list.
  const [highlighted, choose] = useMarkedRow(entries.map(({ channel }) => channel.slug))
  // All channels are compared, not just the listed ones, so a name can be told apart even when its
  // namesake isn't among the entries.
  const slugOfNamesake = tellChannelsApart(channels)
  // Undefined when the list is empty: Enter then does nothing and the field points to no row.
  const highlightedSlug = entries[highlighted]?.channel.slug

  const pick = (slug: string) => {
    // This has to come before openConversation, which makes the slug the current channel; asked
    // afterwards, the condition would hold for a newly opened channel too.
    if (slug === useAppStore.getState().currentChannel) typeInOpenConversation()
    openConversation(slug)
    onClose()
  }
  const press = (event: KeyboardEvent) => {
    // While a syllable is being composed, Enter and the arrows belong to the input method. Handled
    // here, Enter would open a channel for a half-typed name.
    if (isComposing(event.nativeEvent)) return
    const actions: Record<string, () => void> = {
      // Beyond either end the lookup gives undefined and the marked slug is chosen again. With
      // three rows and the last one marked, entries[3] is missing, so the mark stays on
      // entries[2].
      ArrowDown: () => choose(entries[highlighted + 1]?.channel.slug ?? highlightedSlug),
      ArrowUp: () => choose(entries[highlighted - 1]?.channel.slug ?? highlightedSlug),
      Enter: () => highlightedSlug && pick(highlightedSlug),
    }
    const act = actions[event.key]
    // Other keys, letters among them, go on to the field untouched.
    if (!act) return
    // Otherwise the arrows would also move the caret within the query.
    event.preventDefault()
    act()
  }

  return (
    <>
      <div className="flex h-12 shrink-0 items-center gap-2.5 border-line border-b px-4">
        <Search size={18} className="text-soft" />
        <input
          autoFocus
          role="combobox"
          aria-label="채널 이름으로 이동"
          aria-expanded="true"
          aria-controls={listId}
          aria-activedescendant={highlightedSlug && `${listId}-${highlightedSlug}`}
          placeholder="채널 이름으로 이동…"
          autoComplete="off"
          spellCheck={false}
          value={query}
          onChange={(event) => {
            setQuery(event.target.value)
            // The row chosen so far belongs to the old results. Without this, it would stay marked
            // wherever it still matches, instead of giving way to the best match.
            choose(undefined)
          }}
          onKeyDown={press}
          className="h-full min-w-0 flex-1 bg-transparent text-ink text-reading outline-none placeholder:text-muted narrow:text-[16px]"
        />
        <span className="narrow:hidden">
          <KeyCap>esc</KeyCap>
        </span>
      </div>
      <div id={listId} role="listbox" aria-label="채널" className="max-h-85 overflow-y-auto p-1.5">
        {entries.length === 0 && <p className="px-2 py-8 text-center text-muted">일치하는 채널이 없습니다</p>}
        {entries.map((entry, place) => (
          <EntryRow
            key={entry.channel.slug}
            {...entry}
            identifier={slugOfNamesake(entry.channel)}
            place={place}
            id={`${listId}-${entry.channel.slug}`}
            isHighlighted={place === highlighted}
            unread={shownUnread(entry.channel, unreadByChannel)}
            mentions={entryOf(mentionByChannel, entry.channel.slug) ?? 0}
            onHighlight={() => choose(entry.channel.slug)}
            onPick={() => pick(entry.channel.slug)}
          />
        ))}
      </div>
      <footer className="flex h-9 shrink-0 items-center gap-4 border-line border-t px-4 text-muted text-small narrow:hidden">
        <span>↑↓ 이동</span>
        <span>↵ 열기</span>
        <span>esc 닫기</span>
      </footer>
    </>
  )
}

interface EntryRowProps extends SwitcherEntry {
  /**
   * Must equal the value in the field's aria-activedescendant, which is the list id, a hyphen and
   * the slug.
   */
  id: string
  /** The channel's, where another one has that name, too. */
  identifier: string
  /**
   * The index in the list. It isn't shown; a change of it tells the row that it has moved.
   */
  place: number
  isHighlighted: boolean
  /**
   * Comes from shownUnread, so it is 0 for a muted channel whatever the store counts. Mentions are
   * passed on even then.
   */
  unread: number
  mentions: number
  /**
   * Called for each pointer move over the row, not on entering it, so a row that merely scrolls
   * under a resting pointer doesn't take the mark.
   */
  onHighlight(): void
  onPick(): void
}

/**
 * Where several states meet, the mark decides the colour before muting, and muting before unread.
 * The pill shows mentions in place of unread messages: 2 mentions and 7 unread give 2.
 */
function EntryRow({ channel, heading, id, identifier, place, isHighlighted, unread, mentions, onHighlight, onPick }: EntryRowProps) {
  // Refers to the wrapper, not the button, so that scrolling to the first row of a group brings
  // its heading into view as well.
  const row = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: also when the list around it has changed
  useEffect(() => {
    // With nearest, the list scrolls just as far as needed and not at all for a row in full view,
    // so marking by pointer doesn't make it jump.
    if (isHighlighted) row.current?.scrollIntoView({ block: 'nearest' })
  }, [isHighlighted, place])
  const isMuted = channel.subscription?.muted
  return (
    <div ref={row} role="presentation">
      {heading && <p className="px-2 pt-1.5 pb-1 font-semibold text-caption text-muted">{heading}</p>}
      <button
        type="button"
        id={id}
        role="option"
        aria-selected={isHighlighted}
        tabIndex={-1}
        onPointerMove={onHighlight}
        // The focus stays in the field.
        onMouseDown={(event) => event.preventDefault()}
        onClick={onPick}
        className={classes(
          'flex min-h-8 w-full items-center gap-2.5 rounded-6 px-2 py-1 text-left narrow:min-h-11 narrow:text-[15px]',
          isHighlighted ? 'bg-accent-tint text-accent-ink' : isMuted ? 'text-muted' : unread > 0 ? 'text-ink' : 'text-soft',
          unread > 0 && 'font-semibold',
        )}
      >
        <ChannelIcon visibility={channel.visibility} size={16} className={isHighlighted ? 'text-accent-ink' : 'text-faint'} />
        <span className="truncate" title={channel.name}>
          {keyedName(channel.name, identifier)}
        </span>
        {isMuted && <BellOff size={14} className="text-faint" aria-label="알림 꺼짐" />}
        <span className="ml-auto flex shrink-0 items-center gap-2">
          {mentions > 0 ? <CountPill count={mentions} tone="mention" /> : <CountPill count={unread} />}
          {isHighlighted && <CornerDownLeft size={14} className="text-accent-ink" />}
        </span>
      </button>
    </div>
  )
}
