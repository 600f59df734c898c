/*
 * Edits the address and model for Ollama and shows whether a server answers at that address. The
 * stored address drives a probe, which yields the installed models or null; the result feeds the
 * mark beside the label, the hint and the suggestions under the model field.
 */
import { Check, X } from 'lucide-react'
import { useId, useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { listOllamaModels } from '~/foundation/server/ollama'
import { probeOllamaEndpoint } from '../concierge/providers'
import { saveVisionSettings, type VisionSettingsRecord } from '../settings/settings'
import { VisionSettingsField, VisionSettingsRow } from './VisionSettingsField'

/** The names of the installed models; null when no server answers. */
const findModels = async (endpoint: string) => ((await probeOllamaEndpoint(endpoint)) ? listOllamaModels(endpoint) : null)

/**
 * The model is free text with suggestions from a datalist, so a name that is not installed can be
 * entered and saved too.
 */
export function OllamaSettings({ settings }: { settings: VisionSettingsRecord }) {
  const { ollamaEndpoint, ollamaModel } = settings
  const listId = useId()
  // Kept apart from the probe's own data, so the last list found stays available as suggestions
  // when a later probe gets no answer. onLoaded skips null, but an empty array is truthy and does
  // replace the list.
  const [models, setModels] = useState<string[]>([])
  const probe = useLoad(ollamaEndpoint, findModels, { onLoaded: (found) => found && setModels(found) })
  // Just null means that no server answered. An empty list comes from a server without models, and
  // undefined is not reported as unreachable either.
  const isUnreachable = probe.data === null
  return (
    <>
      <VisionSettingsField
        label="Ollama 엔드포인트"
        hint="기본값 http://localhost:11434. Ollama 설치 + 'ollama serve' 실행 필요."
        value={ollamaEndpoint}
        onChange={(endpoint) => saveVisionSettings({ ollamaEndpoint: endpoint })}
      />
      <VisionSettingsRow
        label={
          <>
            Ollama 모델
            {probe.isLoading ? <Spinner size={12} /> : <ProbeMark isUnreachable={isUnreachable} />}
          </>
        }
      >
        <TextField
          aria-label="Ollama 모델"
          list={listId}
          placeholder="llama3.2"
          spellCheck={false}
          className="[&_input]:font-mono"
          hint={
            isUnreachable
              ? '엔드포인트 응답 없음 — Ollama 실행 확인 (ollama serve).'
              : `설치된 모델 ${models.length}개. ollama pull <name> 으로 추가.`
          }
          value={ollamaModel}
          onChange={(event) => saveVisionSettings({ ollamaModel: event.target.value.trim() })}
        />
        <datalist id={listId}>
          {models.map((model) => (
            <option key={model} value={model} />
          ))}
        </datalist>
      </VisionSettingsRow>
    </>
  )
}

/**
 * Takes the spinner's place when no probe is loading. The icons carry the result alone, so each
 * has a label for screen readers.
 */
function ProbeMark({ isUnreachable }: { isUnreachable: boolean }) {
  if (isUnreachable) return <X size={14} role="img" aria-label="응답 없음" className="text-rose-600" />
  return <Check size={14} role="img" aria-label="연결됨" className="text-emerald-600" />
}
