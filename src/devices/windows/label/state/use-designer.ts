import { useEffect, useEffectEvent, useState } from 'react'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { mergeFields } from '~/foundation/edits/merge'
import { endWithWindow } from '~/foundation/window/end-with-window'
import { errorMessage } from '~/platform/bridge/errors'
import { isSameScene, type LabelElement, type LabelScene, labelSceneOf } from '../../../labels/scene/label-scene'
import { orderPrint } from '../../../labels/store/print-order'
import { findTemplate, saveTemplate, tellTemplateSaved } from '../../../labels/store/templates'
import * as designer from './designer-state'
import { defaultLabelName } from './editor-params'
import { keepUnsaved } from './unsaved-label'

export interface OpenedLabel {
  templateId: number | undefined
  name: string
  scene: LabelScene
  /** As the last window was closed with it. */
  unsaved?: { name: string; scene: LabelScene }
}

interface Saving {
  /** What the template holds, as far as this window knows. */
  saved: LabelScene
  /** Saves wait for each other, so that a new label becomes one template. */
  inTurn: ReturnType<typeof createTurns>
  templateId: number | undefined
  /** The window closes, and its user wants nothing of this. */
  isGivenUp?: boolean
}

const giveUp = (saving: Saving): void => {
  saving.isGivenUp = true
}

/** Texts are also corrected in the label tool: what was changed there meanwhile stays. */
async function withOthersChanges({ templateId, saved }: Saving, scene: LabelScene): Promise<LabelScene> {
  const template = templateId === undefined ? undefined : await findTemplate(templateId)
  const newest = template && labelSceneOf(template.scene_json)
  return newest && !isSameScene(newest, saved) ? mergeFields(saved, scene, newest) : scene
}

/** Answers with the scene as it was saved. */
async function saveLabelTemplate(saving: Saving, name: string, edited: LabelScene, autoPrint: boolean): Promise<LabelScene> {
  const scene = await withOthersChanges(saving, edited)
  saving.templateId = await saveTemplate(saving.templateId, name, scene)
  await (autoPrint ? orderPrint(saving.templateId) : tellTemplateSaved(saving.templateId, false))
  saving.saved = scene
  return scene
}

/** One label while it is designed: its elements and name, the steps back, and whether it is saved. */
export function useDesigner(opened: OpenedLabel) {
  const [state, setState] = useState(() => designer.openScene((opened.unsaved ?? opened).scene))
  const [name, setName] = useState((opened.unsaved ?? opened).name)
  const [isRestored, setIsRestored] = useState(opened.unsaved !== undefined)
  const [baseline, setBaseline] = useState<Pick<OpenedLabel, 'name' | 'scene'>>(opened)
  const [isUnsaved, setIsUnsaved] = useState(false)
  const [savesUnderWay, setSavesUnderWay] = useState(0)
  const [saveError, setSaveError] = useState('')
  const [saving] = useState((): Saving => ({ inTurn: createTurns(), templateId: opened.templateId, saved: opened.scene }))

  const { scene, selectedId, undoList, redoList } = state
  // Going back to what was saved does not take the mark away: only a save does.
  if (!isUnsaved && !(name === baseline.name && isSameScene(scene, baseline.scene))) setIsUnsaved(true)

  const keep = useEffectEvent(() => {
    if (isUnsaved && !saving.isGivenUp) keepUnsaved(saving.templateId, { name, scene, saved: saving.saved })
  })
  useEffect(() => endWithWindow(() => keep()), [])

  async function save(autoPrint: boolean): Promise<void> {
    const savedName = name.trim() || defaultLabelName()
    setName(savedName)
    setSaveError('')
    setSavesUnderWay((count) => count + 1)
    try {
      const saved = await saving.inTurn(() => saveLabelTemplate(saving, savedName, scene, autoPrint))
      if (saved !== scene) setState((current) => ({ ...current, scene: mergeFields(scene, current.scene, saved) }))
      setBaseline({ name: savedName, scene: saved })
      setIsUnsaved(false)
      setIsRestored(false)
      if (autoPrint) setTimeout(() => window.close())
    } catch (failure) {
      console.error('[BT-EDITOR] save 실패', failure)
      setSaveError(errorMessage(failure))
    }
    setSavesUnderWay((count) => count - 1)
  }

  return {
    scene,
    selected: scene.elements.find(({ id }) => id === selectedId),
    canUndo: undoList.length > 0,
    canRedo: redoList.length > 0,
    name,
    rename(text: string) {
      setName(text)
      setSaveError('')
    },
    isUnsaved,
    /** For the `DraftNotice`. */
    notice: {
      isRestored,
      end() {
        setState(designer.openScene(baseline.scene))
        setName(baseline.name)
        setIsUnsaved(false)
        setIsRestored(false)
      },
    },
    /** Before the window is closed without a save. */
    giveUp: () => giveUp(saving),
    isSaving: savesUnderWay > 0,
    saveError,
    save: (autoPrint = false) => void save(autoPrint),

    select: (id: string | undefined) => setState((current) => ({ ...current, selectedId: id })),
    change: (element: LabelElement) => setState((current) => designer.change(current, element)),
    record: (before: LabelScene) => setState((current) => designer.record(current, before)),
    add: (type: LabelElement['type']) => setState((current) => designer.add(current, type)),
    remove: (id: string) => setState((current) => designer.remove(current, id)),
    resizeLabel: (width_mm: number, height_mm: number) => setState((current) => designer.resizeLabel(current, width_mm, height_mm)),
    undo: () => setState(designer.undo),
    redo: () => setState(designer.redo),
  }
}

export type Designer = ReturnType<typeof useDesigner>
