import type { OwnStatusEntry } from '~/platform/bridge/tool-records/status-board'
import type { Person } from '../../../../people/types'
import { accountTypeOf, isEmployee } from '../../../company/accounts'
import { seoulDay } from '../../../company/seoul-time'
import { Refusal } from '../../../refusal'
import { type Fields, textOf } from '../../../request-fields'
import { perWorld } from '../../../world/per-world'
import type { World } from '../../../world/world'
import { entryKey } from './days'

/** What a member wrote for a day. */
export interface WrittenEntry extends OwnStatusEntry {
  firstSharedAt: number
  updatedAt: number
}

/** By `entryKey`. */
export const writtenOf = perWorld(async (world): Promise<Map<string, WrittenEntry>> => (await import('./seed')).seedEntries(world))

/** The tags of those who count nowhere on the board. */
export const hiddenOf = perWorld(() => new Set<string>())

/** Everybody who may appear: the employees, and those who were. */
export function possibleMembers(world: World): Person[] {
  return [...world.people.values()].filter((person) => isEmployee(person) || (person.departed && accountTypeOf(person) === 'employee'))
}

export function boardMembers(world: World): Person[] {
  return possibleMembers(world).filter(({ tag }) => !hiddenOf(world).has(tag))
}

/** Replaces somebody's entry of today, the only day that can be written. */
export async function writeEntry(world: World, tag: string, body: Fields): Promise<string> {
  const now = world.now()
  const date = seoulDay(now)
  if ((body.date ?? date) !== date) throw new Refusal(400, '오늘 날짜의 업무만 작성할 수 있습니다.')
  const [today = '', upcoming = '', blockers = ''] = [body.today, body.upcoming, body.blockers].map((text) => textOf(text)?.trim())
  if (!today && !upcoming && !blockers) throw new Refusal(400, '내용이 필요합니다.')

  const written = await writtenOf(world)
  const key = entryKey(tag, date)
  const source = body.source === 'ai-assisted' ? 'ai-assisted' : 'manual'
  written.set(key, { today, upcoming, blockers, source, firstSharedAt: written.get(key)?.firstSharedAt ?? now, updatedAt: now })
  const readers = possibleMembers(world).map((person) => person.tag)
  world.push(readers, { type: 'status.updated', date })
  return date
}
