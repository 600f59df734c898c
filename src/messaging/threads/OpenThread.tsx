/*
 * Puts a whole thread on screen: header, optional summary, first message with its reactions,
 * replies and the message field. Replies come from the store, while loading, finding the parent,
 * scrolling and fetching earlier replies are left to hooks that share the scroll box or the reply
 * list. What can be done depends on the parent: without it there is no field, and in an archived
 * channel a notice replaces the field and the reply assistant is left out. A draft travels from
 * the assistant through state here into the composer.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { useIsOpen } from '~/foundation/async/use-is-open'
import { showThread } from '~/foundation/conversations/shown-conversation'
import { useT } from '~/foundation/i18n/provider'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { useAppStore } from '~/foundation/store/app-store'
import { ArchivedNotice } from '~/messaging/composer/ArchivedNotice'
import { MessageComposer } from '~/messaging/composer/MessageComposer'
import { isArchived } from '~/messaging/message/RowActions'
import { whenSeen } from '~/messaging/message/seen'
import { PageOnItsWay } from '~/messaging/message-list/MessageListTop'
import { MessageReactions } from '~/messaging/reactions/MessageReactions'
import { undeletedReplies } from '~/messaging/thread-ai/prompts'
import { ReplyAssistant } from '~/messaging/thread-ai/ReplyAssistant'
import { SummaryBox } from '~/messaging/thread-ai/SummaryBox'
import { useThreadSummary } from '~/messaging/thread-ai/use-thread-summary'
import type { MessageRecord } from '~/platform/bridge/records'
import { markThreadRead, useThreadLoading } from './load-thread'
import { useEarlierReplies } from './replies/earlier-replies'
import { refusePublicThread, sendThreadReply, sendThreadSecret } from './replies/send-reply'
import { ThreadReplies } from './replies/ThreadReplies'
import { useThreadScroll } from './replies/thread-scroll'
import { ThreadHeader } from './ThreadHeader'
import { ThreadParentMessage } from './ThreadParentMessage'
import { useThreadParent } from './thread-parent'

/**
 * The dynamic import keeps the sheet's code from being loaded along with the thread.
 */
const SecretAttachSheet = onDemand(async () => (await import('~/vault/SecretAttachSheet')).SecretAttachSheet, 'dialog')

/**
 * One shared array, because a new `[]` from the selector would look like a changed value at each
 * read of the store and cause needless renders.
 */
const noReplies: MessageRecord[] = []

interface OpenThreadProps {
  parentId: string
  /**
   * A mounted thread may be hidden; it is then neither reported as shown nor marked as read.
   */
  visible: boolean
  onClose(): void
}

