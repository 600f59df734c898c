/*
 * Follows signage from the console or the server to a second person's device that has been turned
 * into a screen. The device's clock is installed when it is switched over, and passPoll moves it
 * forward so that the player asks the server again; changes are made first and looked for after
 * that step. Showings are noted inside the page itself and later compared with the server's
 * report, which leaves out the one cut short at the end. The first test arranges everything by
 * hand in the console, the other two through signageOffice.
 */
import type { Page } from '@playwright/test'
import { dayMs, seoulDay } from '../../sandbox/server/company/seoul-time'
import { button, dialog, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { onScreen, openConsole, openTab, passPoll, signageOffice, switchToSignage } from './signage-windows'

const file = (name: string) => `sandbox/people/files/${name}`

/** Notes each showing as it begins, until the screen is a messenger again. */
async function countShowings(screen: Page): Promise<() => Promise<string[]>> {
  // Has to run before the first picture appears, because the observer reports only what is added
  // from then on.
  await screen.getByRole('main').evaluate((player) => {
    const showings: string[] = []
    const note = (node: Node) => {
      // A media element may arrive inside a larger piece, so the added node and its descendants
      // are both looked through. Text nodes are passed over.
      for (const media of node instanceof Element ? [node, ...node.querySelectorAll('*')] : []) {
        // The hidden ones are loaded ahead and are not showings. Only insertions are watched, so
        // an element that merely loses the class later is not noted.
        if (/^(IMG|VIDEO)$/.test(media.tagName) && !media.classList.contains('hidden')) showings.push(media.tagName)
      }
    }
    const observer = new MutationObserver((changes) => {
      for (const node of changes.flatMap(({ addedNodes }) => [...addedNodes])) note(node)
    })
    observer.observe(player, { childList: true, subtree: true })
    // The window holds the same array that the observer fills. It can still be read after the
    // player is gone, as long as the page is not loaded anew.
    Object.assign(window, { showings })
  })
  return () => screen.evaluate(() => Reflect.get(window, 'showings'))
}

test('what is uploaded and arranged in the console plays on a new screen, and the report counts its showings', async ({
  signIn,
  control,
}) => {
  const [office, screen] = await Promise.all([signIn('박하린'), signIn('한지우')])
  const { registeredDisplay } = await signageOffice(control)
  await switchToSignage(screen, '세로')
  // It registers itself and asks what to play at the same time, and either may arrive first.
  const { device_id } = await registeredDisplay()
  // The first question may have come before the registration; a second one is sure to come after
  // it.
  await passPoll(screen)
  await expect(screen.getByText('편성된 콘텐츠를 기다리는 중입니다')).toBeVisible()

  await openConsole(office, '콘텐츠')
  const [chooser] = await Promise.all([office.waitForEvent('filechooser'), button(office, '업로드').click()])
  // The PDF is turned down by name, and the two media files chosen with it are uploaded all the
  // same.
  await chooser.setFiles([file('quote.pdf'), file('poster-a.webp'), file('entrance-loop.webm')])
  await expect(toast(office, 'quote.pdf: 이미지/동영상만 업로드할 수 있습니다')).toBeVisible()
  await expect(toast(office, "'entrance-loop' 등록됨")).toBeVisible()
  await expect(office.getByRole('article', { name: 'entrance-loop' })).toContainText('78 KB · 4초')

  await openTab(office, '플레이리스트')
  await button(office, '새 플레이리스트').click()
  await dialog(office, '새 플레이리스트').getByLabel('이름').fill('로비')
  await button(dialog(office), '만들기').click()
  await expect(office.getByText('항목이 없습니다')).toBeVisible()
  await button(office, '콘텐츠 추가').click()
  // The order of choosing becomes the order of playing, hence the video before the picture in the
  // showings below.
  for (const title of ['entrance-loop', 'poster-a']) await dialog(office, '콘텐츠 추가').getByRole('button', { name: title }).click()
  await button(dialog(office), '2개 추가').click()
  await office.getByRole('listitem', { name: 'poster-a' }).getByLabel('노출시간(초)').fill('2')
  await button(office, '저장').click()
  await expect(toast(office, '편성 저장됨')).toBeVisible()

  await openTab(office, '디스플레이')
  const card = office.getByRole('article', { name: '(이름 없음)' })
  await office.getByRole('combobox', { name: '지역' }).selectOption('전체 지역')
  await office.getByPlaceholder('이름·위치 검색').fill(' ')
  await office.getByRole('group', { name: '디스플레이 목록' }).hover()
  // The new screen may be far down a list that renders only some of its rows. Each round scrolls
  // further and looks for half a second, then tries again.
  await expect(async () => {
    await office.mouse.wheel(0, 4000)
    await expect(card).toBeVisible({ timeout: 500 })
  }).toPass()
  await expect(card).toContainText('온라인')
  await button(card, '설정 · 편성').click()
  const form = dialog(office, '디스플레이 설정')
  await form.getByLabel('이름').fill('1층 로비')
  await form.getByRole('tab', { name: '플레이리스트' }).click()
  await form.getByRole('combobox', { name: '플레이리스트' }).selectOption('로비')
  await button(form, '저장').click()
  // It closes once the server has answered.
  await expect(form).toBeHidden()

  // The playlist is assigned, but the screen has not asked again, so even its first showing will
  // be counted.
  const showings = await countShowings(screen)
  await passPoll(screen)
  await expect(onScreen(screen)).toHaveJSProperty('tagName', 'VIDEO')
  // Its name came from the console; how it hangs is still its own setting.
  await expect(onScreen(screen)).toHaveJSProperty('offsetHeight', 1440)
  // Proves that the video is running and not just standing there. When the picture has its turn
  // the value is 0, and the poll looks again.
  await expect
    .poll(() => onScreen(screen).evaluate((video) => (video instanceof HTMLVideoElement ? video.currentTime : 0)))
    .toBeGreaterThan(1)
  // Five showings of two items take the player past the end of the list and round to its
  // beginning.
  await expect.poll(async () => (await showings()).length, { timeout: 30_000 }).toBeGreaterThan(4)

  await screen.keyboard.press('Control+Shift+D')
  await button(dialog(screen), '종료').click()
  await expect(screen.getByText('공지사항').first()).toBeVisible()
  // Read after the player has closed, so that the list can no longer grow while it is compared
  // with the report.
  const seen = await showings()
  expect(seen.slice(0, 4)).toEqual(['VIDEO', 'IMG', 'VIDEO', 'IMG'])

  await openTab(office, '재생 리포트')
  // The screen's clock has been put forward, perhaps beyond midnight.
  await office.getByLabel('종료일').fill(seoulDay(Date.now() + dayMs))
  await office.getByRole('combobox', { name: '디스플레이' }).selectOption(device_id)
  const total = office.getByText('총 노출 횟수').locator('..')
  // What the screen sends as it closes may still be on its way.
  await expect(async () => {
    // The query is repeated because the report fills up late. With five showings seen, it has to
    // settle at four.
    await button(office, '조회').click()
    // The last one was cut short.
    await expect(total).toHaveText(`총 노출 횟수${seen.length - 1}`, { timeout: 1000 })
  }).toPass({ timeout: 30_000 })
})

test('a screen follows its group, its schedule to the minute, and a campaign until that ends', async ({ signIn, control }) => {
  const { ask, playlistOf, registeredDisplay } = await signageOffice(control)
  // A Wednesday, which is day 3 of the rule below. The clock is set before the device signs in,
  // and all later times are on the same day.
  await control.setClock('2031-03-12T09:00:00+09:00')
  const screen = await signIn('한지우')
  await switchToSignage(screen)
  const path = `/displays/${(await registeredDisplay())._id}`
  // Lets the screen ask again and then checks the file on show by the end of its name.
  const shows = async (name: string) => {
    await passPoll(screen)
    await expect(onScreen(screen)).toHaveAttribute('src', new RegExp(`/${name}\\.webp`))
  }

  const [group, playlist] = await Promise.all([ask('POST', '/groups', { name: '로비' }), playlistOf('pier-dusk')])
  await ask('PATCH', `/groups/${group._id}`, { assignment: { kind: 'playlist', playlist_id: playlist } })
  // The screen has no assignment of its own yet, so what it plays comes from the group.
  await ask('PATCH', path, { group_id: group._id })
  await shows('pier-dusk')

  const [morning, usual, special] = await Promise.all([playlistOf('misty-morning'), playlistOf('floor-plan'), playlistOf('poster-b')])
  const schedule = await ask('POST', '/schedules', { name: '하루', default_playlist_id: usual })
  const rule = { id: 'b1', label: '', days: [3], start: '08:00', end: '10:00', playlist_id: morning, priority: 0 }
  await ask('PATCH', `/schedules/${schedule._id}`, { ...schedule, rules: [rule] })
  // The screen stays in the group, but its own assignment now comes first. At 09:00 the rule from
  // 08:00 to 10:00 holds.
  await ask('PATCH', path, { assignment: { kind: 'schedule', schedule_id: schedule._id } })
  await shows('misty-morning')
  // The end of a rule no longer belongs to it: at 10:00 sharp the schedule's default playlist
  // takes over.
  await control.setClock('2031-03-12T10:00:00+09:00')
  await shows('floor-plan')

  // The campaign reaches the screen through its group and goes before the schedule that the screen
  // has itself.
  const target = { kind: 'groups', group_ids: [group._id] }
  await ask('POST', '/campaigns', { name: '특별전', playlist_id: special, target, end_at: '2031-03-12T11:00:00+09:00' })
  await shows('poster-b')
  // At its very end the campaign is over, and the screen falls back to the schedule's default, not
  // to the group's playlist.
  await control.setClock('2031-03-12T11:00:00+09:00')
  await shows('floor-plan')
  await ask('PATCH', path, { orientation: 'portrait' })
  await passPoll(screen)
  // The bounding box counts the rotation and offsetHeight does not. The picture is laid out 1440
  // high and turned by a quarter, so it takes up 900 on the upright page.
  await expect.poll(() => onScreen(screen).evaluate((picture) => picture.getBoundingClientRect().height)).toBe(900)
  await expect.poll(() => onScreen(screen).evaluate((picture) => (picture instanceof HTMLElement ? picture.offsetHeight : 0))).toBe(1440)
})

test('without the server the loaded media go on, and every showing arrives once afterwards', async ({ signIn, control }) => {
  const { ask, registeredDisplay } = await signageOffice(control)
  const screen = await signIn('한지우')
  await switchToSignage(screen)
  const { _id, device_id } = await registeredDisplay()
  const item = (asset_id: string) => ({ asset_id, dwell_sec: 1, transition: 'fade', enabled: true })
  const playlist = await ask('POST', '/playlists', { name: '로비', items: [item('poster-a'), item('entrance-loop')] })
  await ask('PATCH', `/displays/${_id}`, { assignment: { kind: 'playlist', playlist_id: playlist._id } })
  const showings = await countShowings(screen)
  await passPoll(screen)
  // A third showing means that both items have had their turn, so both are loaded before the
  // network goes.
  await expect.poll(async () => (await showings()).length, { timeout: 30_000 }).toBeGreaterThan(2)

  const network = await control.takeNetwork('jiwoo.han')
  // The question that now fails is what makes the offline badge appear.
  await passPoll(screen)
  const badge = screen.getByText('오프라인 — 캐시 재생 중')
  await expect(badge).toBeVisible()
  const before = (await showings()).length
  // At least three more showings without the server, which cannot come from one item alone.
  await expect.poll(async () => (await showings()).length, { timeout: 30_000 }).toBeGreaterThan(before + 2)
  await expect
    .poll(() => screen.locator('main video:visible').evaluateAll(([video]) => (video instanceof HTMLVideoElement ? video.currentTime : 0)))
    .toBeGreaterThan(1)

  await network.giveBack()
  await passPoll(screen)
  await expect(badge).toBeHidden()
  await screen.keyboard.press('Control+Shift+D')
  await button(dialog(screen), '종료').click()
  await expect(screen.getByText('공지사항').first()).toBeVisible()
  const seen = (await showings()).length
  // An exact number: a showing lost offline would leave it short, and one sent twice would
  // overshoot. With nine seen, eight are due, as closing the player cut off the last.
  await expect.poll(async () => (await ask('GET', `/reports/proof-of-play?device_id=${device_id}`)).total_plays).toBe(seen - 1)
})
