import { beforeEach, expect, it } from 'vitest'
import { useAppStore } from '../app-store'

const store = useAppStore.getState

beforeEach(() => useAppStore.setState(useAppStore.getInitialState()))

it('hands an argument over once, and only to the plugin it waits for', () => {
  store().setPluginInitArg({ plugin_id: 'ssh-terminal', arg: { host: '10.0.0.1' } })
  expect(store().consumePluginInitArg('tasks')).toBeNull()
  expect(store().consumePluginInitArg('ssh-terminal')).toEqual({ host: '10.0.0.1' })
  expect(store().consumePluginInitArg('ssh-terminal')).toBeNull()
})
