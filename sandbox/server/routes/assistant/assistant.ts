import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { fieldsOf, textOf } from '../../request-fields'

/** Plays the language model: it repeats the main points of what it was given, and says who it is. */
export function routes({ app, asker }: Context): void {
  app.post('/api/v1/ai/chat', async (request) => {
    asker(request)
    const { messages } = fieldsOf(request.body)
    const question = Array.isArray(messages) ? textOf(fieldsOf(messages.at(-1)).content)?.trim() : undefined
    if (!question) throw new Refusal(400, '질문이 비어 있습니다.')
    const said = question.split('\n').flatMap((line) => /^\[.+?\] (.+)/.exec(line)?.[1] ?? [])
    const [first = question, ...others] = said
    const points = others.slice(0, 5)
    const text = [
      `(1) ${first}`,
      ...(points.length ? ['(2)', ...points.map((point) => `- ${point}`)] : []),
      '(3) 남은 일은 적혀 있지 않습니다.',
    ]
    return { ok: true, text: text.join('\n'), model: 'sandbox' }
  })
}
