import { vi } from 'vitest'
import type { PluginContext } from '~/foundation/plugins/context'
import { createPluginContext } from '~/foundation/plugins/plugin-context'
import { memoryDatabase } from '~/foundation/storage/testing/memory-database'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { ensureVisionSchema } from '../data/schema'
import { manifest } from '../index'

export type VisionTestContext = Awaited<ReturnType<typeof visionContext>>

/** The plugin's context on a database and key-value store of its own; the tables are there. `service` answers for the desktop host. */
export async function visionContext(service = vi.fn<PluginContext['service']>()) {
  const markers = new Map<string, unknown>()
  standInApi({
    plugin: {
      storage: {
        ...memoryDatabase(),
        // A key that was never set reads as null, not undefined.
        kvGet: async (_id: string, key: string) => markers.get(key) ?? null,
        kvSet: async (_id: string, key: string, value: unknown) => void markers.set(key, value),
      },
    },
  })
  // The mocks come after the spread, so they win over what the created context holds under the
  // same names.
  const context = {
    ...createPluginContext({ ...manifest, platforms: ['desktop'], requiresDesktopHost: true }),
    service,
    notify: vi.fn(),
    publish: vi.fn<NonNullable<PluginContext['publish']>>(async () => undefined),
    log: { info: vi.fn(), warn: vi.fn(), error: vi.fn() },
  } satisfies PluginContext
  await ensureVisionSchema(context)
  return { context, markers, service }
}
