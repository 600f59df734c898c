/*
 * Sends the calls for rest picks over the bridge and passes each reply through a reader, so that
 * callers get parsed records and not raw JSON. Creating and updating share one reader, which takes
 * the pick from the reply's `item` field.
 */
import { fieldOf, mustRead } from '~/platform/bridge/json-fields'
import type { RestPickQuery } from '~/platform/bridge/namespaces/work'
import { type RestPickBody, readRestPick, readRestPickLike, readRestPickList } from '~/platform/bridge/tool-records/rest-picks'

export const listRestPicks = async (query: RestPickQuery) => mustRead(readRestPickList, await api.restPicks.list(query))
export const toggleRestPickLike = async (id: string) => mustRead(readRestPickLike, await api.restPicks.like(id))

const readSaved = fieldOf('item', readRestPick)
export const createRestPick = async (body: RestPickBody) => mustRead(readSaved, await api.restPicks.create(body))
export const updateRestPick = async (id: string, body: RestPickBody) => mustRead(readSaved, await api.restPicks.update(id, body))
