/*
 * Registers one POST route that turns a thread into a prompt and answers with the model's draft
 * reply. The parent message, its undeleted replies and an optional wish from the body become the
 * lines of a single user message. The route posts nothing itself, so the draft reaches the thread
 * only if somebody sends it.
 */
import type { Message } from '../../../people/types'
import type { Context } from '../../context'
import { askModel } from '../../model/model'
import { Refusal } from '../../refusal'
import { fieldsOf, textOf } from '../../request-fields'
import { visibleMessage } from '../../world/access'
import { nameOf } from '../../world/records'

const instructions = '당신은 사내 메신저의 스레드 답글 도우미입니다. 원본 메시지 아래에 올릴 짧은 답글 초안을 작성하세요.'

/** Has the model draft a reply from what a thread says. */
export function routes({ app, world, asker }: Context): void {
  const quote = ({ from, title, body }: Message) => `${from.display_name ?? nameOf(world, from.id)}: ${(title ?? body).trim()}`

  app.post<{ Params: { id: string } }>('/api/v1/threads/:id/ai-reply', async (request) => {
    const parent = visibleMessage(world, request.params.id, asker(request))
    if (parent.deletedAt) throw new Refusal(404, 'Parent not found')
    const replies = (world.replies.get(parent.id) ?? []).filter((reply) => !reply.deletedAt)
    const channel = parent.channel ? world.channels.get(parent.channel) : undefined
    // A prompt of nothing but blanks trims to an empty string, which is falsy, so the extra
    // request is left out below.
    const wish = textOf(fieldsOf(request.body).prompt)?.trim()
    const lines = [
      `[원본 요청] ${quote(parent)}`,
      ...replies.map((reply) => `[답글] ${quote(reply)}`),
      ...(wish ? ['[추가 요청]', wish] : []),
    ]
    const answer = await askModel(world, { door: 'server', system: instructions, messages: [{ role: 'user', content: lines.join('\n') }] })
    // A failed answer goes back as it is instead of being thrown as a Refusal, so callers have to
    // look at `ok`.
    if (!answer.ok) return answer
    // The parent counts as retrieved too: with two undeleted replies `retrieved_messages` is 3.
    return {
      ok: true,
      text: answer.text,
      context: {
        channel_slug: parent.channel,
        channel_name: channel?.name ?? null,
        source_snippets: 0,
        retrieved_messages: replies.length + 1,
        digest_used: false,
        model: answer.model,
        attachments_analyzed: 0,
        attachment_images: 0,
        attachment_documents: 0,
      },
    }
  })
}
