/*
 * Keeps the app's values in one stored object, which is replaced whole on each change, because
 * `keptValue` writes to storage only in its `set`.
 */
import type { PhonePlugins } from '~/platform/bridge/phone-shell'
import { keptValue } from '../kept-value'

const values = keptValue<Record<string, unknown>>('private-store', {})

export const PrivateStore: PhonePlugins['PrivateStore'] = {
  get: async (key) => values.get()[key],
  set: async (key, value) => values.set({ ...values.get(), [key]: value }),
  async remove(key) {
    const { [key]: _removed, ...others } = values.get()
    values.set(others)
  },
  clear: async () => values.set({}),
}
