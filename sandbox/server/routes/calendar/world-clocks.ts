/*
 * Serves and replaces a list of clocks held in memory, which starts from the seed whenever the
 * routes are set up. A write replaces the whole list, so the last client to write wins.
 */
import { refuseGuests } from '../../company/rights'
import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { fieldsOf } from '../../request-fields'

const seed = [
  { id: 'kr', label: '한국', timeZone: 'Asia/Seoul', emoji: '🇰🇷' },
  { id: 'us-ga', label: '조지아', timeZone: 'America/New_York', emoji: '🇺🇸' },
  { id: 'pl', label: '폴란드', timeZone: 'Europe/Warsaw', emoji: '🇵🇱' },
  { id: 'new-york-g4m', label: '문가람', timeZone: 'America/New_York', emoji: '🇺🇸', userTag: 'garam.moon' },
  { id: 'london-h7r', label: '류하늘', timeZone: 'Europe/London', emoji: '🇬🇧', userTag: 'haneul.ryu' },
]

/** The company's one list of world clocks, kept as clients write it. Guests are not told who is where. */
export function routes({ app, world, asker }: Context): void {
  // A clock that belongs to a person is left out if that person is not in this world; clocks of
  // places stay.
  let clocks: unknown[] = seed.filter(({ userTag }) => !userTag || world.people.has(userTag))

  app.get('/api/v1/world-clocks', async (request) => ({ clocks: asker(request).kind === 'internal' ? clocks : [] }))
  app.put('/api/v1/world-clocks', async (request) => {
    refuseGuests(asker(request))
    const sent = fieldsOf(request.body).clocks
    // An empty array passes and clears the list. A body without an array leaves the old list as it
    // was.
    if (!Array.isArray(sent)) throw new Refusal(400, 'clocks 값이 필요합니다.')
    clocks = sent
    return { clocks }
  })
}
