/*
 * Loads the user's saved approval lines together with the last used one and offers actions to
 * save, remove and touch a preset. Both lists come from one load, so they arrive as a pair and
 * read as empty until then. Saving and removing go to the host first and then bring the held pair
 * up to date, while touching leaves it as it is.
 */
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import type { PluginContext } from '~/foundation/plugins/context'
import { hostPart } from '~/platform/bridge/host-part'
import { getRecentLine, listLinePresets } from '../service'
import { type ApprovalLineEntry, lineToSteps } from './line'

async function loadStoredLines() {
  const [presets, recent] = await Promise.all([listLinePresets(), getRecentLine()])
  return { presets, recent }
}

export type StoredLinesState = ReturnType<typeof useStoredLines>

/** The user's presets and the line they used last. They are a convenience: only a failed save is reported. */
export function useStoredLines(ctx: PluginContext) {
  const { data, setData, update } = useLoad('stored-lines', loadStoredLines)
  const presets = data?.presets ?? []
  const recent = data?.recent ?? []
  const quietly = { overlapping: true, onFailure: ctx.log.warn }

  const save = useAction(
    async (name: string, line: ApprovalLineEntry[]) => {
      // An empty name ends the action with a warning before the host is asked.
      if (!name) return ctx.notify('결재선 이름을 입력하세요', 'warn')
      await hostPart('approvals').saveLinePreset(name, lineToSteps(line))
      // The whole pair is replaced, so the recent line has to be passed along.
      setData({ presets: await listLinePresets(), recent })
      ctx.notify(`결재선 '${name}' 저장됨`, 'success')
    },
    { errorText: '저장 실패: ', errorTitle: ctx.manifest.name },
  )
  const remove = useAction(async (id: string) => {
    await hostPart('approvals').deleteLinePreset(id)
    update((lines) => ({ ...lines, presets: lines.presets.filter(({ _id }) => _id !== id) }))
  }, quietly)
  const touch = useAction((id: string) => hostPart('approvals').touchLinePreset(id), quietly)

  return { presets, recent, hasAny: presets.length + recent.length > 0, save, remove, touch }
}
