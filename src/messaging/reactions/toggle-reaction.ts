import { createChangeGuard } from '~/foundation/async/stale-guard'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import { isTemporary } from '~/messaging/actions/available-actions'
import type { MessageRecord, Reaction } from '~/platform/bridge/records'

/** The list with the person's reaction added, or taken back when it is there. */
function toggleReactionList(reactions: readonly Reaction[], emoji: string, userTag: string): Reaction[] {
  if (!reactions.some((reaction) => reaction.emoji === emoji)) return [...reactions, { emoji, count: 1, user_tags: [userTag] }]
  return reactions
    .map((reaction) => {
      if (reaction.emoji !== emoji) return reaction
      const { count, user_tags } = reaction
      return user_tags.includes(userTag)
        ? { emoji, count: count - 1, user_tags: user_tags.filter((tag) => tag !== userTag) }
        : { emoji, count: count + 1, user_tags: [...user_tags, userTag] }
    })
    .filter(({ count }) => count > 0)
}

/** The answers to the clicks before the last one know nothing of it. */
const beginChange = createChangeGuard<string>()

/** The clicks that neither an answer nor a pushed event has shown to be done. Of several on one emoji an event shows the earliest. */
const openClicks = new Set<{ id: string; emoji: string }>()

/**
 * Shows at once; the server's list follows, or the old one when it refuses. A reaction that was pushed is done, whatever the
 * answer says: what others did since then is not in it.
 */
export async function toggleReaction(message: MessageRecord, emoji: string, selfTag: string | null): Promise<void> {
  if (!selfTag) {
    toast('로그인 후 반응할 수 있습니다.', 'warn')
    return
  }
  const { id } = message
  if (!id || isTemporary(message) || message.pending) return
  const { applyMessageReactions } = useAppStore.getState()
  let onServer = message.reactions ?? []
  const expected = toggleReactionList(onServer, emoji, selfTag)
  const isMine = (reactions: Reaction[]) => reactions.some((one) => one.emoji === emoji && one.user_tags.includes(selfTag))
  const click = { id, emoji }
  openClicks.add(click)
  const stopListening = api.onMessageReacted?.(({ notification_id, reactions }) => {
    if (notification_id !== id) return
    onServer = reactions
    const earliest = [...openClicks].find((one) => one.id === id && one.emoji === emoji)
    if (earliest === click && isMine(reactions) === isMine(expected)) openClicks.delete(click)
  })
  const isLast = beginChange(id)
  const settle = (reactions: Reaction[]) => openClicks.has(click) && isLast() && applyMessageReactions(id, reactions)
  applyMessageReactions(id, expected)
  try {
    const { reactions = expected } = await api.reactToMessage(id, emoji)
    settle(reactions)
  } catch (failure) {
    settle(onServer)
    if (openClicks.has(click)) reportRefusal(failure instanceof Error ? failure.message : '')
  } finally {
    stopListening?.()
    openClicks.delete(click)
  }
}

function reportRefusal(reason: string): void {
  if (/409|최대|max/i.test(reason)) toast('이 메시지에는 더 이상 새 이모지를 추가할 수 없습니다.', 'warn')
  else if (/403|멤버|참여자/.test(reason)) toast('이 대화의 참여자만 반응할 수 있습니다.', 'warn')
  else toast('반응 처리에 실패했습니다.', 'error')
}
