/*
 * Runs the capture screen, which is in one phase at a time: the gallery, the choice of a source,
 * the preview of a capture or the drawing on it. The mode buttons share one action, which guards
 * unsaved marks and the permission before it takes a picture. Each new picture is stored first and
 * then previewed, while the gallery reloads behind it. A capture opened from the gallery ends in
 * the same preview, after its file was read.
 */
import { AppWindow, Crop, Fullscreen, Monitor, RotateCw } from 'lucide-react'
import { useState } from 'react'
import { Loaded } from '~/foundation/async/Loaded'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { Page, PageBody } from '~/foundation/kit/page/Page'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import type { CapturedImage, CaptureSource } from '~/platform/bridge/namespaces/desktop/capture'
import { CaptureAnnotator, dropMarks, hasUnsavedMarks } from './CaptureAnnotator'
import { CaptureGallery } from './CaptureGallery'
import { CapturePreview } from './CapturePreview'
import { keepAnnotated, keepCapture, loadGallery, type OpenCapture, readPicture, sizeText } from './captures'
import { SourcePicker } from './SourcePicker'
import { loadCaptureSettings } from './settings'
import { type CaptureMode, type CaptureRecord, ensureCaptureSchema } from './store'

/**
 * Each phase carries its own data, so there is a capture only in the preview and the editor, and
 * sources only while picking.
 */
type Phase =
  | { kind: 'idle' }
  | { kind: 'pick'; type: CaptureSource['type']; sources: CaptureSource[] }
  | { kind: 'preview' | 'annotate'; capture: OpenCapture }

const idle: Phase = { kind: 'idle' }

const leavingMarks = { title: '저장하지 않은 표시가 있습니다. 새로 캡쳐할까요?', confirmLabel: '새로 캡쳐' }