/** Everything about one thread. To be mounted anew for another one, so that nothing asked for here shows there. */
export function OpenThread({ parentId, visible, onClose }: OpenThreadProps) {
  const t = useT()
  const replies = useAppStore((state) => state.threadReplies[parentId] ?? noReplies)
  const selfTag = useAppStore((state) => state.settings?.user_tag ?? null)
  const { isLoading, error } = useThreadLoading(parentId, visible)
  // The second argument turns true only when loading is over and replies are there, so a thread
  // without replies never sets it.
  const { parent, isSearching } = useThreadParent(parentId, !isLoading && replies.length > 0)
  // May be called before the parent is found; running it does nothing until then.
  const summary = useThreadSummary(parent)
  const isReadOnly = useAppStore((state) => isArchived(state, parent?.channel_slug ?? null))
  // Follows the same conditions as the composer below, plus visibility. It is handed along with
  // each reply that is sent, so keep the two in step.
  const isFieldShown = useIsOpen(visible && parent !== null && !isReadOnly)
  // Null except while a text is on its way to the composer. It is reset once taken over, so that
  // putting the same draft in again counts as a change.
  const [draft, setDraft] = useState<string | null>(null)
  const [isSharingSecret, setSharingSecret] = useState(false)
  const box = useRef<HTMLDivElement>(null)
  const rows = useRef<HTMLDivElement>(null)
  // Held back until the thread is both visible and loaded.
  useThreadScroll({ parentId, box, rows, replies, isReady: visible && !isLoading })
  const isLoadingEarlier = useEarlierReplies(parentId, box, replies.length)

  // Runs after the box is in the DOM and before the browser paints. What `showThread` returns
  // serves as the cleanup, so it runs when the thread is hidden, changes or goes away.
  useLayoutEffect(() => (visible ? showThread(parentId, box.current) : undefined), [parentId, visible])
  // Replies with the user's own tag are passed over, so sending one doesn't change this id and
  // doesn't start the effect below again.
  const newestOfOthers = replies.findLast((reply) => reply.sender?.id !== selfTag)?.id
  // biome-ignore lint/correctness/useExhaustiveDependencies: each new reply is read as soon as the thread is seen with it
  useEffect(() => {
    // Nothing is marked while the thread is hidden, loading or failed. Returning the result of
    // `whenSeen` lets React end the old wait before a new one starts, for instance when somebody
    // else's reply arrives.
    if (visible && !isLoading && !error && box.current) return whenSeen(box.current, () => void markThreadRead(parentId))
  }, [parentId, visible, isLoading, error, newestOfOthers])

  // A deleted parent is still displayed, but the header gets no channel for a task key and no
  // summary action. The summary needs at least two undeleted replies as well: with three replies
  // of which two are deleted, it isn't offered.
  const openParent = parent && !parent.deleted_at ? parent : null
  // Built once for two places: alone in an archived channel, otherwise on the line of the
  // assistant's button.
  const reactions = parent && <MessageReactions message={parent} selfTag={selfTag} />
  return (
    <>
      <ThreadHeader
        parentId={parentId}
        // Of a long thread only the newest are loaded.
        replyCount={Math.max(replies.length, parent?.reply_count ?? 0)}
        taskKeyChannel={openParent?.channel_slug ?? null}
        onSummarize={openParent && undeletedReplies(replies).length >= 2 ? summary.run : undefined}
        isSummarizing={summary.isRunning}
        onClose={onClose}
      />
      {summary.written && <SummaryBox summary={summary.written} onClose={summary.clear} />}
      {/* Hangs from its lower end, so that pictures above what is read don't move it. */}
      <div ref={box} className="flex min-h-0 flex-1 flex-col-reverse overflow-y-auto overflow-x-hidden">
        <div className="min-h-full shrink-0 pb-3">
          <div className="mb-2 border-line border-b">
            {parent ? (
              <RowBoundary record={parent}>
                <ThreadParentMessage parent={parent}>
                  {isReadOnly ? (
                    <div className="mt-1 empty:hidden">{reactions}</div>
                  ) : (
                    <ReplyAssistant parent={parent} replies={replies} onUseDraft={setDraft}>
                      {reactions}
                    </ReplyAssistant>
                  )}
                </ThreadParentMessage>
              </RowBoundary>
            ) : isLoading || isSearching ? (
              <PageOnItsWay text="원본 메시지 불러오는 중..." />
            ) : (
              <p className="px-4 py-3 text-muted">원본 메시지를 찾을 수 없습니다.</p>
            )}
          </div>
          {isLoadingEarlier && <PageOnItsWay text="이전 답글 불러오는 중..." />}
          <div ref={rows}>
            <ThreadReplies
              parentId={parentId}
              replies={replies}
              startedAt={parent?.received_at ?? Date.now()}
              isLoading={isLoading}
              error={error}
            />
          </div>
        </div>
      </div>
      {isReadOnly && <ArchivedNotice scope={`thread:${parentId}`} />}
      {parent && !isReadOnly && (
        <MessageComposer
          conversationKey={parent.channel_slug}
          placeholderName={t('message.thisThread')}
          persistScope={`thread:${parentId}`}
          onSend={(message, onLateEcho) => sendThreadReply(parent, message, { isShown: isFieldShown, onLateEcho })}
          // A card goes into a channel only.
          onAttachSecret={parent.channel_slug ? () => setSharingSecret(!refusePublicThread(parent)) : undefined}
          draftValue={draft}
          onDraftConsumed={() => setDraft(null)}
        />
      )}
      {parent && isSharingSecret && (
        <SecretAttachSheet
          channelSlug={parent.channel_slug}
          onClose={() => setSharingSecret(false)}
          onShared={(shared) => {
            // The sheet closes at once and doesn't wait for the sending, which goes on by itself.
            setSharingSecret(false)
            void sendThreadSecret(parent, shared)
          }}
        />
      )}
    </>
  )
}
