/*
 * Tests the ways in which other programs reach the roadmap: commands served by the file agent, the
 * state written for them, and the API on the window, with the hotkeys besides. One mocked host
 * service stands behind it all. `batches` feeds its polls and `refusals` makes chosen result
 * writes fail, while items live in a fresh test context that starts with the sample item. The
 * polling tests use a faked interval, so a poll happens only when `tick` moves the clock.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fieldsOf } from '~/platform/bridge/json-fields'
import { addVisionDecision, getVisionItem, saveVisionItem } from '../data/items'
import { sampleItem } from '../testing/sample-item'
import { type VisionTestContext, visionContext } from '../testing/vision-context'
import { buildAgentState } from './agent-state'
import { runVisionAgentCommand } from './commands'
import { startVisionFileAgent } from './file-agent'
import { matchHotkey, parseHotkey } from './hotkeys'
import { installVisionAgentApi } from './window-agent'

/** The commands that the host hands over at its next polls, and the results that it fails to write. */
let batches: object[][]
/**
 * Each entry refuses one write for that id, so an id listed twice fails twice and then goes
 * through.
 */
let refusals: string[]
const service = vi.fn(async (name: string, request?: unknown) => {
  // Only result writes can be refused. For other calls the index stays at -1, and polls and state
  // dumps go on as usual.
  const refused = name === 'agent.write-result' ? refusals.indexOf(String(fieldsOf(request).id)) : -1
  // `splice` uses up the refusal and also supplies the id for the message, as in "disk full for
  // b".
  if (refused >= 0) throw new Error(`disk full for ${refusals.splice(refused, 1)}`)
  // A poll takes its batch off the list, so a command handed over once doesn't come again. Calls
  // other than polls get the folder, which only `agent.install` needs.
  return name === 'agent.poll-commands' ? { commands: batches.shift() ?? [] } : { base_dir: '/home/me/.parlora-vision' }
})

let context: VisionTestContext['context']
beforeEach(async () => {
  service.mockClear()
  batches = []
  refusals = []
  ;({ context } = await visionContext(service))
  await saveVisionItem(context, sampleItem())
})
afterEach(() => vi.useRealTimers())

/**
 * The requests sent under one name, in call order. Tests use both their number and their sequence.
 */
const sent = (name: string) => service.mock.calls.filter(([called]) => called === name).map(([, request]) => request)

// Arguments come loosely typed: progress "40" is stored as 40 and the number 341 as the link
// "341". A missing progress counts as 0, and an id that matches no item gives a null result, not
// an error.
test.each([
  [
    { method: 'updateProgress', args: { id: 'M-1', progress: '40', pr: 341 } },
    { progress: 40, status: 'in_progress', pr_links: ['341'] },
  ],
  [
    { method: 'updateProgress', args: { id: 'M-1' } },
    { progress: 0, status: 'todo' },
  ],
  [
    { method: 'setPriority', args: { id: 'M-1', priority: 'year' } },
    { priority: 'year', updates: [{ by: 'file-agent' }] },
  ],
  [{ method: 'addDecision', args: { id: 'M-1', text: '미룬다' } }, { decisions: [{ by: 'file-agent', text: '미룬다' }] }],
  [{ method: 'listItems', args: { priority: 'someday' } }, [{ id: 'M-1' }]],
  [{ method: 'next' }, [{ item: { id: 'M-1' } }]],
  [{ method: 'getItem', args: { id: 'M-9' } }, null],
  [{ method: 'updateProgress' }, null],
])('the file agent carries out %j', async (command, result) => {
  const answer = await runVisionAgentCommand(context, { id: '1', ...command })
  expect(answer).toMatchObject({ ok: true, method: command.method, result })
})

// `constructor` is here because every plain object inherits one, so a bare lookup in the method
// table would find a function. An empty text and null are refused as progress, unlike a progress
// left out, which counts as 0.
test.each<[{ method: string; args?: object }, string]>([
  [{ method: 'deleteItem' }, 'unknown method: deleteItem'],
  [{ method: 'constructor' }, 'unknown method: constructor'],
  [{ method: 'setStatus', args: { status: 'finished' } }, 'status must be one of todo, in_progress'],
  [{ method: 'setPriority', args: { priority: 'urgent' } }, 'priority must be one of immediate'],
  [{ method: 'updateProgress', args: { progress: 'half' } }, 'progress must be a number, not "half"'],
  [{ method: 'updateProgress', args: { progress: '' } }, 'progress must be a number'],
  [{ method: 'updateProgress', args: { progress: null } }, 'progress must be a number'],
])('the file agent refuses %j, and the item stays as it was', async ({ method, args }, error) => {
  const before = await getVisionItem(context, 'M-1')
  expect(await runVisionAgentCommand(context, { id: '1', method, args: { id: 'M-1', ...args } })).toEqual({
    ok: false,
    method,
    error: expect.stringContaining(error),
  })
  expect(await getVisionItem(context, 'M-1')).toEqual(before)
})

