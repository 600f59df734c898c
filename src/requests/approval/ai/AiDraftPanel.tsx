/*
 * Turns a sentence in the user's own words into a draft and hands it to the surrounding form. The
 * settings choose between a model on this device, which must be loaded first, and an Ollama
 * server, which counts as ready at once. Text and form belong to the parent: typing goes up
 * through onType, and a finished draft through onApply, whose undo is offered in the notice. The
 * conversion starts by button, or once by itself when a command brought the text.
 */
import { Sparkles } from 'lucide-react'
import { useEffect, useEffectEvent, useRef } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { Tag } from '~/foundation/kit/marks/Tag'
import type { PluginContext } from '~/foundation/plugins/context'
import { type Undo, useUndoNotice } from '~/foundation/toast/use-undo-notice'
import type { ApprovalTemplate } from '~/platform/bridge/tool-records/approvals'
import { convertToDraft } from './engine/convert'
import type { AiDraft } from './engine/normalize'
import { loadLabel, ModelLoadState } from './ModelLoadState'
import { runsOnDevice, settingOrDefault, useApprovalSettings } from './settings/ai-settings'
import { type OnDeviceModel, useOnDeviceModel } from './use-on-device-model'

interface AiDraftPanelProps {
  ctx: PluginContext
  /**
   * Empty until they have been loaded; nothing is converted before that.
   */
  templates: ApprovalTemplate[]
  /** The form is saving. */
  disabled: boolean
  /**
   * The sentence the form was opened with. It decides on the run by itself and on showing the
   * input without a model, while a conversion reads the current text.
   */
  initialText: string
  /** The sentence as it stands now. */
  text: string
  onType(text: string): void
  /** Converts the initial text once by itself, as soon as the model and the templates are there. */
  autoRun: boolean
  /** Shown although AI drafts are switched off. */
  forceShow: boolean
  /** Gives the way back. */
  onApply(draft: AiDraft): Undo
}

export function AiDraftPanel({ ctx, templates, disabled, initialText, text, onType, autoRun, forceShow, onApply }: AiDraftPanelProps) {
  const settings = useApprovalSettings()
  const isShown = settings.aiDraftEnabled || forceShow
  const isOnDevice = runsOnDevice(settings)
  const modelId = settingOrDefault(settings, isOnDevice ? 'webllmModel' : 'ollamaModel')
  // The second argument is true only when the panel is shown and the settings ask for the device;
  // a server setup has no use for a local model.
  const model = useOnDeviceModel(modelId, isOnDevice && isShown)
  // Says nothing about whether the Ollama server can be reached; that shows only when a conversion
  // is tried.
  const isReady = !isOnDevice || model.phase === 'ready'

  const tell = useUndoNotice()
  const panelRef = useRef<HTMLElement>(null)
  const convert = useAction(
    async () => {
      // The button is already disabled for a blank text, but the run by itself does not go through
      // the button.
      if (!text.trim()) return ctx.notify('변환할 내용을 입력하세요', 'warn')
      if (templates.length === 0) return ctx.notify('양식을 불러오는 중입니다. 잠시 후 다시 시도하세요', 'warn')
      const draft = await convertToDraft({ ...settings, freeText: text, templates })
      // A model may take a minute, and the form may be closed by then.
      if (!panelRef.current) return
      // The parent fills the form and returns the way back, which the notice then offers, so the
      // draft has to be applied before the notice is shown.
      const undo = onApply(draft)
      // A template with an empty name is called by its key.
      const name = templates.find(({ key }) => key === draft.template_key)?.name || draft.template_key
      tell(`'${name}' 양식으로 초안을 채웠습니다. 검토 후 상신하세요.`, 'success', ctx.manifest.name, undo)
    },
    { errorTitle: ctx.manifest.name },
  )

  // A ref, since it must outlast renders without causing one. If the model stops being ready and
  // becomes ready again, the sentence is not converted a second time over what the user has
  // edited.
  const hasRunRef = useRef(false)
  const mayRunByItself = autoRun && initialText.trim() !== '' && isReady && templates.length > 0
  // Reads the latest text, settings and templates when it is called, without making them
  // dependencies that would start the effect again.
  const runByItself = useEffectEvent(() => void convert.run())
  useEffect(() => {
    if (!mayRunByItself || hasRunRef.current) return
    hasRunRef.current = true
    runByItself()
  }, [mayRunByItself])

  // Stands below the hooks, because React needs them called in the same order on every render,
  // whether the panel shows or not.
  if (!isShown) return null
  // Only a definite false counts as lacking; while the answer is still open, the load card is
  // shown instead of the warning.
  const lacksGpu = isOnDevice && model.gpu === false
  const canRun = isReady && !lacksGpu
  return (
    <section ref={panelRef} aria-label="AI 초안 작성" className="space-y-2 rounded-8 bg-sunken p-3">
      <div className="flex items-center gap-1.5">
        <Sparkles size={14} className="shrink-0 text-accent" />
        <h3 className="shrink-0 font-semibold text-ink">AI 초안 작성</h3>
        <span className="min-w-0 flex-1 truncate text-muted text-small">
          · {isOnDevice ? '이 PC · WebGPU' : 'Ollama 서버'} ({modelId})
        </span>
        {isReady && <Tag tone="emerald">준비됨</Tag>}
      </div>
      {lacksGpu && <WebGpuUnavailableNote />}
      {!lacksGpu && !isReady && <ModelLoadCard model={model} modelId={modelId} />}
      {/* Without a model the sentence of a command can still be read and copied. */}
      {(canRun || initialText !== '') && (
        <DraftInput text={text} onChange={onType} isBusy={convert.isBusy} disabled={disabled} canRun={canRun} onRun={convert.run} />
      )}
    </section>
  )
}

