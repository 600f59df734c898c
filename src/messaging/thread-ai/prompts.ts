/*
 * Turns a thread into the texts sent to the assistant: fixed instructions, and a request built
 * from the first message and its replies. Both requests leave out deleted replies and label each
 * message with its sender. The summary takes in all replies it is given, the draft only the
 * latest, along with the channel and the user's wish.
 */
import type { ChannelRecord, MessageRecord } from '~/platform/bridge/records'

/** What the assistant is told about a thread. */

export const summaryInstructions = [
  '당신은 사내 메신저의 스레드 요약 도우미입니다.',
  '주어진 요청과 답글을 읽고 한국어로 짧게 요약하세요.',
  '형식: (1) 핵심 요청 한 줄, (2) 진행/결정 사항 불릿 2~5개, (3) 남은 액션 또는 상태 한 줄.',
  '내용에 있는 사실만 쓰고 추측하지 마세요. 마크다운 헤더 없이 짧게 답하세요.',
].join('\n')

export const replyInstructions = [
  '당신은 Parlora 사내 메신저의 스레드 답글 도우미입니다.',
  '원본 메시지 아래에 올릴 짧은 한국어 답글 초안을 작성하세요.',
  '백로그, 결함 제보, 변경 요청이라면 재현 확인, 원인 후보, 수정 방향을 간단히 답하세요.',
  '근거가 부족하면 추측하지 말고 확인이 필요하다고 쓰세요.',
  '600자 이내로, 마크다운 헤더 없이 답하세요.',
].join('\n')

/** So many of the latest replies go into a draft's request. */
const repliesForDraft = 8
const noBody = '(본문 없음)'

/**
 * `||` rather than `??`, so that an empty display name also falls through to the id.
 */
const nameOf = ({ sender }: MessageRecord) => sender?.display_name || sender?.id || '알 수 없음'
/**
 * Lets a message that has only a title still say something in a draft's request.
 */
const bodyOrTitle = ({ body, title }: MessageRecord) => body || title || noBody

export const undeletedReplies = (replies: MessageRecord[]) => replies.filter((reply) => !reply.deleted_at)

export function summaryRequest(parent: MessageRecord, replies: MessageRecord[]): string {
  // No limit here, so the request grows with the thread.
  const answers = undeletedReplies(replies).map((reply) => `[답글] ${nameOf(reply)}: ${reply.body}`)
  return [`[원본 요청] ${nameOf(parent)}: ${parent.body || noBody}`, ...answers].join('\n')
}

/** `wish` says in the user's words what the reply is to be like. */
export function replyRequest(parent: MessageRecord, replies: MessageRecord[], channel: ChannelRecord | undefined, wish: string): string {
  // Deleted replies go before the cut, or they would use up places: of 9 live replies and a
  // deleted one, the latest 8 live ones remain, oldest first.
  const answers = undeletedReplies(replies)
    .slice(-repliesForDraft)
    .map((reply) => `[답글] ${nameOf(reply)}: ${bodyOrTitle(reply)}`)
  // An unknown channel or a blank wish leaves a falsy entry, which is filtered out below so that
  // no empty paragraph remains. The closing instruction is always there.
  const parts = [
    channel && `채널: ${channel.name}\n채널 설명: ${channel.description || '없음'}`,
    [`[원본 요청] ${nameOf(parent)}: ${bodyOrTitle(parent)}`, ...answers].join('\n'),
    wish.trim() && `[추가 요청]\n${wish.trim()}`,
    '위 내용을 바탕으로 원 메시지 작성자에게 남길 답변 초안을 작성하세요.',
  ]
  return parts.filter(Boolean).join('\n\n')
}
