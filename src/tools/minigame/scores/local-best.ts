import { createTurns } from '~/foundation/async/pacing/in-turn'
import type { PluginKeyValueStore } from '~/foundation/plugins/context'
import { numberOf } from '~/platform/bridge/json-fields'

const keyOf = (game: string) => `best:${game}`

/** The best score on this device; null when there is none. */
export async function minigameBestScore(store: PluginKeyValueStore, game: string): Promise<number | null> {
  return numberOf(await store.get(keyOf(game))) ?? null
}

/** Two games that end close together must not read the same old best. */
const inTurn = createTurns()

/** It never falls. */
export const raiseBestScore = (store: PluginKeyValueStore, game: string, score: number): Promise<void> =>
  inTurn(async () => {
    const best = await minigameBestScore(store, game)
    if (best === null || score > best) await store.set(keyOf(game), score)
  })
