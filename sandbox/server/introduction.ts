import type { FastifyInstance } from 'fastify'
import type { Person } from '../people/types'
import { isPerson, statusOf } from './company/accounts'
import type { Context } from './context'
import type { World } from './world/world'

/** A grown company has hundreds more, who come after those with a desk of their own. */
const mostPeople = 22

/** What `npm start` tells of this world. */
export interface Introduction {
  lines: { label: string; text: string }[]
  /** Who can sign in. */
  people: Pick<Person, 'name' | 'kind'>[]
}

/** Gathers the families' lines. Their texts are asked for only when they are printed, so a test's sandbox starts nothing for them. */
export function serveIntroduction(app: FastifyInstance, world: World): Context['introduce'] {
  const texts = new Map<string, Parameters<Context['introduce']>[1]>()
  app.get('/sandbox/introduction', async ({ host }): Promise<Introduction> => {
    const lines = await Promise.all([...texts].map(async ([label, text]) => ({ label, text: await text(`http://${host}`) })))
    const isHere = (person: Person) => isPerson(person) && statusOf(person) === 'active'
    const people = [...world.people.values()].filter(isHere)
    return { lines, people: people.slice(0, mostPeople).map(({ name, kind }) => ({ name, kind })) }
  })
  return (label, text) => void texts.set(label, text)
}
