import { endDraft, readDraft, writeDraft } from '~/foundation/drafts/drafts'
import { mergeFields } from '~/foundation/edits/merge'
import { type Read, recordOf } from '~/platform/bridge/json-fields'
import { isSameScene, readLabelScene } from '../../../labels/scene/label-scene'

const readUnsaved = recordOf({
  name: '',
  scene: readLabelScene,
  /** What was changed into it. */
  saved: readLabelScene,
})
type UnsavedLabel = Read<typeof readUnsaved>

const draftKey = (templateId: number | undefined) => `label-design:${templateId ?? 'new'}`

/** For the next window of the same label, or of a new one. */
export const keepUnsaved = (templateId: number | undefined, label: UnsavedLabel): void => writeDraft(draftKey(templateId), label)

/** What the last window was closed with, if that was not saved. What was saved elsewhere since stays. */
export function takeUnsaved(templateId: number | undefined, now: Pick<UnsavedLabel, 'name' | 'scene'>): typeof now | undefined {
  const kept = readUnsaved(readDraft(draftKey(templateId)))
  endDraft(draftKey(templateId))
  if (!kept) return undefined
  // A new label has its size from the printer, and what was drawn is for the size of then.
  const scene = templateId === undefined ? kept.scene : mergeFields(kept.saved, kept.scene, now.scene)
  return isSameScene(scene, now.scene) && kept.name === now.name ? undefined : { name: kept.name, scene }
}
