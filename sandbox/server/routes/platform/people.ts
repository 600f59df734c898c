/*
 * Lets people search for colleagues, fetch profiles by tag, change their own name and picture, and
 * list their own devices. Searches and profile lookups pass through canSeePerson, so a viewer gets
 * only those they may see. Chosen names are kept in the world apart from the person's original
 * name.
 */
import type { FastifyRequest } from 'fastify'
import { canSignIn, isPerson } from '../../company/accounts'
import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { fieldsOf, limitOf, textOf } from '../../request-fields'
import { canSeePerson } from '../../world/access'
import { isoTime } from '../../world/iso-time'
import { nameOf, profileRecord } from '../../world/records'

/** Colleagues, their profiles and devices. */
export function routes({ app, world, devices, asker }: Context): void {
  async function findPeople(request: FastifyRequest) {
    const viewer = asker(request)
    const { q, limit } = fieldsOf(request.query)
    // An empty query is part of every text, so it lists everybody the viewer may see, up to the
    // limit.
    const query = (textOf(q) ?? '').trim().toLowerCase()
    const users = [...world.people.values()]
      .filter((person) => canSignIn(person) && isPerson(person) && canSeePerson(world, person, viewer))
      .filter((person) => [nameOf(world, person.tag), person.tag, person.email].some((text) => matchesName(text.toLowerCase(), query)))
      .slice(0, limitOf(limit, 20))
    return {
      users: users.map((person) => ({ ...profileRecord(world, person), platform: devices.ofPerson(person.tag)[0]?.platform ?? null })),
    }
  }
  app.get('/api/v1/devices/users', findPeople)
  app.get('/api/v1/devices/search', findPeople)

  app.get('/api/v1/devices/profiles', async (request) => {
    const tags = (textOf(fieldsOf(request.query).tags) ?? '').split(',')
    const viewer = asker(request)
    // Tags that belong to nobody, or to somebody hidden from the viewer, drop out silently. The
    // order of the request is kept.
    const people = tags.flatMap((tag) => world.people.get(tag) ?? []).filter((person) => canSeePerson(world, person, viewer))
    return { profiles: people.map((person) => profileRecord(world, person)) }
  })

  app.patch('/api/v1/devices/me', async (request) => {
    const person = asker(request)
    const change = fieldsOf(request.body)
    // Fields that are absent from the request stay as they are.
    if ('avatar_url' in change) person.avatarUrl = textOf(change.avatar_url)
    if ('display_name' in change) {
      const name = textOf(change.display_name)?.trim()
      // A name that is blank after trimming removes the chosen one instead of storing an empty
      // text.
      if (name) world.chosenNames.set(person.tag, name)
      else world.chosenNames.delete(person.tag)
    }
    return {
      display_name: nameOf(world, person.tag),
      base_display_name: person.name,
      custom_display_name: world.chosenNames.get(person.tag) ?? null,
      avatar_url: person.avatarUrl ?? null,
    }
  })

  app.get<{ Params: { tag: string } }>('/api/v1/devices/user/:tag', async (request) => {
    const person = asker(request)
    if (request.params.tag !== person.tag) throw new Refusal(403, '내 기기만 볼 수 있습니다.')
    return {
      devices: devices.ofPerson(person.tag).map((device) => ({
        _id: device.id,
        device_name: device.name,
        platform: device.platform,
        app_version: device.appVersion,
        last_seen_at: isoTime(device.lastSeenAt),
      })),
    }
  })
}

const firstSyllable = '가'.charCodeAt(0)
/**
 * Unicode orders Hangul syllables by initial, then by 21 vowels and 28 endings, and 21 × 28 is
 * 588.
 */
const syllablesPerInitial = 588
const initials = 'ㄱㄲㄴㄷㄸㄹㅁㅂㅃㅅㅆㅇㅈㅉㅊㅋㅌㅍㅎ'

/** A Korean name is also found by its initials: "ㄱㅁㅅ" finds 김민수. */
function matchesName(name: string, query: string): boolean {
  if (name.includes(query)) return true
  // 민 lies 4092 places after 가, and 4092 / 588 rounds down to 6, which is ㅁ. Signs outside the
  // syllables find no initial and stand for themselves.
  const initialsOfName = [...name].map((sign) => initials[Math.floor((sign.charCodeAt(0) - firstSyllable) / syllablesPerInitial)] ?? sign)
  return initialsOfName.join('').includes(query)
}