test('the state sums up each project and recommends across all of them', async () => {
  await saveVisionItem(context, sampleItem({ id: 'M-2', status: 'done', progress: 100 }))
  await saveVisionItem(context, sampleItem({ id: 'M-3', project_id: 'p-other', status: 'in_progress', progress: 33 }))
  // In `p-parlora` the progress is 0 and 100, which averages to 50. The finished M-2 isn't
  // recommended, and M-3, already in progress, comes ahead of M-1 although it belongs to another
  // project.
  expect(await buildAgentState(context)).toMatchObject({
    version: 1,
    active_agent: true,
    summary: {
      by_project: {
        'p-parlora': { total: 2, done: 1, in_progress: 0, progress_avg: 50 },
        'p-other': { total: 1, done: 0, in_progress: 1, progress_avg: 33 },
      },
      next_recommended: [{ item: { id: 'M-3' } }, { item: { id: 'M-1' } }],
    },
  })
})

test('scripts of the window report progress while the user decides, until the view closes', async () => {
  // Two installs overlap, as when one view opens before the other has closed. Removing the first
  // must leave the second one's API in place.
  const removeFirst = installVisionAgentApi(context, 'first')
  const remove = installVisionAgentApi(context)
  removeFirst()
  // Three changes to one item start together. All of them have to survive, so none may write back
  // a copy that it read before another change was stored.
  await Promise.all([
    globalThis.__visionAgent?.updateProgress('M-1', 30, '초안'),
    addVisionDecision(context, 'M-1', 'me', '색인은 밤에'),
    globalThis.__visionAgent?.setStatus('M-1', 'blocked'),
  ])
  expect(await getVisionItem(context, 'M-1')).toMatchObject({
    progress: 30,
    status: 'blocked',
    updates: [{ by: 'agent', delta: '초안' }, { by: 'agent' }],
    decisions: [{ by: 'me' }],
  })
  // Here a bad value rejects the promise, whereas the file agent reports it as a result with `ok:
  // false`.
  await expect(globalThis.__visionAgent?.setStatus('M-1', 'finished')).rejects.toThrow('status must be one of')
  remove()
  expect('__visionAgent' in globalThis).toBe(false)
})

/** Until the storage and the host have nothing left to answer. */
async function settled() {
  // Each turn waits for a real timeout, which lets pending promises and storage events finish in
  // between. It works only as long as `setTimeout` isn't faked.
  for (let turns = 0; turns < 50; turns++) await new Promise((resume) => setTimeout(resume))
}

/** Starts the agent on the test's clock; `tick` is the next poll, to its end. */
async function startAgent(pollMs = 1000, start = startVisionFileAgent) {
  // Fakes the interval functions alone. Faking `setTimeout` too would leave `settled` waiting for
  // ever.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const agent = await start(context, { pollMs })
  const tick = async (ms = 1000) => {
    vi.advanceTimersByTime(ms)
    await settled()
  }
  return { agent, tick }
}

const report = (id: string, progress: number) => ({ id, method: 'updateProgress', args: { id: 'M-1', progress } })

test('what is left over when a result cannot be written is done at the next polls, each command once', async () => {
  const { tick } = await startAgent()
  // The first tick runs a and b but can't write b's result. The second only tries that write again
  // and fails, so it neither runs c nor polls. The third writes b, runs c and then polls for more.
  batches = [[report('a', 10), report('b', 20), report('c', 30)]]
  refusals = ['b', 'b']
  await tick()
  expect(context.log.warn).toHaveBeenCalledWith('[file-agent] poll failed', 'disk full for b')
  expect(await getVisionItem(context, 'M-1')).toMatchObject({ progress: 20 })
  await tick()
  // Still the one poll of the first tick: a result that is waiting to be written holds back the
  // next request to the host.
  expect(sent('agent.poll-commands')).toHaveLength(1)
  await tick()
  expect(sent('agent.write-result')).toMatchObject([{ id: 'a' }, { id: 'b' }, { id: 'b' }, { id: 'b' }, { id: 'c' }])
  // 20 appears once although b's result was sent three times, so a retry repeats the write and not
  // the command.
  expect((await getVisionItem(context, 'M-1'))?.updates.map(({ progress }) => progress)).toEqual([10, 20, 30])
  // At the start, and after the two ticks that ran a command.
  expect(sent('agent.write-state')).toHaveLength(3)
})

