/*
 * Lists the decks for display and finds one by its id.
 */
import type { SlideDeck } from './deck'
import { channelConcept } from './decks/channel-concept'
import { dailyWork } from './decks/daily-work'
import { projectLifecycle } from './decks/project-lifecycle'

/** In the order of the deck list. */
export const academyDeckList: readonly SlideDeck[] = [channelConcept, projectLifecycle, dailyWork]

/**
 * Built once from the list; with a repeated id the later deck would replace the earlier one.
 */
const academyDeckRegistry: ReadonlyMap<string, SlideDeck> = new Map(academyDeckList.map((deck) => [deck.id, deck]))

export const getAcademyDeck = (id: string): SlideDeck | undefined => academyDeckRegistry.get(id)
