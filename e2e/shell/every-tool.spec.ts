import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import type { SandboxControl } from '../../sandbox/server/control'
import { proposalPlans } from '../../sandbox/server/routes/projects/proposals/plans'
import { readSshLogin } from '../../sandbox/server/routes/tools/ssh-servers/switches'
import { pluginCategoryLabels } from '../../src/foundation/plugins/labels'
import { accessibilityFindings, clientPage } from '../support/accessibility'
import { button, dialog, openChannel, showSidebar, sidebar } from '../support/locators'
import { expect, press, test } from '../support/phone-in-hand'

/** Every tool, by the folders that the shell lists. */
const tools = [...readFileSync('src/shell/plugins/modules.ts', 'utf8').matchAll(/'\.\/([a-z0-9-]+)\/index'/g)].map(([, id]) => id)
const toolWindows = tools.map((id) => `#app-window?kind=plugin&arg=${id}`)
const half = tools.length / 2
const lists = ['notifications', 'dm', 'calendar', 'mail'].map((kind) => `#app-window?kind=${kind}`)
const views = ['오늘의 업무', '진행 프로젝트', '대기 프로젝트', '제안 프로젝트']

async function settle(page: Page): Promise<void> {
  const client = clientPage(page).locator('body')
  const consent = button(dialog(client), '허용')
  await client.locator('main, [role="alert"]').or(consent).first().waitFor()
  // The one over a video waits for whoever shares it.
  const spinner = client.locator('.spinner:not(video ~ * *)')
  // The question for consent comes once the grant has been looked up.
  await expect(spinner).toHaveCount(0)
  if (!(await consent.isVisible())) return
  await consent.click()
  await expect(consent).toBeHidden()
  await expect(spinner).toHaveCount(0)
}

// A loaded machine takes its time over so many pages.
test.describe.configure({ timeout: 600_000 })

/** The page that stands for a tool on a host that can't run it. */
const unavailable = / — .+ 전용$/

/** What may not be there yet: a stored value, or a conversation's pins. For these 404 is an answer, too. */
const mayBeMissing = /plugin-data\/|\/channels\/[^/]+\/pinned$/

const failures = /(표시|불러오)지 못했습니다|오류가 발생했습니다/

/** Looks at one place after the other, and tells at the end what was wrong with them. */
function inspection(control: SandboxControl, widths: readonly number[], failure = failures) {
  const faults: Record<string, string[]> = {}
  let hasSeenUnavailable = false
  return {
    async look(place: string, page: Page, itsWidths = widths): Promise<void> {
      await settle(page)
      const client = clientPage(page)
      const isUnavailable = await client.getByText(unavailable).isVisible()
      // It is the same for all tools.
      if (isUnavailable && hasSeenUnavailable) return
      hasSeenUnavailable ||= isUnavailable
      for (const width of itsWidths) {
        await page.setViewportSize({ width, height: 844 })
        const found = [...(await client.getByText(failure).allTextContents()), ...(await accessibilityFindings(page))]
        const fits = () => document.documentElement.scrollWidth <= document.documentElement.clientWidth
        await client.waitForFunction(fits, null, { timeout: 15_000 }).catch(() => found.push('wider than the window'))
        if (found.length > 0) faults[`${place} at ${width}`] = found
      }
    },
    async expectNothingFound(): Promise<void> {
      const refused = (await control.requests())
        .filter(({ status, path }) => (status === 404 && !mayBeMissing.test(path)) || (status ?? 0) >= 500)
        .map(({ method, path, status }) => `${status} ${method} ${path}`)
      expect({ faults, refused }).toEqual({ faults: {}, refused: [] })
    },
  }
}

for (const [host, name, widths, failure] of [
  ['web', '한지우', [1440, 390], failures],
  // The server refuses a guest what belongs to the company, and the tools say so.
  ['web', '장서율', [1440, 390], /표시하지 못했습니다|오류가 발생했습니다/],
  // The desktop application is wide at any size.
  ['desktop', '강현우', [1440], failures],
] as const) {
  for (const [part, places] of [
    ['the first tools', toolWindows.slice(0, half)],
    ['the other tools', toolWindows.slice(half)],
    ['the lists', lists],
  ] as const) {
    test(`${name} finds nothing broken in ${part} (${host})`, async ({ signIn, signInOnDesktop, address, control }) => {
      const main = await (host === 'web' ? signIn(name) : signInOnDesktop(name))
      const { look, expectNothingFound } = inspection(control, widths, failure)
      if (places === lists && name !== '장서율') {
        for (const view of views) {
          await main.setViewportSize({ width: 1440, height: 844 })
          await openChannel(main, view)
          await look(view, main)
        }
      }
      // One window for all, which keeps the scripts that they share.
      const window = await main.context().newPage()
      for (const place of places) {
        await window.goto(`${address}/${host}/${place}`)
        await window.reload()
        await look(place, window)
      }
      await expectNothingFound()
    })
  }
}