test('a result that can never be written is given up, and the other commands go on', async () => {
  const { tick } = await startAgent()
  batches = [[report('a', 10), report('b', 20)]]
  // One refusal more than the agent puts up with. It gives up at the third failure, within the
  // third tick, and goes on to b, so the fourth entry is never used.
  refusals = ['a', 'a', 'a', 'a']
  for (let polls = 0; polls < 4; polls++) await tick()
  expect(sent('agent.write-result')).toMatchObject([{ id: 'a' }, { id: 'a' }, { id: 'a' }, { id: 'b' }])
  // Giving up a's result doesn't undo a: both updates are on the item.
  expect((await getVisionItem(context, 'M-1'))?.updates).toHaveLength(2)
})

test('what a stopped agent leaves over is done by the next', async () => {
  const { agent, tick } = await startAgent()
  batches = [[report('a', 10), report('b', 20)]]
  refusals = ['a']
  await tick()
  await agent.stop()
  // Ends the first fake clock, as `startAgent` installs a new one for the next agent.
  vi.useRealTimers()
  const next = await startAgent()
  await next.tick()
  expect(sent('agent.write-result')).toMatchObject([{ id: 'a' }, { id: 'a' }, { id: 'b' }])
  expect((await getVisionItem(context, 'M-1'))?.updates).toHaveLength(2)
})

test('what a closed window leaves over is done by the next one', async () => {
  // This agent is never stopped, as when a window closes without warning. Going back to real
  // timers below merely drops its interval.
  const { tick } = await startAgent()
  batches = [[report('a', 10), report('b', 20)]]
  refusals = ['a']
  await tick()
  vi.useRealTimers()
  // Makes the import below evaluate the module afresh, with none of the first one's variables.
  // What is left over can then come only from the storage that both share.
  vi.resetModules()
  const nextWindow = await import('./file-agent')
  const next = await startAgent(1000, nextWindow.startVisionFileAgent)
  await next.tick()
  expect(sent('agent.write-result')).toMatchObject([{ id: 'a' }, { id: 'a' }, { id: 'b' }])
  expect((await getVisionItem(context, 'M-1'))?.updates).toHaveLength(2)
})

test('the agent asks twice a second at most, and not at all once stopped', async () => {
  // Asks for 100 ms, which the agent raises to its shortest interval of 500. Hence there is no
  // poll at 499 ms and one at 500.
  const { agent, tick } = await startAgent(100)
  await tick(499)
  expect(sent('agent.poll-commands')).toHaveLength(0)
  await tick(1)
  expect(sent('agent.poll-commands')).toHaveLength(1)
  await agent.stop()
  // No interval may outlive `stop`, or a stopped agent would go on taking commands.
  expect(vi.getTimerCount()).toBe(0)
})

/**
 * The capital K shows that the case of the pressed key doesn't matter. Each row overrides only the
 * keys it is about.
 */
const press = { key: 'K', ctrlKey: false, metaKey: false, shiftKey: false, altKey: false }
// Modifiers have to match exactly, so an extra Shift or Alt spoils the match, while Control and
// Command are interchangeable. Spaces and capitals in the combination are ignored, and "Opt" means
// Alt.
test.each([
  ['cmd+k', { ctrlKey: true }, true],
  ['cmd+k', { metaKey: true }, true],
  ['cmd+k', { metaKey: true, shiftKey: true }, false],
  ['escape', { key: 'Escape' }, true],
  ['escape', { key: 'Escape', altKey: true }, false],
  ['Shift + Opt + ArrowDown', { key: 'ArrowDown', shiftKey: true, altKey: true }, true],
])('the hotkey %s meets %j: %s', (combo, keys, matches) => {
  expect(matchHotkey({ ...press, ...keys }, parseHotkey(combo))).toBe(matches)
})
