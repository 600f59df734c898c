import type { Page } from '@playwright/test'
import { cameraLoad } from '../../sandbox/server/routes/devices/cameras'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, messageRow, openChannel, openTool, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { cameraRow, expectMoving, frameNumber, openCameraTool, playBy, playStream, streamCard } from './camera-windows'

const channel = '성수 플래그십 오픈'

test('a new camera plays with its login, and is paused, photographed and recorded', async ({ signInOnDesktop, control }) => {
  const tool = await openCameraTool(await signInOnDesktop('한지우'))
  await button(tool, '카메라 추가').click()
  await button(tool, '저장').click()
  const refusal = toast(tool, /이름을 입력하세요\s+첫 번째 스트림 URL 을 입력하세요/)
  await expect(refusal).toBeVisible()
  await tool.getByLabel('이름').fill('현관')
  await tool.getByLabel('사용자').fill('viewer')
  await tool.getByLabel('비밀번호').fill('wrong')
  await tool.getByLabel('URL').fill('rtsp://192.0.2.31:554/onvif1')
  await expectAccessible(tool)
  await button(tool, '저장').click()
  await expect(refusal).toBeHidden()
  const refused = await playStream(tool, 'Main')
  await expect(refused.getByRole('alert')).toHaveText('ffmpeg 종료: 401 Unauthorized')
  await refused.close()
  const streamIds = () =>
    tool.evaluate(() =>
      api.plugin.storage.sqlQuery('rtsp-player', "SELECT json_extract(streams, '$[0].id') AS id FROM cameras WHERE name = '현관'"),
    )
  const ownId = await streamIds()
  expect(ownId).not.toEqual([{ id: 'main' }])
  await expect(cameraRow(tool, '현관').getByLabel('재생 중')).toBeHidden()

  await button(tool, '편집').click()
  await tool.getByLabel('비밀번호').fill('front-door')
  for (const leave of [
    () => tool.keyboard.press('Escape'),
    () => button(tool.getByRole('region', { name: '현관 편집' }), '닫기').click(),
  ]) {
    await leave()
    await button(dialog(tool, '저장하지 않은 변경이 있습니다. 닫을까요?'), '취소').click()
    await expect(dialog(tool)).toBeHidden()
  }
  await button(tool, '저장').click()
  const player = await playStream(tool, 'Main')
  await expect(player.getByText('LIVE')).toBeVisible({ timeout: 20_000 })
  await expectMoving(player)
  await expect(cameraRow(tool, '현관').getByLabel('재생 중')).toBeVisible()
  await button(player, '녹화 시작').click()
  await expect(player.getByText('REC', { exact: true })).toBeVisible()

  await button(player, '일시정지').click()
  const frozen = await frameNumber(player)
  await button(player, '스냅샷').click()
  await expect(player.getByRole('status')).toHaveText(/^저장됨 — 현관 · Main-.*\.png$/)
  expect(await frameNumber(player)).toBe(frozen)
  await button(player, '재생').click()
  await expectMoving(player)
  // Its recording ends with the window.
  await player.close()
  await expect(cameraRow(tool, '현관').getByLabel('재생 중')).toBeHidden()
  await expect.poll(() => control.turn(cameraLoad)).toEqual({ sessions: 0, connections: 0 })

  await button(tool, '새로고침').click()
  const recordings = tool.getByRole('list', { name: '녹화 파일' }).getByRole('listitem')
  await expect(recordings).toHaveText(/^현관 · Main .*\.mp4.*[KM]B · /)
  await button(recordings, '재생').click()
  await expectMoving(tool.getByRole('region', { name: /^현관 · Main/ }))
  await button(recordings, '삭제').click()
  await button(dialog(tool, '파일 삭제'), '삭제').click()
  await expect(tool.getByText('이 카메라의 녹화 파일이 없습니다')).toBeVisible()

  expect(await streamIds()).toEqual(ownId)
  const stored = await tool.evaluate(() => api.plugin.storage.sqlQuery('rtsp-player', "SELECT * FROM cameras WHERE name = '현관'"))
  expect(JSON.stringify(stored)).not.toContain('front-door')
})

test('each kind of stream shows a moving picture', async ({ signInOnDesktop }) => {
  const tool = await openCameraTool(await signInOnDesktop('한지우'))
  for (const [camera, stream] of [
    ['지하 주차장', 'MJPEG'],
    ['지하 주차장', 'HLS'],
    ['선착장', 'Live'],
    ['옥상', 'Live'],
  ] as const) {
    await cameraRow(tool, camera).getByRole('button').click()
    const player = await playStream(tool, stream)
    await expect(player.getByText('PLAY')).toBeVisible({ timeout: 30_000 })
    await expectMoving(player)
    await player.close()
  }

  await cameraRow(tool, '지하 주차장').getByRole('button').click()
  await button(tool, '편집').click()
  await button(tool, '스트림 추가').click()
  const added = tool.getByRole('list', { name: '스트림 프로파일' }).getByRole('listitem').last()
  await added.getByLabel('프로토콜').selectOption('로컬 파일')
  await button(added, '찾기').click()
  await expect(added.getByLabel('URL')).toHaveValue(/\.mp4$/)
  await button(tool, '저장').click()
  await expectMoving(await playStream(tool, 'Stream 4'))
})

