import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { fieldsOf, textOf } from '../../request-fields'
import { visibleMessage } from '../../world/access'
import { nameOf } from '../../world/records'

/** Plays the assistant that drafts a reply. There is no language model: it answers from what the thread and the request say. */
export function routes({ app, world, asker }: Context): void {
  app.post<{ Params: { id: string } }>('/api/v1/threads/:id/ai-reply', async (request) => {
    const parent = visibleMessage(world, request.params.id, asker(request))
    if (parent.deletedAt) throw new Refusal(404, 'Parent not found')
    const replies = (world.replies.get(parent.id) ?? []).filter((reply) => !reply.deletedAt)
    const channel = parent.channel ? world.channels.get(parent.channel) : undefined
    const wish = textOf(fieldsOf(request.body).prompt)?.trim()
    const subject = (parent.title ?? parent.body).trim().slice(0, 60)
    const text = [
      `${parent.from.display_name ?? nameOf(world, parent.from.id)} 님, "${subject}" 건 확인했습니다.`,
      replies.length > 0 ? `지금까지 답글 ${replies.length}개를 참고해 정리하겠습니다.` : '자세한 내용을 확인한 뒤 다시 말씀드리겠습니다.',
      wish ? `(요청하신 방향: ${wish})` : '',
    ]
    return {
      ok: true,
      text: text.filter(Boolean).join('\n'),
      context: {
        channel_slug: parent.channel,
        channel_name: channel?.name ?? null,
        source_snippets: 0,
        retrieved_messages: replies.length + 1,
        digest_used: false,
        model: 'sandbox',
        attachments_analyzed: 0,
        attachment_images: 0,
        attachment_documents: 0,
      },
    }
  })
}
