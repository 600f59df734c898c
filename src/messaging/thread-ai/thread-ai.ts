/*
 * Asks the assistant for a thread's summary or a reply draft, and copies a task key for an outside
 * assistant. Summary and draft turn refusals and thrown failures alike into an `error` value, so
 * callers can show the result without catching. A draft comes from the host's thread call where it
 * exists, otherwise from a request built out of the loaded replies. The key's outcome is told by
 * toasts alone.
 */
import { copyText } from '~/foundation/actions/clipboard'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import { friendlyErrorText } from '~/messaging/text/friendly-error-text'
import { errorMessage } from '~/platform/bridge/errors'
import { hostPart } from '~/platform/bridge/host-part'
import type { AiAnswer } from '~/platform/bridge/namespaces/assistant'
import type { ThreadAiReplyContext } from '~/platform/bridge/namespaces/threads'
import type { MessageRecord } from '~/platform/bridge/records'
import { replyInstructions, replyRequest, summaryInstructions, summaryRequest, undeletedReplies } from './prompts'

const emptyAnswer = '(빈 응답)'

/** What the assistant wrote, or why it wrote nothing. */
export type Written = { text: string } | { error: string }

/**
 * A single question without earlier turns, so the content must carry all that the assistant should
 * know.
 */
const ask = (system: string, content: string) =>
  hostPart('ai').chat({ system, messages: [{ role: 'user', content }], model: 'sonnet', max_tokens: 700 })

export async function summarizeThread(parent: MessageRecord, replies: MessageRecord[]): Promise<Written> {
  try {
    const { ok, text, error } = await ask(summaryInstructions, summaryRequest(parent, replies))
    // Only a missing or empty text is replaced; one made of blanks goes through as it is.
    return ok ? { text: text || emptyAnswer } : { error: error || 'AI 요약 실패' }
  } catch (failure) {
    return { error: errorMessage(failure) }
  }
}

export interface ReplyDraft {
  written: Written
  /**
   * Null after a failure, and where the answer came without one.
   */
  context: ThreadAiReplyContext | null
}

/** `wish` says in the user's words what the reply is to be like. */
export async function draftThreadReply(parent: MessageRecord, replies: MessageRecord[], wish: string): Promise<ReplyDraft> {
  try {
    // Where the host has no `aiReply`, the optional call gives undefined and `??` starts the
    // fallback. If the call exists but fails, its promise rejects into the catch, so the fallback
    // doesn't run as a second try.
    const { ok, text, error, context } = await (api.threads.aiReply?.(parent.id, { prompt: wish.trim() }) ??
      draftFromLoadedReplies(parent, replies, wish))
    // Trimmed before the check, so an answer of blanks alone counts as empty.
    const written = ok ? { text: text?.trim() || emptyAnswer } : { error: error || 'AI 답변 생성에 실패했습니다.' }
    return { written, context: context ?? null }
  } catch (failure) {
    return { written: { error: friendlyErrorText(failure) }, context: null }
  }
}

/** For hosts whose server reads no thread by itself: the request holds what this window knows. */
async function draftFromLoadedReplies(
  parent: MessageRecord,
  replies: MessageRecord[],
  wish: string,
): Promise<AiAnswer & { context?: ThreadAiReplyContext }> {
  // Undefined for a channel the store doesn't hold; the request then lacks its channel part and
  // the context its name.
  const channel = useAppStore.getState().channels.find(({ slug }) => slug === parent.channel_slug)
  const answer = await ask(replyInstructions, replyRequest(parent, replies, channel, wish))
  // A refusal goes back without context, and the caller words its error.
  if (!answer.ok) return answer
  // Shaped like the server's context, so the same card can show it. The count covers all undeleted
  // loaded replies, even when only the latest 8 were sent.
  const context = {
    channel_slug: parent.channel_slug,
    channel_name: channel?.name ?? null,
    source_snippets: 0,
    retrieved_messages: undeletedReplies(replies).length,
    digest_used: false,
    model: answer.model,
  }
  return { ...answer, context }
}

/** Copies a short-lived key with which an outside assistant may report its result in this thread. */
export async function copyThreadTaskKey(channelSlug: string, parentId: string): Promise<void> {
  try {
    const { task_key, ttl_seconds } = await api.mintBacklogTaskKey(channelSlug, parentId)
    const request = [
      '아래 작업키로 이 요청의 작업 결과(요약+스크린샷)를 원 메시지 스레드에 등록해줘. 키는 10분 만료라 바로 진행해줘.',
      '이 변경이 어느 버전부터 적용되는지도 한 줄로 함께 안내해줘.',
      '',
      task_key,
    ]
    // The key exists by now, so a failed copy gets a warning of its own instead of being reported
    // as a failed issue.
    if (await copyText(request.join('\n'))) {
      toast(`작업키 복사됨 · ${ttl_seconds}초 내 Claude에게 붙여넣기`, 'success', { title: 'Claude 작업키' })
    } else toast('작업키는 발급됐지만 클립보드 복사에 실패했습니다.', 'warn')
  } catch (failure) {
    toast(`작업키 발급 실패: ${errorMessage(failure)}`, 'error')
  }
}