const channelOfProposal = (wanted: string) => proposalPlans.find(({ lifecycle }) => lifecycle === wanted)?.slug

/** The windows of the desktop application, by address, with their first width. */
const desktopWindows = {
  '#app-window?kind=channel&arg=seongsu-open': 1000,
  '#app-window?kind=project&arg=project-B2417': 1000,
  [`#app-window?kind=proposal&arg=${channelOfProposal('proposal')}`]: 1000,
  [`#app-window?kind=pending&arg=${channelOfProposal('pending')}`]: 1000,
  '#scratchpad': 460,
  '#slide-viewer?deckId=channel-concept': 1280,
  '#niimbot-editor?template_id=1': 1280,
  '#voice-call-launcher': 420,
  '#voice-call-active?room_id=look&invitees=["harin.park"]&invitee_names=["박하린"]': 420,
  '#screen-share-sender?channel_slug=notice': 620,
  '#screen-share-viewer?call_id=look&from_name=박하린': 1040,
  '?mail-ai=1': 480,
  '?display=1': 1440,
  '?signage=1': 1440,
}

/** Windows for something that runs, which the application's host opens when it is asked by the main window. */
const openedByHost: Record<string, [width: number, open: (login: { user: string; password: string }) => Promise<unknown>]> = {
  'a mail': [
    860,
    async () => {
      const account = (await api.mail?.accounts.list())?.[0]?.id ?? ''
      const mail = (await api.mail?.messages.list(account))?.[0]
      await api.mail?.openMessageWindow(account, 'INBOX', mail?.uid ?? 0)
    },
  ],
  'a camera': [
    960,
    async () => {
      const stream = await api.plugin.service('rtsp-player', 'start', { rtsp_url: 'rtsp://192.0.2.34:554/onvif1' })
      await api.plugin.service('rtsp-player', 'open-window', { ...Object(stream), name: '정문' })
    },
  ],
  'several cameras': [
    1200,
    () => {
      const cameras = ['onvif1', 'onvif2'].map((name) => ({ name, rtsp_url: `rtsp://192.0.2.34:554/${name}` }))
      return api.plugin.service('rtsp-player', 'open-grid', { cameras, cols: 2 })
    },
  ],
  'an SSH session': [
    860,
    async ({ user, password }) => {
      const server = { host: 'build', port: 22, label: 'build', cols: 80, rows: 24 }
      return api.ssh?.openInWindow({ ...server, user, auth: { method: 'password', password } })
    },
  ],
  // The promise settles when a region has been chosen.
  'a region to capture': [1440, async () => void api.capture.region.start()],
}

test('강현우 finds nothing broken in any window that the desktop application opens', async ({ signInOnDesktop, address, control }) => {
  const main = await signInOnDesktop('강현우')
  const { look, expectNothingFound } = inspection(control, [])
  const login = await control.turn(readSshLogin)
  for (const [name, [width, open]] of Object.entries(openedByHost)) {
    const [window] = await Promise.all([main.waitForEvent('popup'), main.evaluate(open, login)])
    await look(name, window, [width])
    await window.close()
  }
  const harin = await control.actAs('harin.park')
  await harin.ask('POST', '/messages', { to: ['hyunwoo.kang'], body: '잠깐 볼까요?' })
  await main.frameLocator('iframe[title="알림 팝업"]').getByText('잠깐 볼까요?').waitFor()
  await look('a notice', main, [1440])
  const window = await main.context().newPage()
  for (const [place, width] of Object.entries(desktopWindows)) {
    await window.goto('about:blank')
    await window.goto(`${address}/desktop/${place}`)
    await look(place, window, [width])
  }
  await expectNothingFound()
})

test('한지우 finds nothing broken in any tool or tab of the phone', async ({ device, control }) => {
  const { page, app, signIn } = device
  const { look, expectNothingFound } = inspection(control, [390])
  await signIn('한지우')
  await press(page, '허용')
  for (const tab of ['스레드', '캘린더', '오늘의 업무']) {
    await app.getByRole('navigation', { name: '주요 화면' }).getByRole('button', { name: tab }).click()
    await look(tab, page)
  }
  await showSidebar(app)
  await button(sidebar(app), '플러그인').click()
  const menu = sidebar(app)
    .locator('div', { has: button(app, '플러그인 마켓') })
    .last()
  const entries = menu.locator('[data-scenario-target]')
  for (const label of Object.values(pluginCategoryLabels)) {
    const category = button(menu, label)
    if (!(await category.isVisible())) continue
    await category.click()
    for (const entry of await entries.evaluateAll((elements) => elements.map((element) => element.getAttribute('data-scenario-target')))) {
      await menu.locator(`[data-scenario-target="${entry}"]`).click()
      await look(String(entry), page)
      // Some tools begin with their help.
      if (await dialog(app).isVisible()) await press(page, '뒤로')
      await expect(dialog(app)).toBeHidden()
      await press(page, '뒤로')
      await menu.waitFor()
    }
  }
  await expectNothingFound()
})
