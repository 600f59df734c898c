/*
 * Turns a fixed table of notes into shared entries for devices of the office, looked up by id.
 * Address, ports and names come from the device itself, so the table can't contradict them.
 */
import { dayMs, hourMs } from '~/foundation/dates/durations'
import { officeOf } from '../../../company/office'
import type { World } from '../../../world/world'
import type { SeededEntry } from '../../shell/shared-plugin-data'

/** The device's id with its note, who shared it, who else holds it, and how many hours ago that was. */
const shared: [id: string, note: string, by: string, others: string[], age: number][] = [
  ['router', '외부 회선 연결 — 재부팅 전 공지', 'hyunwoo.kang', ['doyun.lee'], 30 * 24],
  ['files', '부서별 공용 폴더. 매일 새벽 백업', 'hyunwoo.kang', ['taekyung.yoon'], 21 * 24],
  ['build', '개발팀 빌드 서버', 'doyun.lee', ['hyunwoo.kang', 'garam.moon'], 9 * 24],
  ['signage', '화면 편성 서버 — 점검은 월요일', 'doyun.lee', [], 6 * 24],
  ['printer-3f', '토너는 총무팀에 요청', 'taekyung.yoon', [], 4 * 24],
  ['printer-2f', '', 'taekyung.yoon', [], 3 * 24],
  ['room-hangang', '화면 공유는 회의실 예약 후', 'taekyung.yoon', ['hyunwoo.kang'], 26],
  ['camera-front', '녹화 30일 보관', 'hyunwoo.kang', [], 5],
]

export function seedSharedDevices(world: World): SeededEntry[] {
  const devices = officeOf(world)
  return shared.flatMap(([id, note, by, others, age]) => {
    const device = devices.find((known) => known.id === id)
    // A row whose device is not in the office yields no entry.
    if (!device) return []
    const { ip, mac, hostname = null, ports } = device
    // Stored as JSON text, not as a list: port 445 becomes [{"port":445,"service":""}].
    const open_ports = JSON.stringify(ports.map((port) => ({ port, service: '' })))
    const value = { ip, mac, hostname, note, monitored: 0, open_ports }
    // Hours become a time before now, at most 60 days back; 30 * 24 hours stay 30 days. The sharer
    // always comes first among the subscribers.
    return [{ key: `device:${ip}`, value, by, at: world.now() - Math.min(age * hourMs, 60 * dayMs), subscribers: [by, ...others] }]
  })
}
