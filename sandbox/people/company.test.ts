/*
 * Checks the generated company as a whole, without fixed expected texts. One company, built for a
 * Thursday afternoon, serves the first three tests; the last builds its own for three different
 * moments. Together they guard repeatability, the references between messages and the rule that no
 * message lies in the future.
 */
import { expect, test } from 'vitest'
import { cardKinds } from '~/platform/bridge/card-records'
import { colleagues, services } from './colleagues'
import { createCompany } from './company'

const hour = 3_600_000
/**
 * Months count from zero, so this is 12 March 2026, 15:30 local time.
 */
const afternoon = new Date(2026, 2, 12, 15, 30).getTime()
const company = createCompany(afternoon)

test('the company is the same after each start', () => {
  const again = createCompany(afternoon)
  expect({ ...again, files: [] }).toEqual({ ...company, files: [] })
})

test('whatever a message names is there', () => {
  const senders = new Set([...colleagues.map(({ tag }) => tag), ...services.map(({ id }) => id)])
  const files = new Set(company.files.map(({ key }) => `/uploads/${key}`))
  const messages = new Map(company.messages.map((message) => [message.id, message]))
  // Messages with the same id would collapse into one entry and make the map smaller than the
  // list.
  expect(messages.size).toBe(company.messages.length)

  // A reply needs an earlier parent in the same channel that is not a reply itself. The last
  // pattern catches slots that were left unfilled, such as {화면} or {3-8}.
  const lost = company.messages.filter((message) => {
    const parent = message.replyTo === null ? undefined : messages.get(message.replyTo)
    return (
      !senders.has(message.from.id) ||
      (message.replyTo !== null &&
        (parent?.channel !== message.channel || parent.replyTo !== null || parent.createdAt >= message.createdAt)) ||
      message.attachments.some(({ url, thumbUrl }) => !files.has(url) || (thumbUrl !== undefined && !files.has(thumbUrl))) ||
      /\{([@!가-힣]|\d+-\d+\})/.test(message.body)
    )
  })
  expect(lost).toEqual([])
})

test('every message type is shown somewhere', () => {
  expect(new Set(company.messages.map(({ msgType }) => msgType))).toEqual(new Set(['standard', ...cardKinds.map(({ type }) => type)]))
})

test.each([
  ['a working afternoon', afternoon],
  ['early in the morning', new Date(2026, 2, 12, 6, 10).getTime()],
  ['just after midnight on a Sunday', new Date(2026, 2, 15, 0, 20).getTime()],
])('today and yesterday have messages, and none comes from the future: %s', (_, now) => {
  const midnight = new Date(now).setHours(0, 0, 0, 0)
  const times = createCompany(now).messages.map(({ createdAt }) => createdAt)
  expect(times.filter((time) => time >= midnight).length).toBeGreaterThan(50)
  expect(times.filter((time) => time < midnight && time >= midnight - 24 * hour).length).toBeGreaterThan(50)
  expect(times.filter((time) => time > now)).toEqual([])
})
