/*
 * Keeps each person's settings in memory and sends changes to their devices. Settings live in a
 * store per world that other modules can reach, while the analysis choice is a separate set of
 * tags known only to these routes.
 */
import type { Context } from '../../context'
import { fieldsOf, textOf } from '../../request-fields'
import { perWorld } from '../../world/per-world'

/** By the person's tag. */
export const preferencesOf = perWorld(() => new Map<string, Record<string, unknown>>())

/** Settings that follow a person from device to device, under names the client chooses. */
export function routes({ app, world, asker }: Context): void {
  const preferences = preferencesOf(world)
  const withoutAnalysis = new Set<string>()

  app.get('/api/v1/prefs', async (request) => {
    const prefix = textOf(fieldsOf(request.query).prefix) ?? ''
    const all = Object.entries(preferences.get(asker(request).tag) ?? {})
    return { prefs: Object.fromEntries(all.filter(([name]) => name.startsWith(prefix))) }
  })

  app.put('/api/v1/prefs', async (request) => {
    const { tag } = asker(request)
    const changes = fieldsOf(fieldsOf(request.body).entries)
    // Changes are laid over what is stored, and null deletes: {a: 1, b: 2} with {a: null, c: 3}
    // leaves {b: 2, c: 3}.
    const kept = Object.entries({ ...preferences.get(tag), ...changes }).filter(([, value]) => value !== null)
    const prefs = Object.fromEntries(kept)
    preferences.set(tag, prefs)
    // Sends only the changes, nulls included, so that a client can tell what was removed.
    world.push([tag], { type: 'prefs.updated', prefs: changes })
    return { prefs }
  })

  const analysis = (tag: string) => ({ analysis_enabled: !withoutAnalysis.has(tag) })
  app.get('/api/v1/routing/preference', async (request) => analysis(asker(request).tag))
  app.put('/api/v1/routing/preference', async (request) => {
    const { tag } = asker(request)
    // Only an explicit false opts out; anything else, even a missing field, opts back in.
    if (fieldsOf(request.body).analysis_enabled === false) withoutAnalysis.add(tag)
    else withoutAnalysis.delete(tag)
    return analysis(tag)
  })
}
