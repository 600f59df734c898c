import { fieldOf, mustRead } from '~/platform/bridge/json-fields'
import type { RestPickQuery } from '~/platform/bridge/namespaces/work'
import {
  type RestPick,
  type RestPickBody,
  readRestPick,
  readRestPickLike,
  readRestPickList,
} from '~/platform/bridge/tool-records/rest-picks'

export const listRestPicks = async (query: RestPickQuery) => mustRead(readRestPickList, await api.restPicks.list(query))
export const toggleRestPickLike = async (id: string) => mustRead(readRestPickLike, await api.restPicks.like(id))

/** Without an id the pick is a new one. */
export async function saveRestPick(id: string | undefined, body: RestPickBody): Promise<RestPick> {
  return mustRead(fieldOf('item', readRestPick), await (id ? api.restPicks.update(id, body) : api.restPicks.create(body)))
}
