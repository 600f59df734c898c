import { useAppStore } from '~/foundation/store/app-store'

/** Opens a tool with something to begin with; the tool takes it once. */
export function openPluginWith(id: string, arg: object): void {
  const { setPluginInitArg, setCurrentPlugin } = useAppStore.getState()
  setPluginInitArg({ plugin_id: id, arg })
  setCurrentPlugin(id)
}
