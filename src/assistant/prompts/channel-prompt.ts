import { listOf, optional, type Read, recordOf, recordOrDefaults } from '~/platform/bridge/json-fields'

const longestPrompt = 14_000

/** The summary of a channel, the messages that match the question, and the latest ones. */
export const readChannelAiContext = recordOrDefaults({
  digest: optional(recordOf({ text: '' })),
  retrieved: listOf(recordOf({ sender_name: '', text: '' })),
  recent: listOf(recordOf({ sender_name: '', body: '' })),
})
type ChannelAiContext = Read<typeof readChannelAiContext>

/** What a model is told for a question about a channel. */
export function buildChannelAiPrompt(name: string, { digest, retrieved, recent }: ChannelAiContext): string {
  const parts = [
    '당신은 채널 대화를 돕는 비서입니다. 한국어로 간결하고 실용적으로 답하세요. ' +
      `아래는 채널 "#${name}"의 정보(요약, 질문과 관련된 메시지, 최근 대화)입니다. 이 내용을 근거로 답하세요.`,
  ]
  if (digest?.text) parts.push('', '[채널 요약]', digest.text)
  if (retrieved.length > 0) {
    parts.push('', '[질문 관련 메시지]', ...retrieved.map(({ sender_name, text }) => `- ${sender_name && `${sender_name}: `}${text}`))
  }
  if (recent.length > 0) parts.push('', '[최근 대화]', ...recent.map(({ sender_name, body }) => `${sender_name}: ${body}`))
  return parts.join('\n').slice(0, longestPrompt)
}