test('a grid shows what it can, and a colleague plays the card of a camera', async ({ signInOnDesktop, control }) => {
  const [jiwoo, harin] = await Promise.all([signInOnDesktop('한지우'), signInOnDesktop('박하린')])
  const tool = await openCameraTool(jiwoo)
  const [grid] = await Promise.all([
    playBy(button(tool, '3×3 분할 화면 — 첫 9 카메라')),
    expect(toast(tool, '3개 카메라 grid 열림')).toBeVisible(),
  ])
  for (const camera of ['정문', '지하 주차장']) await expectMoving(grid.getByRole('listitem', { name: camera }))
  await expect(grid.getByRole('listitem', { name: '로비' })).toContainText('연결 중')
  await grid.close()
  await expect.poll(() => control.turn(cameraLoad)).toEqual({ sessions: 0, connections: 0 })

  await cameraRow(tool, '정문').getByRole('button').click()
  await button(streamCard(tool, 'Sub'), '채널').click()
  const picker = dialog(tool, '카메라 채널 등록')
  await expect(picker).toContainText('정문.jpg')
  await picker.getByPlaceholder('채널 검색…').fill(channel)
  await picker.getByRole('option', { name: channel }).click()
  await button(picker, '보내기').click()
  await expect(toast(tool, "'정문' 카메라를 채널에 등록했습니다")).toBeVisible()

  await openChannel(harin, channel)
  const player = await playBy(messageRow(harin, '정문 · Sub').getByRole('button', { name: /정문 · Sub/ }))
  await expect(player.getByText('LIVE')).toBeVisible({ timeout: 20_000 })
  await expectMoving(player)
})

test('a half-filled form is there again after another camera, "+" and a reload, without its login on the device', async ({
  signInOnDesktop,
}) => {
  const tool = await openCameraTool(await signInOnDesktop('한지우'))
  const notice = tool.getByText('저장하지 않은 변경이 있습니다', { exact: true })
  await button(tool, '카메라 추가').click()
  await tool.getByLabel('이름').fill('창고')
  await tool.getByLabel('URL').fill('rtsp://viewer:unseen@192.0.2.31:554/onvif1')
  await cameraRow(tool, '정문').getByRole('button').click()
  await button(tool, '편집').click()
  await tool.getByLabel('메모').fill('렌즈 교체')
  await button(tool, '카메라 추가').click()
  await expect(notice).toBeVisible()
  await expect(tool.getByLabel('이름')).toHaveValue('창고')
  await expect(tool.getByLabel('URL')).toHaveValue('rtsp://viewer:unseen@192.0.2.31:554/onvif1')
  expect(await tool.evaluate(() => JSON.stringify({ ...localStorage }))).not.toContain('unseen')

  await tool.reload()
  await button(tool, '카메라 추가').click()
  await expect(tool.getByLabel('URL')).toHaveValue('rtsp://192.0.2.31:554/onvif1')
  await button(tool, '변경 버리기').click()
  await expect(tool.getByLabel('이름')).toHaveValue('')
  await cameraRow(tool, '정문').getByRole('button').click()
  await button(tool, '편집').click()
  await expect(tool.getByLabel('메모')).toHaveValue('렌즈 교체')
  await button(tool, '저장').click()
  await expect(tool.getByRole('blockquote')).toHaveText('렌즈 교체')
  await button(tool, '편집').click()
  await expect(tool.getByLabel('메모')).toHaveValue('렌즈 교체')
  await expect(notice).toBeHidden()
})

test('a stream that has ended says so, and a recording can be stopped after the tool was closed', async ({ signInOnDesktop }) => {
  const main = await signInOnDesktop('한지우')
  const tool = await openCameraTool(main)
  await cameraRow(tool, '정문').getByRole('button').click()
  const player = await playStream(tool, 'Main')
  await expect(player.getByText('LIVE')).toBeVisible({ timeout: 20_000 })
  await button(streamCard(tool, 'Main'), '중지').click()
  await expect(player.getByText('종료됨')).toBeVisible()
  await expect(player.getByText('LIVE')).toBeHidden()

  await button(streamCard(tool, 'Sub'), '녹화').click()
  await expect(toast(tool, /^녹화 시작/)).toBeVisible()
  await tool.close()
  const [reopened] = await Promise.all([main.waitForEvent('popup'), openTool(main, 'RTSP 플레이어')])
  await cameraRow(reopened, '정문').getByRole('button').click()
  await button(streamCard(reopened, 'Sub'), '녹화 중').click()
  await expect(toast(reopened, "'정문 · Sub' 녹화 중지")).toBeVisible()
  const recorded = () => reopened.evaluate(() => api.plugin.service('rtsp-player', 'record-files', { camera_name: '정문' }))
  expect(await recorded()).toEqual(await recorded())
  await expect(button(streamCard(reopened, 'Sub'), '녹화')).toBeVisible()
})

test('a camera that was changed on another device meanwhile keeps that change', async ({ signInOnDesktop }) => {
  const [office, home] = await Promise.all([signInOnDesktop('한지우'), signInOnDesktop('한지우')])
  const tool = await openCameraTool(office)
  const change = async (page: Page, field: string, text: string) => {
    await button(page, '편집').click()
    await page.getByLabel(field).fill(text)
    await button(page, '저장').click()
    await expect(button(page, '편집')).toBeVisible()
  }
  await cameraRow(tool, '정문').getByRole('button').click()
  await change(tool, '메모', '렌즈 교체')
  const other = await openCameraTool(home)
  await cameraRow(other, '정문').getByRole('button').click()
  await change(tool, '위치', '후문')
  await change(other, '메모', '렌즈 교체함')
  await expect(cameraRow(other, '정문')).toContainText('후문')
})
