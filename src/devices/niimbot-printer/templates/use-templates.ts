import { useRef, useState } from 'react'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { renderLabelPreview } from '../../labels/drawing/render'
import { type LabelScene, labelSceneOf, parseLabelScene } from '../../labels/scene/label-scene'
import {
  changeTemplateScene,
  duplicateTemplate,
  findTemplate,
  type LabelTemplate,
  listTemplates,
  removeTemplate,
  tellTemplateSaved,
} from '../../labels/store/templates'

/** The templates, of which one is open whenever there are any, unless the user has closed it. */
export function useTemplates({ notify }: PluginContext) {
  const [selectedId, select] = useState<number>()
  const [inTurn] = useState(createTurns)
  /** The ids in the order shown. A corrected label keeps its place, as the press that ends the correction is meant for a row. */
  const places = useRef<number[]>([])
  async function listInPlace(): Promise<LabelTemplate[]> {
    const placeOf = ({ id }: LabelTemplate) => places.current.indexOf(id)
    const templates = (await listTemplates()).toSorted((one, other) => placeOf(one) - placeOf(other))
    places.current = templates.map(({ id }) => id)
    return templates
  }
  const load = useLoad('templates', listInPlace, {
    onLoaded: (templates) => select((id) => (templates.some((template) => template.id === id) ? id : templates[0]?.id)),
  })
  const selected = load.data?.find(({ id }) => id === selectedId)
  const scene = selected && labelSceneOf(selected.scene_json)

  // A template without a thumbnail is drawn when it is opened.
  const needsPicture = selected && !selected.thumbnail_png
  const drawn = useLoad(needsPicture && { id: selected.id, updated_at: selected.updated_at }, async () =>
    renderLabelPreview(parseLabelScene(selected?.scene_json ?? '')),
  )

  /** As it is once the corrections made so far have been saved. */
  const whenSaved = (template: LabelTemplate): Promise<LabelTemplate> => inTurn(async () => (await findTemplate(template.id)) ?? template)

  const duplicate = useAction(async (template: LabelTemplate) => {
    const id = await duplicateTemplate(await whenSaved(template))
    await load.refresh()
    select(id)
    notify('복제됨', 'success')
  })
  const remove = useAction(async ({ id }: LabelTemplate) => {
    await removeTemplate(id)
    await load.refresh()
    notify('라벨 삭제됨')
  })

  return {
    load,
    templates: load.data ?? [],
    selected,
    select,
    /** Nothing when it is damaged. */
    scene,
    preview: selected?.thumbnail_png ?? drawn.data,
    isPreviewLoading: drawn.isLoading,

    async show(id: number): Promise<void> {
      places.current = []
      await load.refresh()
      select(id)
    },

    /** Settles when the new picture is there, or the old one is to come back. */
    async saveTemplateScene(edited: LabelScene): Promise<void> {
      if (!selected) return
      try {
        await inTurn(() => changeTemplateScene(selected.id, edited))
      } catch (failure) {
        notify(`텍스트 저장 실패: ${errorMessage(failure)}`, 'error')
        return
      }
      await load.refresh()
      tellTemplateSaved(selected.id).catch(() => undefined)
    },

    whenSaved,
    duplicate: (template: LabelTemplate) => void duplicate.run(template),
    remove: remove.run,
  }
}
