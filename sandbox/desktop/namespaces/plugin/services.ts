import { existsSync } from 'node:fs'
import type { Desktop, Service, ServiceModule } from '../../process/desktop'
import type { HostWindow } from '../../process/windows'

const folder = new URL('../../services/', import.meta.url)
const pluginIdPattern = /^[a-z][a-z0-9-]*$/

/** The plugins' native parts. Each is loaded and started by the first call into it. */
export function pluginServices(desktop: Desktop) {
  const started = new Map<string, Promise<Service>>()

  async function start(pluginId: string): Promise<Service> {
    const files = pluginIdPattern.test(pluginId) ? [`${pluginId}.ts`, `${pluginId}/index.ts`] : []
    const file = files.map((name) => new URL(name, folder)).find(existsSync)
    if (!file) return {}
    const { service }: ServiceModule = await import(file.href)
    return service(desktop, (event, payload) => desktop.windows.tell(`plugin:${pluginId}:${event}`, payload))
  }

  return async function callService(this: HostWindow, pluginId: string, method: string, request?: object | null): Promise<unknown> {
    const starting = started.get(pluginId) ?? start(pluginId)
    started.set(pluginId, starting)
    const service = await starting
    const found = Object.hasOwn(service, method) ? service[method] : undefined
    if (typeof found !== 'function') throw new Error(`이 호스트에 없는 기능입니다: ${pluginId}:${method}`)
    return Reflect.apply(found, this, [request ?? {}])
  }
}
