/*
 * Registers the HTTP routes of the work board and checks each request before it reaches the
 * board's records. Most handlers pass through `employee`, which turns guests away, and take their
 * day from `askedDay`; the two config routes ask for an administrator instead. Entries are read
 * and written through the shared map of the records module, and hidden members through its shared
 * set, so a change made here shows in the next read. The draft and highlight routes gather facts
 * first and then let `askForJson` put them to the model. Pairing and the weather switch are hooked
 * up at the end.
 */
import type { FastifyRequest } from 'fastify'
import { jsonOf } from '~/platform/bridge/json-fields'
import { boardDayOf } from '~/platform/bridge/tool-records/status-board'
import type { Person } from '../../../../people/types'
import { refuseGuests, refuseOthersThanAdministrators } from '../../../company/rights'
import { dayMs, seoulDay } from '../../../company/seoul-time'
import type { Context } from '../../../context'
import { askModel } from '../../../model/model'
import { Refusal } from '../../../refusal'
import { fieldsOf, limitOf, requiredText, textsOf } from '../../../request-fields'
import { nameOf } from '../../../world/records'
import { boardEntry, boardOfDay, departmentOf, projectsOn } from './board'
import { dayFacts } from './day-facts'
import { entryKey } from './days'
import { hallOfFame } from './hall-of-fame'
import { pairingRoutes } from './pairing'
import { hiddenOf, possibleMembers, writeEntry, writtenOf } from './records'
import { orderedWeatherOf, setWeather } from './rest-day'

const labelled = (label: string, texts: string[]) => texts.map((text) => `${label}: ${text}`)

/** The daily work board. All employees read it, each writes their own entry of today, and administrators choose who is on it. */
export function routes(context: Context): void {
  const { app, world, asker, onSwitch } = context

  function employee(request: FastifyRequest): Person {
    refuseGuests(asker(request))
    return asker(request)
  }

  function askedDay(fields: unknown): string {
    // Without a date the day is today in Seoul, by the world's clock. A date that `boardDayOf`
    // does not accept is refused with 400 rather than replaced by today.
    const day = boardDayOf(fieldsOf(fields).date ?? seoulDay(world.now()))
    if (!day) throw new Refusal(400, '날짜가 올바르지 않습니다.')
    return day
  }

  /** Only what a test dictated passes as a model's work. */
  async function askForJson(system: string, facts: string[]) {
    // The facts go out as one user message, a line each. A failed model call becomes a 502 that
    // carries the model's own error text.
    const answer = await askModel(world, { door: 'server', system, messages: [{ role: 'user', content: facts.join('\n') }] })
    if (!answer.ok) throw new Refusal(502, answer.error)
    // `ai` comes after the spread, so a field of that name in the model's answer cannot replace
    // it.
    return { ...jsonOf(fieldsOf)(answer.text), ai: answer.dictated }
  }

  async function ownEntry(person: Person, day: string) {
    const entry = await boardEntry(world, person, day, person)
    // An entry in another state than posted is answered as null, so the caller can tell that
    // nothing is written for that day.
    return { update: entry.status === 'posted' ? entry : null }
  }

  app.get('/api/v1/status-board', async (request) => boardOfDay(world, askedDay(request.query), employee(request)))

  app.get('/api/v1/status-board/aces', async (request) => hallOfFame(world, employee(request).tag))

  app.get('/api/v1/status-board/me', async (request) => ownEntry(employee(request), askedDay(request.query)))

  app.put('/api/v1/status-board/me', async (request) => {
    const person = employee(request)
    // `writeEntry` has to finish first: it returns the day it wrote, and `ownEntry` then reads
    // that same day back. The answer therefore has the same shape as the GET above.
    return ownEntry(person, await writeEntry(world, person.tag, fieldsOf(request.body)))
  })

  app.post('/api/v1/status-board/me/ai-draft', async (request) => {
    const person = employee(request)
    const { done, planned } = await dayFacts(world, person.tag, askedDay(request.body), person)
    const facts = [...labelled('한 일', done), ...labelled('할 일', planned)]
    return { draft: await askForJson('오늘의 업무 초안을 JSON {today, upcoming} 으로 쓰세요.', facts) }
  })

  app.get('/api/v1/status-board/highlights', async (request) => {
    // Called only for its refusal of guests; the highlights do not depend on who asks.
    employee(request)
    const { active, dueSoon } = await projectsOn(world, askedDay(request.query))
    const facts = [
      ...active.map(({ name }) => `진행: ${name}`),
      ...dueSoon.map(({ name, completionDate }) => `마감임박: ${name} (${completionDate})`),
    ]
    const written = await askForJson('프로젝트 하이라이트를 JSON {bullets} 로 쓰세요.', facts)
    return { highlights: { ...written, generated_at: new Date(world.now()).toISOString() } }
  })

  app.get('/api/v1/status-board/history', async (request) => {
    employee(request)
    const query = fieldsOf(request.query)
    const tag = requiredText(query, 'user_tag')
    const written = await writtenOf(world)
    // Runs from today (`back` 0) into the past, so the history is newest first. Korea has no
    // daylight saving time, so steps of a day do not skip or repeat a date.
    const days = Array.from({ length: limitOf(query.days, 14, 90) }, (_, back) => seoulDay(world.now() - back * dayMs))
    const history = days.flatMap((date) => {
      const entry = written.get(entryKey(tag, date))
      // The empty array makes `flatMap` drop the day, so days without an entry leave no gap marker
      // in the history.
      if (!entry) return []
      return {
        date,
        today: entry.today,
        upcoming: entry.upcoming,
        blockers: entry.blockers,
        updated_at: new Date(entry.updatedAt).toISOString(),
      }
    })
    return { history }
  })

  app.get('/api/v1/status-board/config', async (request) => {
    refuseOthersThanAdministrators(world, asker(request))
    const members = possibleMembers(world).map(({ tag }) => ({
      user_tag: tag,
      display_name: nameOf(world, tag),
      department: departmentOf(world, tag)?.name ?? null,
    }))
    // The set is spread into an array because a Set would turn into an empty object in JSON.
    return { members, excluded_tags: [...hiddenOf(world)] }
  })

  app.put('/api/v1/status-board/config', async (request) => {
    refuseOthersThanAdministrators(world, asker(request))
    const hidden = hiddenOf(world)
    // The request replaces the whole list instead of adding to it, so an empty list brings
    // everybody back. The set is emptied and refilled in place, because `boardMembers` reads it
    // through `hiddenOf`.
    hidden.clear()
    for (const tag of textsOf(fieldsOf(request.body).excluded_tags)) hidden.add(tag)
    return { ok: true }
  })

  // `employee` is handed over so that the pairing routes turn guests away by the same check.
  pairingRoutes(context, employee)
  // Null is stored as null, which `restDayOf` takes as no weather; it does not bring the made-up
  // weather back.
  onSwitch(setWeather, ({ icon }) => {
    orderedWeatherOf(world).icon = icon
  })
}
