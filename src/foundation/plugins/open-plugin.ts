import { useEffect, useEffectEvent } from 'react'
import { useAppStore } from '~/foundation/store/app-store'

/** Opens a tool with something to begin with; the tool takes it once. */
export function openPluginWith(id: string, arg: object): void {
  const { setPluginInitArg, setCurrentPlugin } = useAppStore.getState()
  setPluginInitArg({ plugin_id: id, arg })
  setCurrentPlugin(id)
}

/** Hands a tool's view what it was opened with, once; also when that comes while the view is open already. */
export function useOpeningArgument(id: string, take: (arg: unknown) => unknown): void {
  const isWaiting = useAppStore((state) => state.pluginInitArg?.plugin_id === id)
  const consume = useAppStore((state) => state.consumePluginInitArg)
  const onArgument = useEffectEvent(take)
  useEffect(() => {
    const arg = isWaiting && consume(id)
    if (arg) void onArgument(arg)
  }, [id, isWaiting, consume])
}
