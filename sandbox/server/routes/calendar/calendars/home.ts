import { perWorld } from '../../../world/per-world'

/** All calendars and events, also for other families: `eventsFor(person, from, to)` reads, `save(newSeries(…))` writes. */
export const calendarBookOf = perWorld(async (world) => (await import('./book')).openCalendarBook(world))