function WebGpuUnavailableNote() {
  return (
    <p className="text-amber-800 text-small">
      이 기기/그래픽에서는 WebGPU 를 사용할 수 없어 브라우저 내 AI 를 실행할 수 없습니다. 설정에서 추론 백엔드를
      <b className="font-semibold"> Ollama 서버</b>로 전환하거나, WebGPU 지원 환경에서 사용하세요.
    </p>
  )
}

/**
 * Speaks of a download only when the model is known not to be cached. While that is unknown, the
 * text for loading into memory stands.
 */
function ModelLoadCard({ model, modelId }: { model: OnDeviceModel; modelId: string }) {
  return (
    <>
      <p>
        AI 초안은 경량 AI 모델을 <b className="font-semibold">이 컴퓨터에서 직접</b> 실행합니다.
        <span className="block text-muted text-small">
          {model.cached === false
            ? '최초 1회 약 1.5GB를 다운로드합니다. 이후에는 오프라인으로 동작하며, 기안 내용은 외부로 전송되지 않습니다.'
            : '다운로드된 모델을 메모리에 불러옵니다. 잠시면 완료됩니다.'}
        </span>
      </p>
      {model.phase !== 'loading' && (
        <div className="flex items-center gap-2">
          <Button onClick={model.load}>{loadLabel(model)}</Button>
          <span className="truncate font-mono text-muted text-small">{modelId}</span>
        </div>
      )}
      <ModelLoadState model={model} />
    </>
  )
}

interface DraftInputProps {
  text: string
  isBusy: boolean
  disabled: boolean
  canRun: boolean
  onChange(text: string): void
  onRun(): void
}

/**
 * The text is locked during a conversion, so the draft that arrives belongs to the sentence on
 * show.
 */
function DraftInput({ text, isBusy, disabled, canRun, onChange, onRun }: DraftInputProps) {
  return (
    <>
      <TextArea
        rows={2}
        aria-label="결재 받을 내용"
        placeholder="결재 받을 내용을 자유롭게 적어주세요. 예) 다음 주 월·화 연차 쓰겠습니다. 개인 사정입니다."
        disabled={isBusy || disabled}
        value={text}
        onChange={(event) => onChange(event.target.value)}
      />
      <div className="flex items-center justify-between gap-2">
        <span className="text-muted text-small">{isBusy ? '생성 중…' : '결과는 초안입니다. 적용 후 검토·수정하세요.'}</span>
        <Button busy={isBusy} disabled={disabled || !canRun || !text.trim()} onClick={() => onRun()}>
          {isBusy ? '변환 중…' : '양식에 채우기'}
        </Button>
      </div>
    </>
  )
}
