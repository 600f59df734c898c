/*
 * Measures the signage console with much data, then a screen through 10,000 changes. The console
 * is given prepared displays, assets and rules as answers, while the screen plays a playlist
 * created through `ask` and assigned to its registered display. The parts run one after the other,
 * and the console closes its context at the end, so that it does not run beside the screen.
 * `mediaAlive` finally counts in the browser's heap, where elements outside the document show up
 * too.
 */
import type { Page } from '@playwright/test'
import { onScreen, openConsole, openTab, signageOffice, switchToSignage } from '../../e2e/signage/signage-windows'
import { button } from '../../e2e/support/locators'
import { median } from '../figures'
import type { Scene } from '../scene'
import type { Stage } from '../stage/stage'

const unassigned = { kind: 'none', playlist_id: null, schedule_id: null }
const numbered = <Item>(count: number, make: (n: number) => Item) => Array.from({ length: count }, (_, n) => make(n))

/**
 * Every twentieth display is offline, from n = 0 on: 50 of the 1,000.
 */
const displays = numbered(1000, (n) => ({
  _id: `d${n}`,
  device_id: `player-${n}`,
  name: `전시관 ${n}번 화면`,
  location: '로비',
  region: '서울',
  tags: ['입구', '세로'],
  assignment: unassigned,
  online: n % 20 > 0,
  status: { app_version: '2.5.1', last_heartbeat_at: new Date().toISOString(), screen_w: 1920, screen_h: 1080 },
  current_asset: { url: '/uploads/poster-a.webp', thumb_url: '/uploads/poster-a.small.webp', type: 'image' },
}))

const assets = numbered(300, (n) => {
  const isVideo = n % 3 === 0
  // Each has an address of its own, as real files have.
  const url = `/uploads/${isVideo ? 'entrance-loop.webm' : 'poster-b.webp'}?n=${n}`
  return { _id: `a${n}`, title: `콘텐츠 ${n}`, type: isVideo ? 'video' : 'image', url, size: 80_000, default_dwell_sec: 8, tags: [] }
})

/**
 * Seven blocks share a start, one for each day, then the start moves on by an hour. For n = 100
 * that is day 2 from 14:00 to 16:00. The remainder of 22 keeps the last start at 21:00 and its end
 * at 23:00, within the day.
 */
const rules = numbered(200, (n) => {
  const start = Math.floor(n / 7) % 22
  const hour = (value: number) => `${String(value).padStart(2, '0')}:00`
  return { id: `b${n}`, label: '', days: [n % 7], start: hour(start), end: hour(start + 2), playlist_id: 'busan', priority: 0 }
})

/** A large console, and a screen that has been on for a day. */
export const scene: Scene = {
  timeoutMs: 15 * 60_000,
  async play(stage) {
    await playConsole(stage)
    await playScreen(stage)
  },
}

