/*
 * Simulates loading a model and answering questions with it. All goes through one `state`:
 * `preload` waits for a running load, then checks the hardware and the model, and loads if another
 * model or none is ready. `generate` preloads before it asks, so a question can't overtake its
 * model. Time comes from the world's clock, which both the end of a load and the reported progress
 * depend on.
 */
import type { LocalModelStatus, WebllmBridge } from '~/platform/bridge/namespaces/assistant'
import { deviceModels } from '../../../server/model/device-models'
import { askModel, modelOf } from '../../../server/model/model'
import type { Desktop } from '../../process/desktop'

/** On the server's clock, so `control.advanceClock` ends the wait. */
export const modelLoadMs = 3000

const noGpu = '이 기기에서는 WebGPU를 사용할 수 없습니다.'

/**
 * Only `loading` carries a promise, which is how later callers wait for a load that someone else
 * started.
 */
type EngineState =
  | { phase: 'idle' }
  | { phase: 'loading'; model: string; since: number; done: Promise<void> }
  | { phase: 'ready'; model: string }
  | { phase: 'error'; error: string }

/** Plays the model engine of one desktop host. It holds one model at a time, takes a while to load it, and downloads nothing. */
export function members({ world }: Pick<Desktop, 'world'>): WebllmBridge {
  // Models loaded at least once. Nothing is removed, so a model stays here after another replaces
  // it.
  const cached = new Set<string>()
  let state: EngineState = { phase: 'idle' }
  const hardware = () => ({ available: true, gpu: modelOf(world).hasGpu })

  function startLoading(model: string): Promise<void> {
    const since = world.now()
    const done = new Promise<void>((resolve) =>
      world.at(since + modelLoadMs, () => {
        cached.add(model)
        state = { phase: 'ready', model }
        resolve()
      }),
    )
    // Set before any waiting, so the next caller already sees the load and doesn't start a second
    // one.
    state = { phase: 'loading', model, since, done }
    return done
  }

  // Replaces even a ready model in `state`, so the next successful `preload` takes the full
  // loading time again.
  function fail(error: string) {
    state = { phase: 'error', error }
    return { ok: false, error }
  }

  async function preload(model: string): Promise<{ ok: boolean; error?: string }> {
    // A loop, because several callers wake from the same load. If one of them starts another model
    // first, the rest have to wait again.
    while (state.phase === 'loading') await state.done
    // The hardware is checked before the name, so without a GPU an unknown model is also refused
    // for the GPU.
    if (!modelOf(world).hasGpu) return fail(noGpu)
    if (!deviceModels.has(model)) return fail(`알 수 없는 모델입니다: ${model}`)
    // The model that is ready needs no wait. Any other takes the full time, even if it is cached.
    if (state.phase !== 'ready' || state.model !== model) await startLoading(model)
    return { ok: true }
  }

  function status(): LocalModelStatus {
    const plain = { ...hardware(), phase: state.phase, progress: 0, text: '', model: '', error: null }
    if (state.phase === 'idle') return plain
    if (state.phase === 'error') return { ...plain, error: state.error }
    if (state.phase === 'ready') return { ...plain, progress: 1, model: state.model }
    // Clamped to 0 through 1: after 1500 of 3000 ms it is 0.5, and past the end it stays at 1.
    const progress = Math.min(Math.max((world.now() - state.since) / modelLoadMs, 0), 1)
    return { ...plain, progress, text: '모델을 불러오는 중… (샌드박스: 내려받는 파일은 없습니다)', model: state.model }
  }

  return {
    available: async () => ({ ...hardware(), models: [...deviceModels.keys()] }),
    status: async () => status(),
    cached: async (model) => cached.has(model),
    preload,
    async generate({ modelId, system, user }) {
      const loaded = await preload(modelId)
      // A failed load is returned as the answer, and the model is never asked.
      return loaded.ok ? askModel(world, { door: 'webllm', model: modelId, system, messages: [{ role: 'user', content: user }] }) : loaded
    },
  }
}
