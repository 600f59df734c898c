import type { OpenPort } from '../store/records'

const schemes: Record<number, string> = { 80: 'http', 8080: 'http', 443: 'https', 8443: 'https' }
const usualPorts = [80, 443]

/** The address of the page behind the port; undefined where there is none. */
export function webAddressOfPort(ip: string, port: number): string | undefined {
  const scheme = schemes[port]
  return scheme && `${scheme}://${ip}${usualPorts.includes(port) ? '' : `:${port}`}`
}

/** The device's own page, unencrypted where it offers that. */
export function webAddressOf(ip: string, ports: OpenPort[]): string | undefined {
  const web = ports.find(({ port }) => schemes[port] === 'http') ?? ports.find(({ port }) => schemes[port] === 'https')
  return web && webAddressOfPort(ip, web.port)
}

/** "22/ssh", or the number alone. */
export const portText = ({ port, service }: OpenPort) => (service ? `${port}/${service}` : `${port}`)
