import type { Bridge } from '../bridge'
import { withReaders } from './with-readers'

/** What the bare name `api` means in a built bundle (see `vite.config.ts`), since a desktop host's global may be read-only. */
export let readApi: Bridge = globalThis.api

/** Whatever `api` answers or announces from now on has been read into its type. To be called once, when `api` is there. */
export function installReaders(): void {
  readApi = withReaders(globalThis.api)
  Reflect.set(globalThis, 'api', readApi)
}
