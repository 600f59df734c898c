/*
 * Lets the user pick a message of a channel and hands its text and reference to the caller as a
 * decision. Channels load first; the channel in use and the search text then form the key under
 * which messages load, so that a change of either asks for new ones. A clicked message passes
 * through decisionFromMessage to onSelect, and only a true answer closes the dialog.
 */
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useDebounced } from '~/foundation/async/pacing/debounce'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { ChannelPicker } from '~/foundation/pickers/ChannelPicker'
import type { PickableChannel } from '~/foundation/pickers/channel-offer'
import { loadChannels } from '~/foundation/store/load-channels'
import type { MessageRecord } from '~/platform/bridge/records'
import { decisionFromMessage, decisionTextLimit } from './decision'
import { MessageChoices } from './MessageChoices'

interface DecisionFromMessageDialogProps {
  itemId: string
  itemTitle: string
  onClose(): void
  /** The dialog waits for its end, and stays open when it answers false. */
  onSelect(text: string, ref: string): Promise<boolean>
}

const mostMessages = 50
const typingPauseMs = 200

/** Project channels stand among the others here. */
async function listChannels(): Promise<PickableChannel[]> {
  const channels = await loadChannels()
  return channels.filter(({ archived }) => !archived).map(({ slug, name }) => ({ slug, name, kind: 'channel', archived: false }))
}

/** A desktop host has nothing of a channel that was never opened there until it is told to fetch it. */
async function latestMessages(channel: string): Promise<MessageRecord[]> {
  // Fetching the history must end before the messages are read, or the read would miss what it
  // brings. A refusal is kept as a result instead of thrown, so that the read still takes place.
  const [history] = await Promise.allSettled([api.hydrateChannelHistory(channel, { limit: mostMessages })])
  const messages = await api.fetchMessages({ channel, limit: mostMessages })
  // The refusal counts only when there is nothing to show: three messages at hand are returned in
  // spite of it, while an empty list would look like an empty channel.
  if (history.status === 'rejected' && messages.length === 0) throw history.reason
  return messages
}

const loadMessages = ({ channel, query }: { channel: string; query: string }) =>
  query ? api.searchMessages({ query, channel, limit: mostMessages }) : latestMessages(channel)

/** Takes a decision from what was written in a channel: its latest messages, or those that a search finds. */
export function DecisionFromMessageDialog({ itemId, itemTitle, onClose, onSelect }: DecisionFromMessageDialogProps) {
  const channels = useLoad('channels', listChannels)
  const [chosen, setChosen] = useState<string>()
  const [typed, setTyped] = useState('')
  const query = typed.trim()
  // The list shows as loading while the trimmed text differs from the settled one, so that results
  // of the former search aren't offered under new words. A space added at the end changes nothing,
  // as both are compared after trimming.
  const settledQuery = useDebounced(query, typingPauseMs)
  // Worked out anew at each render: the first channel stands in until the user chooses, and
  // without channels the key for messages is null.
  const channel = chosen ?? channels.data?.[0]?.slug
  const messages = useLoad(channel ? { channel, query: settledQuery } : null, loadMessages)
  const failed = [channels, messages].find(({ error }) => error !== undefined)
  const select = useAction(async (message: MessageRecord) => {
    // A message of blanks gives no decision, so a click on it neither calls onSelect nor closes
    // the dialog.
    const decision = decisionFromMessage(message)
    if (decision && (await onSelect(decision.text, decision.ref))) onClose()
  })
  return (
    <Modal
      open
      size="lg"
      busy={select.isBusy}
      onClose={onClose}
      title={`메시지에서 결정 가져오기 — [${itemId}] ${itemTitle}`}
      bodyClassName="flex flex-col gap-3"
    >
      <div className="flex gap-2">
        <div className="w-52 shrink-0 self-center">
          {channels.data?.length ? (
            <ChannelPicker value={channel ?? ''} onChange={setChosen} channels={channels.data} placeholder="채널 선택" />
          ) : (
            <span className="text-muted">{channels.isLoading ? '채널 로딩…' : '(채널 없음)'}</span>
          )}
        </div>
        <SearchField className="flex-1" placeholder="메시지 본문 검색" value={typed} onSearch={setTyped} />
      </div>
      <div className="h-[calc(48*var(--vh))] min-h-40 overflow-y-auto rounded-8 border border-line">
        {failed ? (
          <LoadFailure load={failed} />
        ) : (
          <MessageChoices
            messages={messages.data ?? []}
            isLoading={channels.isLoading || messages.isLoading || query !== settledQuery}
            isSearching={query !== ''}
            onSelect={(message) => void select.run(message)}
          />
        )}
      </div>
      <p className="text-muted text-small">
        메시지 클릭 시 본문 첫 {decisionTextLimit}자가 결정으로 등록되고 ref 에 메시지 ID 가 박힙니다.
      </p>
    </Modal>
  )
}
