/*
 * Passes chat requests to the model, reports which model files are available, and lets a test
 * steer both the answers and what the world seems to have. Routes and switches share one state
 * object per world, so a switch takes effect from the next request on.
 */
import type { Context } from '../../context'
import { deviceModels } from '../../model/device-models'
import { localModelName, localServerOf } from '../../model/local-server'
import { askModel, modelOf, turnsOf } from '../../model/model'
import { localServerAddress, planAnswer, readPrompts, setGateway, setGpu } from '../../model/switches'
import { Refusal } from '../../refusal'
import { fieldsOf, textOf } from '../../request-fields'

/** The server's gateway to a language model, the model files that it keeps for desktop hosts, and the stand-in's switches. */
export function routes({ app, world, onSwitch, introduce }: Context): void {
  const state = modelOf(world)

  app.get('/api/v1/ai/health', { config: { open: true } }, async () => ({ ok: true, enabled: state.hasGateway }))

  app.post('/api/v1/ai/chat', async (request) => {
    // Comes before the body is read: while the gateway is off, even an empty question gets 503,
    // not 400.
    if (!state.hasGateway) throw new Refusal(503, '서버 AI 게이트웨이가 설정되지 않았습니다.')
    const body = fieldsOf(request.body)
    const messages = turnsOf(body.messages)
    // Only the last turn must hold text; an empty list has none and is refused too.
    if (!messages.at(-1)?.content.trim()) throw new Refusal(400, '질문이 비어 있습니다.')
    return askModel(world, { door: 'gateway', model: textOf(body.model), system: textOf(body.system) ?? '', messages })
  })

  // An unknown id is no error: it gets `available: false` and size 0.
  app.get<{ Params: { id: string } }>('/api/v1/webllm/models/:id/status', async ({ params }) => ({
    available: deviceModels.has(params.id),
    size_bytes: deviceModels.get(params.id) ?? 0,
  }))

  introduce('Local model', async () => `${await localServerOf(world)} (model "${localModelName}": plain rules)`)

  onSwitch(planAnswer, (plan) => void state.plans.push(plan))
  onSwitch(readPrompts, () => state.prompts)
  onSwitch(localServerAddress, () => localServerOf(world))
  onSwitch(setGateway, ({ enabled }) => {
    state.hasGateway = enabled
  })
  onSwitch(setGpu, ({ present }) => {
    state.hasGpu = present
  })
}
