/*
 * Tests the way from a message's text to matches and on to the people told. Each test builds a
 * small company whose only department is "desk", varied by the fields under test. The first two
 * tests call `classify` directly; the last posts a message, routes it and looks at the direct
 * messages that result.
 */
import { expect, test } from 'vitest'
import { modelOf } from '../../../model/model'
import { smallCompany } from '../../../testing/small-company'
import { worldOf } from '../../../testing/world'
import { postMessage } from '../../../world/writing'
import { classify } from './classify'
import { type Department, readDepartment, routingOf } from './records'
import { routeMessage } from './route-message'

async function worldWith(given: Partial<Department>) {
  const { world } = await worldOf(smallCompany())
  // This is the world's own map, so clearing it removes the seeded departments, and `classify`
  // later sees just the one set here.
  const { departments } = await routingOf(world)
  const desk = { slug: 'desk', name: '총무', description: '프린터와 복합기, 회의실 예약', keywords: ['Toner'] }
  departments.clear()
  // Going through `readDepartment` supplies the defaults, such as a minimum confidence of 0.6 and
  // no limit on channels.
  departments.set('desk', readDepartment({ ...desk, ...given }))
  return world
}

// The last column lists the confidences expected: 1 comes from a keyword, 0.85 from the model, and
// an empty list means no match.
test.each<[string, Partial<Department>, string, number[]]>([
  ['a keyword in any case', {}, 'toner 주문', [1]],
  ['words of the description', {}, '회의실 프린터가 멈췄어요', [0.85]],
  ['too little confidence', { min_confidence: 0.8 }, '프린터가 멈췄어요', []],
  ['the model switched off', { ai_enabled: false }, '회의실 프린터가 멈췄어요', []],
  ['an inactive department', { active: false }, 'toner', []],
  ['another allowed channel', { channel_allowlist: ['closed'] }, 'toner', []],
  ['a channel both allowed and excluded', { channel_allowlist: ['open'], channel_blocklist: ['open'] }, 'toner', []],
])('matching with %s', async (_, department, text, confidences) => {
  const { matches } = await classify(await worldWith(department), text, 'open')
  expect(matches.map(({ confidence }) => confidence)).toEqual(confidences)
})

test('a model that fails or talks nonsense matches nothing', async () => {
  const world = await worldWith({})
  // Each call to `classify` uses up one plan, in this order. The error leaves the keywords alone
  // to decide; "Sure!" isn't JSON, so the model is named in the result but adds no match.
  modelOf(world).plans.push({ error: 'busy' }, { text: 'Sure!' })
  expect(await classify(world, '프린터', 'open')).toMatchObject({ method: 'keyword', matches: [] })
  expect(await classify(world, '프린터', 'open')).toMatchObject({ model: 'sandbox-stand-in', matches: [] })
})

test.each([
  ['lead', 'open', ['dan']],
  ['all', 'open', ['dan', 'bom']],
  ['all', 'closed', ['bom', 'guest']],
] as const)('with the policy "%s" a message in "%s" is told to %j, who may read it', async (notify_policy, slug, told) => {
  // Ara is a member but writes the message, so she is never among those told. Dan leads the
  // department, yet hears nothing from "closed".
  const world = await worldWith({ notify_policy, lead_tags: ['dan'], members: ['ara', 'bom', 'dan', 'guest', 'gone'] })
  // The body is the department's keyword in lower case, so the match doesn't depend on the model.
  const message = postMessage(world, { from: { type: 'user', id: 'ara' }, channel: slug, body: 'toner' })
  const channel = world.channels.get(slug)
  if (channel) await routeMessage(world, message, channel, false)
  // The order counts as well: dan comes before bom because leads are gathered before members.
  expect(world.directMessages.flatMap(({ to }) => to)).toEqual(told)
})
