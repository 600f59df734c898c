import { useState } from 'react'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { errorMessage } from '~/platform/bridge/errors'
import { isSameScene, type LabelElement, type LabelScene } from '../../../labels/scene/label-scene'
import { orderPrint } from '../../../labels/store/print-order'
import { saveTemplate, tellTemplateSaved } from '../../../labels/store/templates'
import * as designer from './designer-state'
import { defaultLabelName } from './editor-params'

export interface OpenedLabel {
  templateId: number | undefined
  name: string
  scene: LabelScene
}

interface Saving {
  /** Saves wait for each other, so that a new label becomes one template. */
  inTurn: ReturnType<typeof createTurns>
  templateId: number | undefined
}

async function saveLabelTemplate(saving: Saving, name: string, scene: LabelScene, autoPrint: boolean): Promise<void> {
  saving.templateId = await saveTemplate(saving.templateId, name, scene)
  await (autoPrint ? orderPrint(saving.templateId) : tellTemplateSaved(saving.templateId, false))
}

/** One label while it is designed: its elements and name, the steps back, and whether it is saved. */
export function useDesigner(opened: OpenedLabel) {
  const [state, setState] = useState(() => designer.openScene(opened.scene))
  const [name, setName] = useState(opened.name)
  const [baseline, setBaseline] = useState<Pick<OpenedLabel, 'name' | 'scene'>>(opened)
  const [isUnsaved, setIsUnsaved] = useState(false)
  const [savesUnderWay, setSavesUnderWay] = useState(0)
  const [saveError, setSaveError] = useState('')
  const [saving] = useState((): Saving => ({ inTurn: createTurns(), templateId: opened.templateId }))

  const { scene, selectedId, undoList, redoList } = state
  // Going back to what was saved does not take the mark away: only a save does.
  if (!isUnsaved && !(name === baseline.name && isSameScene(scene, baseline.scene))) setIsUnsaved(true)

  async function save(autoPrint: boolean): Promise<void> {
    const savedName = name.trim() || defaultLabelName()
    setName(savedName)
    setSaveError('')
    setSavesUnderWay((count) => count + 1)
    try {
      await saving.inTurn(() => saveLabelTemplate(saving, savedName, scene, autoPrint))
      setBaseline({ name: savedName, scene })
      setIsUnsaved(false)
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
