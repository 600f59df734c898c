import type { MdnsService, MdnsServiceRecord } from './services'

const labels: Record<string, string> = {
  _http: 'HTTP',
  _https: 'HTTPS',
  _ssh: 'SSH',
  _ipp: 'IPP (프린터)',
  _printer: '프린터',
  _airplay: 'AirPlay',
  _googlecast: 'Chromecast',
  _rtsp: 'RTSP (CCTV)',
  _smb: 'SMB (파일 공유)',
  _workstation: '워크스테이션',
  _homekit: 'HomeKit',
  _device_info: '디바이스 정보',
}

const groupKeyOf = (type: string) => type.split('.', 1)[0] ?? type

/** What the services of a type are called. */
export function mdnsServiceLabel(type: string): string {
  const key = groupKeyOf(type)
  return Object.hasOwn(labels, key) ? (labels[key] ?? type) : type
}

/** The name without the type and domain at its end. */
export const displayNameOf = (name: string): string => name.replace(/\.[^.]+\._[a-z]+\.local$/, '')

/** What was just heard stands in place of what was known, with its gaps; only the note stays. */
export function mergeLive(stored: MdnsService[], live: ReadonlyMap<string, MdnsServiceRecord>): MdnsService[] {
  const services = new Map(stored.map((service) => [service.name, service]))
  for (const { name, type, host = null, port = null, ipv4 = null } of live.values()) {
    services.set(name, { name, type, host, port, ipv4, note: services.get(name)?.note ?? '' })
  }
  return [...services.values()]
}

export interface ServiceGroup {
  /** "_ipp" */
  key: string
  services: MdnsService[]
}

export function groupServices(services: MdnsService[]): ServiceGroup[] {
  const groups = new Map<string, MdnsService[]>()
  for (const service of services) {
    const key = groupKeyOf(service.type)
    groups.set(key, [...(groups.get(key) ?? []), service])
  }
  return [...groups]
    .map(([key, members]) => ({ key, services: members.sort((a, b) => a.name.localeCompare(b.name)) }))
    .sort((a, b) => a.key.localeCompare(b.key))
}
