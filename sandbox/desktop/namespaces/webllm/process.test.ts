/*
 * Checks the simulated model engine on a clock that the tests move by hand. The cases cover one
 * load shared by several callers, a second model that has to wait, and the two reasons for
 * refusing. Each test builds its own world, so loaded models and recorded prompts don't carry
 * over.
 */
import { expect, test } from 'vitest'
import { calendarParserModelId as small } from '~/calendar/candidates/parser-model'
import { modelOf } from '../../../server/model/model'
import { smallCompany } from '../../../server/testing/small-company'
import { worldOf } from '../../../server/testing/world'
import { members, modelLoadMs } from './process'

const large = 'gemma-2-2b-it-q4f16_1-MLC'

/**
 * Engine and model share one world, so a test can change the hardware or read the prompts that the
 * engine causes.
 */
async function machine() {
  const { world, advanceClock } = await worldOf(smallCompany())
  return { engine: members({ world }), model: modelOf(world), advanceClock }
}

test('a model loads with progress, once for all who ask, and a question waits for it', async () => {
  const { engine, model, advanceClock } = await machine()
  const loaded = engine.preload(small)
  // Not awaited yet: the question has to arrive while the model is loading, so that it joins the
  // running load.
  const answer = engine.generate({ modelId: small, system: '지시', user: '질문' })

  await advanceClock(modelLoadMs / 3)
  // 1000 of 3000 ms have passed. With precision 0, `closeTo` accepts a difference below 0.5.
  expect(await engine.status()).toMatchObject({ phase: 'loading', progress: expect.closeTo(1 / 3, 0) })
  // Until the load ends the model isn't cached and the question hasn't been asked.
  expect([await engine.cached(small), model.prompts]).toEqual([false, []])

  // Brings the clock to 4000 ms, past the end of the load at 3000.
  await advanceClock(modelLoadMs)
  expect([await loaded, await answer]).toMatchObject([{ ok: true }, { ok: true }])
  expect(await engine.status()).toMatchObject({ phase: 'ready', progress: 1, model: small })
  expect(model.prompts).toMatchObject([{ door: 'webllm', system: '지시', messages: [{ content: '질문' }] }])
})

test('a second model waits for the first and takes its place', async () => {
  const { engine, advanceClock } = await machine()
  // Both are asked for at once, but the second starts only when the first is ready.
  const [first, second] = [engine.preload(small), engine.preload(large)]
  await advanceClock(modelLoadMs)
  await first
  // The second load began at the end of the first, so it needs its full time on the clock again.
  expect(await engine.status()).toMatchObject({ phase: 'loading', model: large })
  await advanceClock(modelLoadMs)
  await second
  // The first model is no longer the one in use, yet it still counts as cached.
  expect([await engine.status(), await engine.cached(small)]).toMatchObject([{ phase: 'ready', model: large }, true])
})

test.each([
  ['without a GPU', false, small, 'WebGPU'],
  ['for an unknown model', true, 'other', '알 수 없는 모델'],
])('nothing is answered %s', async (_, gpu, modelId, reason) => {
  const { engine, model } = await machine()
  // Takes effect although the engine already exists, because it looks at the hardware on each
  // call.
  model.hasGpu = gpu
  const error = expect.stringContaining(reason)
  expect(await engine.generate({ modelId, system: '', user: '질문' })).toEqual({ ok: false, error })
  // The failure also stays in the status after the answer has been given.
  expect(await engine.status()).toMatchObject({ gpu, phase: 'error', error })
})
