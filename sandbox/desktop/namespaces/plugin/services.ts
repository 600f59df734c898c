/*
 * Finds a plugin's service module by its id, seeds its database and runs its methods. The first
 * call starts the service and later calls reuse it.
 */
import { existsSync } from 'node:fs'
import type { Database } from 'node-sqlite3-wasm'
import type { Desktop, Service, ServiceModule } from '../../process/desktop'
import type { HostWindow } from '../../process/windows'

const folder = new URL('../../services/', import.meta.url)
/**
 * The id becomes a file name, so it may hold no dots or slashes: '../x' yields no candidates and
 * counts as a plugin without a module.
 */
const pluginIdPattern = /^[a-z][a-z0-9-]*$/

async function serviceModule(pluginId: string): Promise<ServiceModule | undefined> {
  const files = pluginIdPattern.test(pluginId) ? [`${pluginId}.ts`, `${pluginId}/index.ts`] : []
  const file = files.map((name) => new URL(name, folder)).find(existsSync)
  return file && (await import(file.href))
}

export async function seedPluginDatabase(desktop: Desktop, pluginId: string, database: Database): Promise<void> {
  await (await serviceModule(pluginId))?.seedDatabase?.(desktop, database)
}

/** The plugins' native parts. Each is loaded and started by the first call into it. */
export function pluginServices(desktop: Desktop, openDatabase: (pluginId: string) => Promise<Database>) {
  const started = new Map<string, Promise<Service>>()

  async function start(pluginId: string): Promise<Service> {
    const module = await serviceModule(pluginId)
    // An empty service makes each later call end in the "no such function" error below.
    if (!module?.service) return {}
    const emit = (event: string, payload?: unknown) => desktop.windows.tell(`plugin:${pluginId}:${event}`, payload)
    return module.service(desktop, emit, () => openDatabase(pluginId))
  }

  // Must be called with the calling window as `this`, which is handed on to the service's method.
  return async function callService(
    this: HostWindow,
    pluginId: string,
    method: string,
    request?: object | string | null,
  ): Promise<unknown> {
    const starting = started.get(pluginId) ?? start(pluginId)
    started.set(pluginId, starting)
    const service = await starting
    // Own properties only, so that a name like 'toString' doesn't reach an inherited function.
    const found = Object.hasOwn(service, method) ? service[method] : undefined
    if (typeof found !== 'function') throw new Error(`이 호스트에 없는 기능입니다: ${pluginId}:${method}`)
    return Reflect.apply(found, this, [request ?? {}])
  }
}