async function playConsole({ signIn, answer, figure, screenshot }: Stage) {
  const { page, ...probes } = await signIn('박하린')
  // The answers are set before the console opens, which may already send such requests.
  await answer(page, /\/signage\/displays$/, { items: displays, facets: { tags: ['입구'], regions: ['서울'] }, summary: { total: 1000 } })
  await answer(page, /\/signage\/assets\?/, { items: assets })
  await answer(page, /\/signage\/schedules$/, { items: [{ _id: 's', name: '한 주', rules }] })
  await openConsole(page, '그룹')

  const firstCard = { selector: '[aria-label="디스플레이 목록"] article', text: '전시관 0번' }
  const shown = await probes.paintAfterAnswer(/\/signage\/displays$/, () => openTab(page, '디스플레이'), firstCard)
  figure('1,000 displays after their answer, ms', shown, { atMost: 1000 })
  await screenshot(page, 'signage-displays')
  await page.getByPlaceholder('이름·위치 검색').click()
  const keys: number[] = []
  for (const letter of '전시관 9') keys.push(await probes.paintAfterInput(() => page.keyboard.type(letter)))
  figure('key in the filter, ms', median(keys), { atMost: 100 })
  await button(page, '필터 해제').click()
  // The refresh counts as over once its button is enabled again.
  const refresh = await probes.smoothness(async () => {
    await button(page, '새로고침').click()
    await page.getByRole('button', { name: '새로고침', disabled: false }).waitFor()
  })
  figure('longest task of a refresh, ms', refresh.longestTaskMs, { atMost: 100 })

  const firstAsset = { selector: '[aria-label="콘텐츠 목록"] article', text: '콘텐츠 0' }
  const library = await probes.paintAfterAnswer(/\/signage\/assets/, () => openTab(page, '콘텐츠'), firstAsset)
  figure('300 assets after their answer, ms', library, { atMost: 1000 })
  figure('thumbnails on the page', await page.locator('article :is(img, video)').count(), { atMost: 80 })

  await openTab(page, '스케줄')
  // A block from 12:00 exists on each day, made by n = 84 to 90.
  await page.getByRole('button', { name: /^수 12:00/ }).hover()
  await page.mouse.down()
  // 120 small moves back and forth with the button held; the release stays outside the
  // measurement.
  const dragging = await probes.smoothness(async () => {
    for (const x of [1300, 500, 1000]) await page.mouse.move(x, 300 + x / 4, { steps: 40 })
  })
  figure('frames dropped while dragging among 200 blocks, %', dragging.droppedPercent, { atMost: 5 })
  await page.mouse.up()

  // It begins and ends on the schedules, so what remains comes from the visit to the displays.
  const left = await probes.leftRunning(async () => {
    await openTab(page, '디스플레이')
    await button(page, '설정 · 편성').first().waitFor()
    await openTab(page, '스케줄')
    await page.getByRole('region', { name: '주간 편성' }).waitFor()
  })
  figure('timers and listeners left after the displays', left.timers + left.listeners, { atMost: 0 })
  await page.context().close()
}

const changes = 10_000

async function playScreen({ signIn, control, figure }: Stage) {
  const { page: screen, ...probes } = await signIn('한지우')
  const { ask, registeredDisplay } = await signageOffice(control)
  // The video comes first, at n = 0; the other nine rotate through the pictures, so n = 1 is
  // `poster-b` and n = 3 is `poster-a`.
  const items = numbered(10, (n) => ({ asset_id: n === 0 ? 'entrance-loop' : ['poster-a', 'poster-b', 'pier-dusk'][n % 3], dwell_sec: 1 }))
  const playlist = await ask('POST', '/playlists', { name: '하루', items })
  await switchToSignage(screen)
  const { _id, device_id } = await registeredDisplay()
  await ask('PATCH', `/displays/${_id}`, { assignment: { kind: 'playlist', playlist_id: playlist._id } })
  await screen.clock.fastForward(30_000)
  await onScreen(screen).waitFor()

  // The clock ends a video too, ten seconds after its start.
  const play = async (count: number) => {
    // `change` starts at 0 in each call and has to meet the video there, so counts must be
    // multiples of ten: 100 and 9,900 here. Ten changes take 19 seconds of the page's clock.
    for (let change = 0; change < count; change++) await screen.clock.runFor(change % 10 === 0 ? 10_000 : 1000)
  }
  await play(100)
  const early = await probes.heapMiB()
  await play(changes - 100)
  figure('heap grown over 10,000 changes, MiB', (await probes.heapMiB()) - early, { atMost: 5 })
  const { total_plays } = await ask('GET', `/reports/proof-of-play?device_id=${device_id}`)
  figure('showings reported', total_plays, { atLeast: changes * 0.9 })
  figure('media elements alive', await mediaAlive(screen), { atMost: 3 })
}

/**
 * Collects garbage first, so that elements nothing holds any longer drop out, then asks the heap
 * for the objects that inherit from the media prototype.
 */
async function mediaAlive(page: Page): Promise<number> {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('HeapProfiler.collectGarbage')
  const { result } = await devtools.send('Runtime.evaluate', { expression: 'HTMLMediaElement.prototype' })
  const { objects } = await devtools.send('Runtime.queryObjects', { prototypeObjectId: result.objectId ?? '' })
  // Here `this` is the array of found objects. The prototypes have to be dropped before `src` is
  // read, as its getter throws on them; elements without a source are not counted.
  const { result: count } = await devtools.send('Runtime.callFunctionOn', {
    objectId: objects.objectId,
    // The query also finds the prototypes of audio and video, which are no elements.
    functionDeclaration: 'function () { return this.filter((media) => !Object.hasOwn(media, "constructor") && media.src).length }',
    returnByValue: true,
  })
  return Number(count.value)
}
