/*
 * Points the bench's probes at a small page whose faults are known, and checks that they report
 * them. Its script keeps the main thread busy for 120 ms at a time or leaves a fixed set of things
 * behind. Both tests open the page through openFaultyTool, which sets the probes up before the
 * page loads.
 */
import { expect, type Page, test } from '@playwright/test'
import { pageProbesScript } from '../../bench/stage/page-probes'
import { attachProbes } from '../../bench/stage/probes'

/** Slow and leaky on purpose: a probe that finds nothing here would praise any tool. */
const faultyTool = `
  <script>
    const work = (ms) => { for (const end = performance.now() + ms; performance.now() < end; ); }
    async function load() { await (await fetch('/rows')).text(); work(120); document.querySelector('p').textContent = 'row' }
    function leak() {
      setInterval(() => {}, 1000); clearTimeout(setTimeout(() => {}, 60000)); setTimeout(() => {}, 0)
      addEventListener('resize', () => {})
      new WebSocket('ws://tool.test/')
      URL.createObjectURL(new Blob()); URL.revokeObjectURL(URL.createObjectURL(new Blob()))
    }
  </script>
  <input oninput="work(120)"><button onclick="load()">load</button><button onclick="leak()">leak</button><p></p>`

/**
 * The init script and both routes have to be in place before goto, so that the probes run ahead of
 * the page's own script. The route answers any path on the host, so /rows returns the same HTML as
 * the page.
 */
async function openFaultyTool(page: Page) {
  await page.addInitScript(pageProbesScript)
  await page.route('http://tool.test/*', (route) => route.fulfill({ contentType: 'text/html', body: faultyTool }))
  await page.routeWebSocket('ws://tool.test/', () => {})
  await page.goto('http://tool.test/')
  return attachProbes(page, 1)
}

test("the bench's probes find slow work", async ({ page }) => {
  const probes = await openFaultyTool(page)
  const load = () => page.getByRole('button', { name: 'load' }).click()
  const row = { selector: 'p', text: 'row' }
  // The page is busy for 120 ms between answer and text; 115 leaves a little room for the clocks.
  expect(await probes.paintAfterAnswer(/rows/, load, row)).toBeGreaterThan(115)
  // The row from the first load is still there, so waiting for it would measure nothing.
  await expect(probes.paintAfterAnswer(/rows/, load, row)).rejects.toThrow('Already on the screen')
  expect(await probes.traffic(load, /rows/, 300)).toEqual({ requests: 1, kib: Buffer.byteLength(faultyTool) / 1024 })

  const type = () => page.getByRole('textbox').press('a')
  expect(await probes.paintAfterInput(type)).toBeGreaterThan(115)
  // insertText sends an input event without any key events, and the probe has to notice that too.
  expect(await probes.paintAfterInput(() => page.keyboard.insertText('가'))).toBeGreaterThan(115)
  const { longestTaskMs, droppedPercent } = await probes.smoothness(type)
  expect(longestTaskMs).toBeGreaterThan(115)
  expect(droppedPercent).toBeGreaterThan(0)
})

test("the bench's probes find what is left running, and only that", async ({ page }) => {
  const probes = await openFaultyTool(page)
  const leak = () => page.getByRole('button', { name: 'leak' }).click()
  await leak()
  // Of the three timers a click starts, one is cleared and one has fired, which leaves the
  // interval. One of the two object URLs is revoked. What the click before the measurement left
  // behind must not be counted.
  expect(await probes.leftRunning(leak, 300)).toEqual({ timers: 1, listeners: 1, sockets: 1, objectUrls: 1, frames: 0 })
})
