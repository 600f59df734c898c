/*
 * Checks over HTTP that the channel assistant uses no message its asker may not see, neither in
 * the context it hands out nor in the prompt the model gets. A new sandbox is started before each
 * test and stopped after it, and requests go out as the person named by the tag.
 */
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { controlSandbox, type SandboxControl } from '../../control'
import { readPrompts, setGateway } from '../../model/switches'
import { startSandbox } from '../../start'
import { smallCompany } from '../../testing/small-company'

let control: SandboxControl

beforeEach(async () => {
  const sandbox = await startSandbox({ port: 0, company: smallCompany })
  onTestFinished(sandbox.stop)
  control = controlSandbox(sandbox.address)
})

const ask = async (tag: string, door: 'context' | 'ask', slug: string) =>
  (await control.actAs(tag)).ask('POST', `/channel-ai/${door}`, { slug, query: 'closed 1, 4?', history: [] })

test.each([
  ['a member of old', 'ara', ['closed 1', 'closed 2', 'closed 3', 'closed 4', 'closed 5']],
  ['one who came later', 'bom', ['closed 3', 'closed 4', 'closed 5']],
])('%s hears only of messages that they may see', async (_, tag, bodies) => {
  const { body } = await ask(tag, 'context', 'closed')
  expect(body.recent.map((message: { body: string }) => message.body)).toEqual(bodies)
  // Five messages at most stay under both limits, 20 recent and 6 retrieved, so a missing one was
  // held back by access.
  expect(body.retrieved.map(({ text }: { text: string }) => text)).toEqual(bodies)

  await ask(tag, 'ask', 'closed')
  const [prompt] = await control.turn(readPrompts)
  // The lookbehind counts only lines that begin with "ara: ", so the question's own "closed 1" is
  // not taken for a message.
  expect(prompt?.system.match(/(?<=^ara: )closed \d/gm)).toEqual(bodies)
})

test('an outsider gets no answer, and nobody does while the gateway is off', async () => {
  expect([(await ask('dan', 'context', 'closed')).status, (await ask('dan', 'ask', 'closed')).status]).toEqual([404, 404])
  await control.turn(setGateway, { enabled: false })
  expect((await ask('ara', 'ask', 'closed')).body).toEqual({ ok: false, unavailable: true })
})
