/*
 * A modal that asks which channel something goes to, together with a short memo, and hands both to
 * the caller. The channels and subscriptions come from the app store, `sendableChannels` filters
 * and orders them by the query, and the slug to send to is worked out again on each render from
 * the pick, the remembered channels and that list. The button and the key shortcut both go through
 * `send`, which calls `onSend` first and settles the draft and the remembered channels only once
 * that has succeeded. Whether the dialog is open is up to the caller.
 */
import { Send, X } from 'lucide-react'
import { type KeyboardEvent, type ReactNode, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { isCommandEnter } from '~/foundation/kit/fields/enter-key'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { useDelayedUnmount } from '~/foundation/kit/layers/presence'
import { ChannelIcon } from '~/foundation/kit/marks/ChannelIcon'
import { Tag } from '~/foundation/kit/marks/Tag'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { useAppStore } from '~/foundation/store/app-store'
import type { ChannelRecord } from '~/platform/bridge/records'
import { sendableChannels } from './channel-offer'
import { recentPickerChannels, rememberPickerChannel } from './recent-picks'

interface AttachmentPreview {
  src: string
  name: string
  mime?: string
  /**
   * In bytes; the preview divides it by 1024.
   */
  size?: number
}

interface ChannelPickerDialogProps {
  open: boolean
  title?: string
  /** The memo to start with. */
  defaultBody?: string
  bodyPlaceholder?: string
  attachmentPreview?: AttachmentPreview
  /** For what is sent: the last channels of each purpose are remembered apart. Without it nothing is. */
  recentKey?: string
  /** Sends to the channel, and closes the dialog. A failure is shown inside it. */
  onSend(slug: string, memo: string): unknown
  /**
   * The caller has to turn `open` off here, as the dialog keeps no open state of its own.
   */
  onCancel(): void
}

/** Longer than the dialog takes to leave. */
const leaveMs = 300

/** Asks for the channel that something is sent to, with a short memo. */
export function ChannelPickerDialog(props: ChannelPickerDialogProps) {
  // The state lives in the inner component, so unmounting it drops the pick and the query, and the
  // next mount reads the remembered channels afresh.
  return useDelayedUnmount(props.open, leaveMs) && <ChannelDialog {...props} />
}

function ChannelDialog({
  open,
  title = '채널 선택',
  defaultBody = '',
  bodyPlaceholder = '간단한 메모 (선택)',
  attachmentPreview,
  recentKey,
  onSend,
  onCancel,
}: ChannelPickerDialogProps) {
  const channels = useAppStore((state) => state.channels)
  // The selector hands back the stored array and the mapping is done outside it: a selector that
  // built a new array would give a different result at every call.
  const subscribed = new Set(useAppStore((state) => state.subscriptions).map((row) => row.channel_slug))
  // Read once per mount, so that remembering a channel after sending doesn't reorder the rows
  // while the dialog is still on screen.
  const [recent] = useState(() => (recentKey ? recentPickerChannels(recentKey) : []))
  const [query, setQuery] = useState('')
  // Until something is picked or typed, both follow what the dialog is given.
  const [picked, setPicked] = useState<string>()
  // The thing is known by its file and the memo it starts with, either of which may come while somebody types.
  const [draftKey] = useState(['channel-memo', recentKey, attachmentPreview?.name, defaultBody].join(':'))
  // A missing `recentKey` or file name becomes an empty piece of the key: with neither, and 'hi'
  // as the starting memo, it is 'channel-memo:::hi'.
  const [memo, setMemo, endMemo] = useDraft(draftKey, defaultBody)

  // An explicit pick wins. Otherwise it is the newest remembered channel that is still subscribed:
  // with recent ['a', 'b'] and only 'b' subscribed, that is 'b'. With no such channel nothing is
  // preselected.
  const chosen = picked ?? recent.find((candidate) => subscribed.has(candidate))
  // Typing may hide the chosen channel. The slug below is then undefined and sending is off, but
  // `picked` is kept, so the choice counts again as soon as the channel is back in the list.
  const offered = sendableChannels(channels, { subscribed, recent, query })
  // Nothing goes to a channel that the list doesn't show.
  const slug = offered.find((channel) => channel.slug === chosen)?.slug

  const {
    run: sendTo,
    isBusy: busy,
    error,
  } = useAction(
    async (channel: string) => {
      // Has to come first: when it throws, the two steps below are skipped, so the draft isn't
      // ended and the channel isn't remembered.
      await onSend(channel, memo)
      // This is the same captured memo that was just sent, even if the field, which stays editable
      // during sending, has changed since.
      endMemo(memo)
      if (recentKey) rememberPickerChannel(recentKey, channel)
    },
    { inline: true },
  )
  const send = async () => {
    // The disabled button doesn't cover the key shortcut, which gets here even when no channel is
    // chosen.
    if (slug) await sendTo(slug)
  }
  const close = () => {
    // During a send the draft is left alone: the running action ends it on success, and after a
    // failure the text is still needed.
    if (!busy) endMemo()
    onCancel()
  }
  // Sits on the element around the search, the list and the memo, so the shortcut works from each
  // of them by bubbling. The footer is outside it.
  const sendOnEnter = (event: KeyboardEvent) => {
    if (!isCommandEnter(event)) return
    event.preventDefault()
    void send()
  }

  // The line with the totals counts the store's channels, not the offered ones, so it stays the
  // same while the query narrows the list.
  return (
    <Modal
      open={open}
      onClose={close}
      title={title}
      size="lg"
      closeOnBackdrop={!busy}
      closeOnEsc={!busy}
      bodyClassName="flex flex-col"
      footer={
        <>
          <p className="mr-auto min-w-0 truncate text-muted text-small">
            {slug ? `${slug} 채널에 발송` : '채널을 선택하세요'}
            <kbd className="ml-2 font-sans narrow:hidden">⌘+Enter</kbd>
          </p>
          <Button disabled={busy} onClick={close}>
            <X size={14} />
            취소
          </Button>
          <Button variant="primary" disabled={!slug} icon={<Send size={14} />} busy={busy} onClick={send}>
            {busy ? '발송 중…' : '보내기'}
          </Button>
        </>
      }
    >
      {/* biome-ignore lint/a11y/noStaticElementInteractions: a shortcut for everything in here */}
      <div className="flex min-h-0 flex-col gap-2" onKeyDown={sendOnEnter}>
        <SearchField autoFocus aria-label="채널 검색" placeholder="채널 검색…" value={query} onSearch={setQuery} />
        <p className="text-muted text-small">
          전체 {channels.length}개 채널 (구독 {channels.filter((channel) => subscribed.has(channel.slug)).length}개)
        </p>
        <div role="listbox" aria-label="채널" className="-mx-2 h-72 min-h-24 shrink overflow-y-auto px-2">
          {offered.map((channel) => (
            <ChannelRow
              key={channel.slug}
              channel={channel}
              isSelected={channel.slug === slug}
              tags={
                <>
                  {subscribed.has(channel.slug) && <Tag tone="indigo">구독</Tag>}
                  {recent.includes(channel.slug) && <Tag>최근</Tag>}
                </>
              }
              onSelect={() => setPicked(channel.slug)}
            />
          ))}
          {offered.length === 0 && (
            <p className="py-10 text-center text-muted">{query.trim() ? '검색 결과 없음' : '구독 중인 채널 없음'}</p>
          )}
        </div>
        {attachmentPreview && <Preview {...attachmentPreview} />}
        <TextArea aria-label="메모" rows={2} placeholder={bodyPlaceholder} value={memo} onChange={(event) => setMemo(event.target.value)} />
        {error && <ErrorStrip text={error} />}
      </div>
    </Modal>
  )
}

interface ChannelRowProps {
  channel: ChannelRecord
  isSelected: boolean
  tags: ReactNode
  onSelect(): void
}

/**
 * For the selected row the inner text and icon colours are left out, so that the accent colour set
 * on the button is inherited by them.
 */
function ChannelRow({ channel, isSelected, tags, onSelect }: ChannelRowProps) {
  const { slug, name, description, visibility } = channel
  return (
    <button
      type="button"
      role="option"
      aria-selected={isSelected}
      onClick={onSelect}
      className={classes(
        'flex w-full items-center gap-2.5 rounded-6 px-2 py-1.5 text-left transition-colors',
        isSelected ? 'bg-accent-tint text-accent-ink' : 'hover:bg-hover active:bg-press',
      )}
    >
      <ChannelIcon visibility={visibility} size={16} className={isSelected ? undefined : 'text-faint'} />
      <span className="min-w-0 flex-1">
        <span className={classes('block truncate font-semibold narrow:text-[15px]', !isSelected && 'text-ink')}>{name}</span>
        <span className={classes('block truncate text-small', !isSelected && 'text-muted')}>
          {slug}
          {description && ` · ${description}`}
        </span>
      </span>
      {tags}
    </button>
  )
}

/**
 * The size is tested against undefined, not for truth, so an empty file still shows '0.0KB'; 1536
 * bytes show as '1.5KB'.
 */
function Preview({ src, name, mime = 'image/png', size }: AttachmentPreview) {
  return (
    <div className="flex items-center gap-3 rounded-8 border border-line p-2">
      <img src={src} alt="" className="size-12 shrink-0 rounded-6 bg-sunken object-cover" />
      <span className="min-w-0">
        <span className="block truncate text-ink">{name}</span>
        <span className="block text-muted text-small">
          {mime}
          {size !== undefined && ` · ${(size / 1024).toFixed(1)}KB`}
        </span>
      </span>
    </div>
  )
}
