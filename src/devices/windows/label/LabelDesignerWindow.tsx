/*
 * Opens one label from the location hash and puts the designer around it. The parameters lead to a
 * new scene or a stored template, and unsaved work is looked up for that label before anything is
 * shown. Only then is LabelDesigner mounted, whose single designer object is shared by header,
 * tool rail, canvas and properties panel. The preview state lives here too, because the footer
 * changes it and the canvas draws by it.
 */
import { useEffect, useState } from 'react'
import { Loaded } from '~/foundation/async/Loaded'
import { useLoad } from '~/foundation/async/use-load'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { Button } from '~/foundation/kit/buttons/Button'
import { useShortcuts } from '~/foundation/kit/layers/keys'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { usualDither } from '../../labels/drawing/dither'
import { labelSceneOf, newLabelScene } from '../../labels/scene/label-scene'
import { findTemplate } from '../../labels/store/templates'
import { isTyping, LabelCanvasEditor } from './canvas/LabelCanvasEditor'
import { DesignerFooter, type PrintPreview } from './DesignerFooter'
import { DesignerHeader } from './DesignerHeader'
import { DesignerToolRail } from './DesignerToolRail'
import { ElementPropertiesPanel } from './properties/ElementPropertiesPanel'
import { defaultLabelName, type LabelEditorParams, readLabelEditorParams } from './state/editor-params'
import { takeUnsaved } from './state/unsaved-label'
import { type OpenedLabel, useDesigner } from './state/use-designer'

async function openLabel({ templateId, width_mm, height_mm, name }: LabelEditorParams): Promise<OpenedLabel> {
  // Without a template id the label is new. An empty name also falls back to the default, since
  // the test is for a falsy value.
  if (templateId === undefined) return { templateId, name: name || defaultLabelName(), scene: newLabelScene(width_mm, height_mm) }
  const template = await findTemplate(templateId)
  if (!template) throw new Error('라벨을 찾을 수 없습니다')
  // A missing template and an unreadable scene throw separate errors, so the window can tell the
  // user which it was. A stored label takes its name from the template, not from the hash.
  const scene = labelSceneOf(template.scene_json)
  if (!scene) throw new Error('라벨 데이터가 손상되었습니다')
  return { templateId, name: template.name, scene }
}

/** A window in which one label is designed, opened by the host with what it needs in the location hash. */
export function LabelDesignerWindow() {
  // Read once, on the first render. The object stays the same afterwards, so neither the load nor
  // the title effect starts again, and a later change of the hash has no effect.
  const [params] = useState(() => readLabelEditorParams(location.hash))
  const label = useLoad(params, async () => {
    const opened = await openLabel(params)
    return { ...opened, unsaved: takeUnsaved(opened.templateId, opened) }
  })
  useEffect(() => {
    document.title = params.templateId === undefined ? '새 라벨 — Parlora' : '라벨 수정 — Parlora'
  }, [params])

  if (label.error !== undefined) {
    return (
      <ErrorState title="불러올 수 없습니다" description={label.error}>
        <Button onClick={() => window.close()}>창 닫기</Button>
      </ErrorState>
    )
  }
  return (
    <Loaded load={label} placeholder={<Loading text="라벨 불러오는 중…" />}>
      {(opened) => <LabelDesigner opened={opened} model={params.model} />}
    </Loaded>
  )
}

function LabelDesigner({ opened, model }: { opened: OpenedLabel; model: string | undefined }) {
  const designer = useDesigner(opened)
  const [preview, setPreview] = useState<PrintPreview>({ isOn: false, method: usualDither })

  useShortcuts((event) => {
    // Keys without Ctrl or Command are left to others, such as the arrow and delete keys of the
    // canvas.
    if (!event.ctrlKey && !event.metaKey) return
    const key = event.key.toLowerCase()
    // Saving works while a field has the focus, but Z is left to the field there, so that the
    // browser undoes the typing instead of the last change to the label.
    if (key === 's') designer.save()
    else if (key === 'z' && !isTyping(event)) {
      if (event.shiftKey) designer.redo()
      else designer.undo()
    } else return
    // Reached only by keys handled above; it keeps the browser from opening its own save dialog.
    event.preventDefault()
  })

  return (
    <main className="flex h-full flex-col bg-sheet">
      <DesignerHeader designer={designer} model={model} />
      <DraftNotice draft={designer.notice} className="m-2" />
      <div className="flex min-h-0 flex-1">
        <DesignerToolRail designer={designer} />
        <LabelCanvasEditor designer={designer} dither={preview.isOn ? preview.method : undefined} />
        <ElementPropertiesPanel designer={designer} />
      </div>
      <DesignerFooter scene={designer.scene} preview={preview} onPreview={setPreview} />
    </main>
  )
}
