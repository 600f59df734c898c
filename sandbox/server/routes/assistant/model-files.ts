import type { Context } from '../../context'

/** Language models that machines with a GPU may load from the server, by id, with their size in bytes. */
const models: Record<string, number> = { 'Qwen2.5-0.5B-Instruct-q4f16_1-MLC': 289_406_976 }

export function routes({ app }: Context): void {
  app.get<{ Params: { id: string } }>('/api/v1/webllm/models/:id/status', async ({ params }) => {
    const size = models[params.id]
    return { available: size !== undefined, size_bytes: size ?? 0 }
  })
}
