/*
 * Edits the address and model of an Ollama server and shows whether the server can be reached. The
 * address, or its default when left empty, is the key of the connection test, and the models found
 * by the test feed the model list. Without any model to offer, the name is typed into a text box
 * instead.
 */
import { RefreshCw } from 'lucide-react'
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { TextField } from '~/foundation/kit/fields/TextField'
import { listOllamaModels, probeOllama } from '~/foundation/server/ollama'
import { approvalSettingsDefaults, saveApprovalSettings, settingOrDefault, useApprovalSettings } from './ai-settings'
import { ModelChoice } from './ModelChoice'

async function testConnection(endpoint: string) {
  const isReachable = await probeOllama(endpoint, 2500)
  // The models are asked for only after the probe succeeds, so a dead server costs one wait
  // instead of two. It yields an empty list, not a failure, and the status line can then say that
  // the connection failed.
  return { isReachable, models: isReachable ? await listOllamaModels(endpoint, 3000) : [] }
}

export function OllamaSettings({ enabled }: { enabled: boolean }) {
  const settings = useApprovalSettings()
  // A null key means that nothing is tested while the feature is off. The button's reload tests
  // the same address again.
  const { data, isLoading, reload } = useLoad(enabled ? settingOrDefault(settings, 'ollamaEndpoint') : null, testConnection)
  const models = data?.models ?? []
  // The first letter of a typed name would otherwise turn the box into a list.
  const [isTypingModel, setIsTypingModel] = useState(false)
  // A stored name is enough for a list, since ModelChoice adds the chosen model when the server
  // doesn't report it. With no models and an empty name the text box shows; typing "g" makes this
  // true, and only isTypingModel keeps the box until it loses focus.
  const hasChoice = models.length > 0 || settings.ollamaModel !== ''
  return (
    <>
      <div>
        <div className="flex items-end gap-2">
          <TextField
            label="Ollama 서버 주소"
            inputMode="url"
            placeholder={approvalSettingsDefaults.ollamaEndpoint}
            className="min-w-0 flex-1"
            value={settings.ollamaEndpoint}
            onChange={(event) => saveApprovalSettings({ ollamaEndpoint: event.target.value.trim() })}
          />
          <Button icon={<RefreshCw size={14} className={isLoading ? 'animate-spin' : undefined} />} disabled={!enabled} onClick={reload}>
            연결 테스트
          </Button>
        </div>
        <div role="status" className="mt-1 min-h-4.5 text-small">
          {isLoading && <span className="text-muted">확인 중…</span>}
          {!isLoading && data?.isReachable === true && <span className="text-emerald-700">서버에 연결됨</span>}
          {!isLoading && data?.isReachable === false && <span className="text-rose-700">연결 실패 — 주소/서버 상태를 확인하세요</span>}
        </div>
      </div>
      {hasChoice && !isTypingModel ? (
        <ModelChoice models={models} chosen={settings.ollamaModel} onChoose={(ollamaModel) => saveApprovalSettings({ ollamaModel })} />
      ) : (
        <TextField
          label="모델"
          placeholder={approvalSettingsDefaults.ollamaModel}
          value={settings.ollamaModel}
          onChange={(event) => saveApprovalSettings({ ollamaModel: event.target.value.trim() })}
          onFocus={() => setIsTypingModel(true)}
          onBlur={() => setIsTypingModel(false)}
        />
      )}
    </>
  )
}