export function ScreenCaptureView({ ctx }: { ctx: PluginContext }) {
  const [phase, setPhase] = useState<Phase>(idle)
  const logFailure = { onFailure: (failure: unknown) => ctx.log.warn('init failed', failure) }
  const permission = useLoad('permission', async () => (await api.capture.permission()).status, logFailure)
  // The schema is put in place before every read, reloads included, since the gallery is loaded
  // from it.
  const gallery = useLoad('gallery', async () => ensureCaptureSchema().then(loadGallery), logFailure)
  // Only these two answers forbid. While the status is loading, failed to load or is anything
  // else, a capture is attempted.
  const isForbidden = permission.data === 'denied' || permission.data === 'restricted'

  // Serves new and opened captures alike, and is the way back from the editor: cancelling shows
  // the same capture, saving shows the marked one.
  const preview = (capture: OpenCapture) => setPhase({ kind: 'preview', capture })
  const capture = useAction(
    async (work: () => Promise<void>) => {
      // Matters only while the editor is open. Going on doesn't drop the marks: their draft stays
      // with the old capture and shows up when that is annotated again.
      const isMarked = phase.kind === 'annotate' && hasUnsavedMarks(phase.capture)
      // A no ends the action before any work, and the editor stays as it is.
      if (isMarked && !(await askConfirmation(leavingMarks))) return
      // Thrown within the shared action, so it appears in the error strip like a failed capture.
      if (isForbidden) throw new Error('macOS Screen Recording 권한이 필요합니다.')
      await work()
    },
    { inline: true },
  )

  // The common end of every mode: store, preview, reload the gallery, copy if wanted, notify. The
  // order matters, as a failed store leaves the phase alone and copies nothing.
  const keep = async (image: CapturedImage, mode: CaptureMode, label: string | null) => {
    const kept = await keepCapture(image, { mode, source_label: label })
    preview(kept)
    // Not awaited, so neither the copy nor the notice is held up by the gallery.
    void gallery.refresh()
    // Read at the moment of the capture, so the setting counts as it is then and not as it was at
    // the last render.
    const { autoCopy } = loadCaptureSettings()
    // After the record, so that a clipboard that refuses costs nothing but the copy.
    if (autoCopy) await api.capture.copy({ pngBase64: image.pngBase64 })
    ctx.notify(`캡쳐 저장됨 — ${sizeText(image)}${autoCopy ? ' · 클립보드 복사' : ''}`, 'success')
  }
  const captureSource = async ({ id, name }: CaptureSource, mode: CaptureMode) =>
    keep(await api.capture.captureSource({ sourceId: id }), mode, name)

  const captureScreen = async () => {
    // With several displays this takes the first one listed; the display button offers the choice
    // between them.
    const screen = (await api.capture.listSources()).find(({ type }) => type === 'screen')
    if (!screen) throw new Error('screen source 없음')
    await captureSource(screen, 'fullscreen')
  }
  const offer = async (type: CaptureSource['type']) => {
    const sources = await api.capture.listSources()
    // The host lists screens and windows together, so one kind is filtered out here. With none
    // left the picker still opens, without entries.
    setPhase({ kind: 'pick', type, sources: sources.filter((source) => source.type === type) })
  }
  const captureRegion = async () => {
    const region = await api.capture.region.start()
    // Giving up the selection is no failure: there is no message and the phase stays.
    if (region.cancelled || !region.pngBase64) return
    // A size that is not told becomes 0, and the preview then doesn't offer to annotate.
    const { pngBase64, width = 0, height = 0 } = region
    // A region has no source name, so the text of its size is stored as the label.
    await keep({ pngBase64, width, height }, 'region', sizeText({ width, height }))
  }

  // After a failure the editor stays, with the marks.
  const { run: keepMarks } = useAction(
    async (original: OpenCapture, pngBase64: string) => {
      // The marked picture comes back as an opened capture and replaces the original in the
      // preview. The annotator takes the answer of this run as its sign to end the draft, so a
      // failure must not answer true.
      preview(await keepAnnotated(original, pngBase64))
      void gallery.refresh()
      ctx.notify('어노테이트 저장됨', 'success')
    },
    { onFailure: (failure) => ctx.notify(`실패: ${errorMessage(failure)}`, 'error') },
  )

  const { run: open } = useAction(async (record: CaptureRecord) => {
    // The gallery holds only records and thumbnails, so the full picture is read on opening. If it
    // can't be had, a notice is shown and the gallery stays.
    const pngBase64 = await readPicture(record.file_path)
    if (pngBase64) preview({ record, pngBase64 })
    else ctx.notify('원본 파일을 찾을 수 없습니다 (이동/삭제됨?)', 'error')
  })

  // Shared by the four mode buttons, so no second capture starts while one is running or waiting
  // for the user's answer.
  const modeButton = { disabled: capture.isBusy }
  return (
    <Page>
      <div className="flex shrink-0 flex-wrap items-center gap-2 border-line border-b px-5 py-2.5 narrow:px-4">
        <Button
          variant={phase.kind === 'annotate' ? 'secondary' : 'primary'}
          icon={<Fullscreen size={14} />}
          {...modeButton}
          onClick={() => capture.run(captureScreen)}
        >
          전체 화면
        </Button>
        <Button icon={<Monitor size={14} />} {...modeButton} onClick={() => capture.run(() => offer('screen'))}>
          디스플레이
        </Button>
        <Button icon={<Crop size={14} />} {...modeButton} onClick={() => capture.run(captureRegion)}>
          영역
        </Button>
        <Button icon={<AppWindow size={14} />} {...modeButton} onClick={() => capture.run(() => offer('window'))}>
          윈도우
        </Button>
      </div>
      {(isForbidden || capture.error) && (
        <div className="shrink-0 space-y-2 px-5 pt-3 narrow:px-4">
          {isForbidden && <PermissionWarning onCheck={permission.reload} />}
          {capture.error && <ErrorStrip text={capture.error} />}
        </div>
      )}
      {phase.kind === 'annotate' ? (
        <PageBody padded={false}>
          <CaptureAnnotator
            key={phase.capture.record.id}
            capture={phase.capture}
            onSave={(pngBase64) => keepMarks(phase.capture, pngBase64)}
            onCancel={() => preview(phase.capture)}
          />
        </PageBody>
      ) : (
        <PageBody>
          {phase.kind === 'idle' && (
            <>
              <h2 className="text-ink text-title">갤러리</h2>
              <Loaded load={gallery}>{(captures) => <CaptureGallery captures={captures} onOpen={open} />}</Loaded>
            </>
          )}
          {phase.kind === 'pick' && (
            <SourcePicker
              type={phase.type}
              sources={phase.sources}
              busy={capture.isBusy}
              onPick={(source) => capture.run(() => captureSource(source, source.type === 'screen' ? 'display' : 'window'))}
              onClose={() => setPhase(idle)}
            />
          )}
          {phase.kind === 'preview' && (
            <CapturePreview
              key={phase.capture.record.id}
              ctx={ctx}
              capture={phase.capture}
              onAnnotate={() => setPhase({ kind: 'annotate', capture: phase.capture })}
              onDeleted={() => {
                // Without this the draft would remain under the id of a record that is gone.
                dropMarks(phase.capture)
                setPhase(idle)
                void gallery.refresh()
              }}
              onClose={() => setPhase(idle)}
            />
          )}
        </PageBody>
      )}
    </Page>
  )
}

/**
 * Checking again reloads the permission alone. A failure to open the system settings is ignored,
 * as the text itself describes the way there.
 */
function PermissionWarning({ onCheck }: { onCheck(): void }) {
  return (
    <NoticeStrip
      level="warn"
      action={
        <>
          <button
            type="button"
            className="px-2.5 font-semibold underline underline-offset-2"
            onClick={() => void api.capture.openSystemPreferences().catch(() => undefined)}
          >
            설정 열기
          </button>
          <Button variant="plain" size="small" icon={<RotateCw size={14} />} onClick={onCheck}>
            재확인
          </Button>
        </>
      }
    >
      <b>Screen Recording 권한 필요</b> — System Settings → Privacy & Security → Screen Recording 에서 Parlora 을 허용하세요. 변경 후 앱
      재시작 필요.
    </NoticeStrip>
  )
}
