/*
 * Calls the host's model and the local server straight from the page, without the assistant's
 * interface. Each door is given a different answer, so the text that comes back tells which one
 * replied.
 */
import { modelLoadMs } from '../../sandbox/desktop/namespaces/webllm/process'
import { localServerAddress, planAnswer, setGpu } from '../../sandbox/server/model/switches'
import { expect, test } from '../support/people'

test("a desktop window reaches the host's model and the local model server", async ({ signInOnDesktop, control }) => {
  const page = await signInOnDesktop('한지우')
  await control.turn(planAnswer, { door: 'webllm', text: '기기에서' })
  await control.turn(planAnswer, { door: 'local-server', text: '서버에서' })

  // Left pending on purpose: the answer needs a loaded model, and loading waits for the clock that
  // the test moves below.
  const onDevice = page.evaluate(async () => {
    const [modelId = ''] = (await api.webllm?.available())?.models ?? []
    return api.webllm?.generate({ modelId, system: '', user: '어디서?' })
  })
  // The load must have begun before the clock moves, or the advance would pass before there is
  // anything to finish.
  await expect.poll(() => page.evaluate(() => api.webllm?.status())).not.toMatchObject({ phase: 'idle' })
  await control.advanceClock(modelLoadMs)
  expect(await onDevice).toMatchObject({ ok: true, text: '기기에서' })

  // Another origin and a JSON body: the browser sends a preflight request first.
  const fromServer = page.evaluate(
    async (address) => {
      const body = JSON.stringify({ model: 'sandbox:latest', stream: false, messages: [{ role: 'user', content: '어디서?' }] })
      return (await fetch(`${address}/api/chat`, { method: 'POST', headers: { 'content-type': 'application/json' }, body })).json()
    },
    await control.turn(localServerAddress),
  )
  expect(await fromServer).toMatchObject({ message: { content: '서버에서' } })

  // Changed after both answers, as the first of them needs the model on the device.
  await control.turn(setGpu, { present: false })
  expect(await page.evaluate(() => api.webllm?.available())).toMatchObject({ gpu: false })
})
