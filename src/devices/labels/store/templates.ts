import { numberOf, optional, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'
import { renderLabelPreview } from '../drawing/render'
import type { LabelScene } from '../scene/label-scene'
import { labelDatabase, printerPluginId } from './label-database'

const readTemplate = recordOf({
  id: numberOf,
  name: '',
  width_mm: numberOf,
  height_mm: numberOf,
  /** A `LabelScene`. */
  scene_json: '',
  updated_at: 0,
  thumbnail_png: optional(textOf),
})
export type LabelTemplate = Read<typeof readTemplate>

export const listTemplates = () => labelDatabase.rows(readTemplate, 'SELECT * FROM templates ORDER BY updated_at DESC, id DESC')

export const findTemplate = (id: number) => labelDatabase.row(readTemplate, 'SELECT * FROM templates WHERE id = ?', [id])

export const removeTemplate = (id: number) => labelDatabase.remove('templates', id)

/** What follows from a label's scene. One that can't be drawn has no thumbnail, and is saved all the same. */
async function sceneColumns(scene: LabelScene) {
  const thumbnail_png = await renderLabelPreview(scene).catch(() => null)
  return { scene_json: JSON.stringify(scene), thumbnail_png, updated_at: Date.now() }
}

/** Writes the whole template and answers with its id. One that was deleted meanwhile comes back under its old id. */
export async function saveTemplate(id: number | undefined, name: string, scene: LabelScene): Promise<number> {
  const { width_mm, height_mm } = scene
  const row = { name, width_mm, height_mm, ...(await sceneColumns(scene)) }
  if (id !== undefined) {
    await labelDatabase.upsert('templates', { id, ...row })
    return id
  }
  const { lastInsertRowid } = await labelDatabase.insert('templates', row)
  return Number(lastInsertRowid)
}

/** Replaces what is on the label; its name and size stay. */
export async function changeTemplateScene(id: number, scene: LabelScene): Promise<void> {
  await labelDatabase.update('templates', id, await sceneColumns(scene))
}

export async function duplicateTemplate({ name, width_mm, height_mm, scene_json, thumbnail_png }: LabelTemplate): Promise<number> {
  const copy = { name: `${name} (복제)`, width_mm, height_mm, scene_json, thumbnail_png, updated_at: Date.now() }
  const { lastInsertRowid } = await labelDatabase.insert('templates', copy)
  return Number(lastInsertRowid)
}

/** The host passes it on to every window; with `autoPrint` the printer tool prints the template at once. */
export async function tellTemplateSaved(templateId: number, autoPrint?: boolean): Promise<void> {
  await api.plugin.service(printerPluginId, 'notify-change', { kind: 'saved', templateId, autoPrint })
}
