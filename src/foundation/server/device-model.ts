import { hostPart } from '~/platform/bridge/host-part'
import { listOf, recordOrDefaults, textOf } from '~/platform/bridge/json-fields'

const readAvailability = recordOrDefaults({ available: false, gpu: false, models: listOf(textOf) })
const readStatus = recordOrDefaults({ phase: '', progress: 0, text: '', model: '', error: '' })
const readOutcome = recordOrDefaults({ ok: false, text: '', error: '' })

interface DeviceModelRequest {
  modelId: string
  system: string
  user: string
  maxTokens: number
}

/** The language models that the desktop host runs on this machine, one at a time. Every failure has a text for the user. */
export const deviceModel = {
  available: async () => readAvailability(await hostPart('webllm').available()),
  status: async () => readStatus(await hostPart('webllm').status()),
  /** Whether the model's files are on this machine. */
  isStored: async (modelId: string) => Boolean(await hostPart('webllm').cached(modelId)),
  async isLoaded(modelId: string): Promise<boolean> {
    const { phase, model } = await deviceModel.status()
    return phase === 'ready' && model === modelId
  },
  /** Ends once the model is loaded, and downloads it first where it has to. */
  async load(modelId: string): Promise<void> {
    const { ok, error } = readOutcome(await hostPart('webllm').preload(modelId))
    if (!ok) throw new Error(error || 'WebLLM 모델 로드 실패')
  },
  async generate(request: DeviceModelRequest): Promise<string> {
    const { ok, text, error } = readOutcome(await hostPart('webllm').generate(request))
    if (!ok) throw new Error(error || 'WebLLM 생성 실패')
    return text
  },
}
