import { clampLabelElement, createLabelElement } from '../../../labels/scene/elements'
import type { LabelElement, LabelScene } from '../../../labels/scene/label-scene'

const designerUndoLimit = 100

/** Scenes are never changed in place, so a step back costs no more than what differs. */
interface DesignerState {
  scene: LabelScene
  selectedId: string | undefined
  /** Earlier scenes, the newest last. */
  undoList: LabelScene[]
  redoList: LabelScene[]
}

export const openScene = (scene: LabelScene): DesignerState => ({ scene, selectedId: undefined, undoList: [], redoList: [] })

/** Makes what was done since `before` one step that can be undone. */
export const record = (state: DesignerState, before: LabelScene): DesignerState => ({
  ...state,
  undoList: [...state.undoList, before].slice(-designerUndoLimit),
  redoList: [],
})

/** Puts the element in the place of the one with its id. That alone is no step. */
export const change = (state: DesignerState, changed: LabelElement): DesignerState => ({
  ...state,
  scene: { ...state.scene, elements: state.scene.elements.map((element) => (element.id === changed.id ? changed : element)) },
})

export function add(state: DesignerState, type: LabelElement['type']): DesignerState {
  const { scene } = state
  const element = createLabelElement(type, scene)
  return { ...record(state, scene), scene: { ...scene, elements: [...scene.elements, element] }, selectedId: element.id }
}

export function remove(state: DesignerState, id: string): DesignerState {
  const { scene, selectedId } = state
  return {
    ...record(state, scene),
    scene: { ...scene, elements: scene.elements.filter((element) => element.id !== id) },
    selectedId: selectedId === id ? undefined : selectedId,
  }
}

export function resizeLabel(state: DesignerState, width_mm: number, height_mm: number): DesignerState {
  const elements = state.scene.elements.map((element) => clampLabelElement(element, width_mm, height_mm))
  return { ...record(state, state.scene), scene: { width_mm, height_mm, elements } }
}

export function undo(state: DesignerState): DesignerState {
  const { scene, undoList, redoList } = state
  const earlier = undoList.at(-1)
  return earlier ? { ...state, scene: earlier, undoList: undoList.slice(0, -1), redoList: [...redoList, scene] } : state
}

export function redo(state: DesignerState): DesignerState {
  const { scene, undoList, redoList } = state
  const later = redoList.at(-1)
  return later ? { ...state, scene: later, undoList: [...undoList, scene], redoList: redoList.slice(0, -1) } : state
}
