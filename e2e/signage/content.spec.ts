/*
 * Drives the content, playlist, campaign and group tabs of the signage console through a real
 * browser, as a signed-in person would. The tests wait for a known count or row first, so that
 * later changes are measured against loaded data. Where an outcome depends on timing or failure,
 * the control fixture holds, refuses or replaces one server answer, and the test acts in the gap
 * this opens. The locators at the top take the page and are resolved anew at each use, so the same
 * expression follows the editor from one playlist to another and across a reload.
 */
import type { Page } from '@playwright/test'
import { button, dialog, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { openConsole, openTab } from './signage-windows'

/**
 * Playwright matches names by substring unless told otherwise; exact keeps '성수 포스터' from also
 * finding a card whose title merely begins that way, such as '성수 포스터 A안'.
 */
const asset = (page: Page, name: string) => page.getByRole('article', { name, exact: true })
const editor = (page: Page) => page.getByRole('region', { name: '플레이리스트 편집' })
const rows = (page: Page) => editor(page).getByRole('listitem')
const save = (page: Page) => button(editor(page), '저장')

/** A video as the browser itself records it: its file names no length. */
const recordVideo = (page: Page) =>
  page.evaluate(async () => {
    const canvas = document.createElement('canvas')
    const pen = canvas.getContext('2d')
    const recorder = new MediaRecorder(canvas.captureStream(25))
    const parts: Blob[] = []
    recorder.addEventListener('dataavailable', ({ data }) => parts.push(data))
    // The listener is in place before the recorder starts, so the stop event cannot slip by. The
    // recorder hands out its last piece before that event, which makes the parts complete once
    // this resolves.
    const end = new Promise((resolve) => recorder.addEventListener('stop', resolve))
    // Handed out piece by piece, so that its head is written before its length is known.
    recorder.start(100)
    // Twenty drawings 40 ms apart give about 0.8 seconds of film. The square moves with each one
    // because a canvas stream takes a new frame only when something has been drawn.
    for (let frame = 0; frame < 20; frame++) {
      pen?.fillRect(frame, frame, 20, 20)
      await new Promise((resolve) => setTimeout(resolve, 40))
    }
    recorder.stop()
    await end
    // A Blob cannot leave the browser through evaluate, so the bytes travel as plain numbers and
    // become a Buffer again on the test's side.
    return [...new Uint8Array(await new Blob(parts).arrayBuffer())]
  })

test('a video without a readable length joins the library all the same, and an asset is edited and archived', async ({
  signIn,
  control,
}) => {
  const page = await signIn('박하린')
  await openConsole(page, '콘텐츠')
  await expect(page.getByText('12개')).toBeVisible()
  const recording = await recordVideo(page)
  // Waiting begins before the click; the other way round the chooser could open before anyone
  // listens, and the test would hang.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button(page, '업로드').click()])
  await chooser.setFiles([
    { name: '녹화.webm', mimeType: 'video/webm', buffer: Buffer.from(recording) },
    { name: '메모.mp4', mimeType: 'video/mp4', buffer: Buffer.from('not a video') },
  ])
  await expect(toast(page, "'메모' 등록됨")).toBeVisible()
  // Neither card may show seconds: the recording carries no length and the second file is no video
  // at all, yet both are registered.
  for (const name of ['녹화', '메모']) await expect(asset(page, name)).not.toContainText('초')

  await asset(page, '성수 포스터 A안').hover()
  await button(asset(page, '성수 포스터 A안'), '편집').click()
  await dialog(page, '콘텐츠 편집').getByLabel('제목').fill('성수 포스터')
  // The first value must leave the dialog open, as the second turn fills the same field again.
  // '20.9초' ends as 20 seconds, so the fraction is cut off and not rounded up to 21.
  for (const typed of ['1분', '20.9초']) {
    await dialog(page, '콘텐츠 편집').getByLabel('기본 노출시간(초)').fill(typed)
    await button(dialog(page), '저장').click()
  }
  await expect(asset(page, '성수 포스터')).toContainText('기본 20초')

  // Only the first attempt is refused. The same card must survive it, because the second attempt
  // starts from that card again.
  await control.refuse('DELETE /api/v1/signage/assets/*', 500, { error: 'disk full' }, { times: 1 })
  const archive = async () => {
    await asset(page, '성수 포스터').hover()
    await button(asset(page, '성수 포스터'), '보관').click()
  }
  await archive()
  await expect(toast(page, '500: disk full')).toBeVisible()
  await archive()
  // Being used by two playlists does not stop the archiving; the message only tells of it, and the
  // card goes.
  await expect(toast(page, '2개 플레이리스트에서 사용 중 — 보관 처리됨')).toBeVisible()
  await expect(asset(page, '성수 포스터')).toBeHidden()
})

test('an upload goes on while another tab is looked at, and is in the library afterwards', async ({ signIn, control }) => {
  const page = await signIn('박하린')
  await openConsole(page, '콘텐츠')
  // Set before the file is chosen, so that the registration is certain to be caught while it is
  // under way.
  const registration = await control.hold('POST /api/v1/signage/assets')
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button(page, '업로드').click()])
  await chooser.setFiles([{ name: '개장 안내.mp4', mimeType: 'video/mp4', buffer: Buffer.from('not a video') }])
  await registration.caught()
  await openTab(page, '그룹')
  await openTab(page, '콘텐츠')
  // Still twelve, since the registration is being held; the upload note below must have outlived
  // the change of tabs.
  await expect(page.getByText('12개')).toBeVisible()
  await expect(page.getByText('개장 안내.mp4 업로드 중…')).toBeVisible()
  await registration.release()
  await expect(asset(page, '개장 안내')).toBeVisible()
  await expect(page.getByText('개장 안내.mp4 업로드 중…')).toBeHidden()
})

test('a library of which the server gives only a part says so, also after an upload and where contents are chosen', async ({
  signIn,
  control,
}) => {
  const page = await signIn('박하린')
  // Three hundred made-up posters stand for the part that the server hands out. The wording then
  // becomes '최근 300개' instead of a bare count such as '12개'.
  const items = Array.from({ length: 300 }, (_, n) => ({ _id: `poster-${n}`, title: `포스터 ${n}`, type: 'image' }))
  await control.answerInstead('GET /api/v1/signage/assets', 200, { items })
  await openConsole(page, '콘텐츠')
  await expect(page.getByText('최근 300개')).toBeVisible()
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button(page, '업로드').click()])
  await chooser.setFiles([{ name: '개장 안내.mp4', mimeType: 'video/mp4', buffer: Buffer.from('not a video') }])
  // The uploaded video is added to the 300 already listed, without losing the hint that these are
  // only the latest.
  await expect(page.getByText('최근 301개')).toBeVisible()
  await openTab(page, '플레이리스트')
  await button(page, '콘텐츠 추가').click()
  // The replaced answer still holds 300 items, and the chooser counts those, not the 301 of the
  // library tab.
  await expect(dialog(page)).toContainText('최근 300개')
})

test('a playlist is arranged; no edit is lost to a slow save, another playlist or a failed archive', async ({ signIn, control }) => {
  const page = await signIn('박하린')
  await openConsole(page, '플레이리스트')
  await expect(rows(page)).toHaveCount(4)
  await button(rows(page).first(), '아래로').click()
  await button(rows(page).last(), '사용').click()
  await rows(page).first().getByLabel('노출시간(초)').fill('')
  await expect(rows(page).first()).toContainText('입구 현장 합성')
  // Four rows with the last one switched off leave three active. The emptied display time must
  // still give a sum for the round.
  await expect(editor(page)).toContainText('활성 3개 · 1회 순환 약 14초')

  // Only the answer is kept back, which leaves time to remove a row after the save was sent. When
  // the answer comes it must not bring that row back: 4 - 1 = 3 rows, and saving stays possible
  // because the removal is not stored yet.
  const slow = await control.holdAnswer('PATCH /api/v1/signage/playlists/*')
  await save(page).click()
  await slow.caught()
  await button(rows(page).nth(2), '제거').click()
  await slow.release()
  await expect(toast(page, '편성 저장됨')).toBeVisible()
  await expect(rows(page)).toHaveCount(3)
  await expect(save(page)).toBeEnabled()

  const loading = await control.hold('GET /api/v1/signage/playlists/*')
  await page.getByRole('button', { name: '부산 전시관 안내' }).click()
  await loading.caught()
  // The old rows must not stay in view under the newly chosen playlist while that one is loading.
  await expect(editor(page)).toBeHidden()
  await loading.release()
  // Three again, but of the other playlist; the disabled save button tells this untouched one from
  // the changed one left behind.
  await expect(rows(page)).toHaveCount(3)
  await expect(save(page)).toBeDisabled()

  await control.refuse('DELETE /api/v1/signage/playlists/*', 503, undefined, { times: 1 })
  // An unsaved removal made before the archive fails: 3 - 1 = 2 rows must still be there
  // afterwards, ready to be saved.
  await button(rows(page).first(), '제거').click()
  const archive = async () => {
    await button(editor(page), '보관').click()
    await button(dialog(page, "'부산 전시관 안내' 플레이리스트를 보관할까요?"), '보관').click()
    // The question closes after a refusal as well as after success, so the helper serves both
    // attempts; the outcome is checked by the caller.
    await expect(dialog(page)).toBeHidden()
  }
  await archive()
  await expect(toast(page, '요청 실패 (HTTP 503)')).toBeVisible()
  await expect(rows(page)).toHaveCount(2)
  await expect(save(page)).toBeEnabled()
  await archive()
  await expect(page.getByText('플레이리스트를 선택하세요')).toBeVisible()

  await page.reload()
  await openTab(page, '플레이리스트')
  // The first playlist comes back with its unsaved removal, which has outlived both the change of
  // playlist and the reload. Discarding it returns to the four rows that were saved.
  await expect(rows(page)).toHaveCount(3)
  await expect(editor(page)).toContainText('저장하지 않은 변경이 있습니다')
  await button(editor(page), '변경 버리기').click()
  await expect(rows(page)).toHaveCount(4)
  await expect(save(page)).toBeDisabled()
})

test('a preview plays what is not saved yet, a real video to its own end', async ({ signIn }) => {
  const page = await signIn('박하린')
  await openConsole(page, '플레이리스트')
  // The rows have to be there before the clock is stopped, since timers in the page stand still
  // from then on.
  await expect(rows(page)).toHaveCount(4)
  // While the clock stands, only the end of the video leads to the next item.
  await page.clock.install()
  // The clock can only be paused at a moment still to come, hence the minute on top of the present
  // time.
  await page.clock.pauseAt(Date.now() + 60_000)
  await button(editor(page), '미리보기').click()
  const preview = dialog(page, '미리보기 — 성수 입구 루프')
  await expect(preview).toContainText('2 / 4')
  // From the second item, two steps back go to the first and then round to the fourth.
  await page.keyboard.press('ArrowLeft')
  await page.keyboard.press('ArrowLeft')
  await expect(preview).toContainText('4 / 4')
  // Space pauses the preview, which shows in the button now offering to play.
  await page.keyboard.press('Space')
  await expect(button(preview, '재생')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(preview).toBeHidden()
})

test('a campaign and a group are made, changed and deleted', async ({ signIn, control }) => {
  const page = await signIn('박하린')
  await openConsole(page, '캠페인')
  await button(page, '새 캠페인').click()
  const form = dialog(page, '새 캠페인')
  await button(form, '저장').click()
  await expect(toast(page, '이름을 입력하세요')).toBeVisible()
  await form.getByLabel('이름').fill('봄 특별전')
  await form.getByLabel('시작 (비우면 즉시)').fill('2031-04-02 09:00')
  // One day before the start. The server turns it down with a 400, and the form must keep its
  // other entries, as only the end is changed before the next save.
  await form.getByLabel('종료 (비우면 무기한)').fill('2031-04-01 09:00')
  await form.getByRole('tab', { name: '그룹' }).click()
  await button(form, '부산 전시관').click()
  await button(form, '저장').click()
  await expect(toast(page, '400: 종료가 시작보다 빠릅니다.')).toBeVisible()
  await form.getByLabel('종료 (비우면 무기한)').fill('')
  await button(form, '저장').click()
  const campaign = page.getByRole('article', { name: '봄 특별전' })
  // A start in 2031 makes the campaign a coming one, and the emptied end reads as unlimited. The
  // pattern also fixes the order of state, target and period.
  await expect(campaign).toContainText(/예정.*그룹: 부산 전시관.*4\/2 09:00 ~ 무기한/)
  await control.refuse('DELETE /api/v1/signage/campaigns/*', 503, undefined, { times: 1 })
  const remove = async () => {
    await button(campaign, '삭제').click()
    await button(dialog(page, "'봄 특별전' 캠페인을 삭제할까요?"), '삭제').click()
    await expect(dialog(page)).toBeHidden()
  }
  await remove()
  await expect(toast(page, '요청 실패 (HTTP 503)')).toBeVisible()
  await expect(campaign).toBeVisible()
  await remove()
  await expect(campaign).toBeHidden()

  await openTab(page, '그룹')
  await button(page, '새 그룹').click()
  await dialog(page, '새 그룹').getByLabel('그룹 이름').fill('본사')
  await page.keyboard.press('Enter')
  const group = page.getByRole('article', { name: '본사' })
  await group.getByRole('tab', { name: '스케줄' }).click()
  await group.getByRole('combobox', { name: '스케줄' }).selectOption('병원 진료 시간')
  await expect(toast(page, '그룹 편성 저장됨').first()).toBeVisible()
  // The busy mark has to be gone before the tab is left, so that the choice is stored when the
  // group is looked at again.
  await expect(group).not.toHaveAttribute('aria-busy')
  await openTab(page, '재생 리포트')
  await expect(page.getByRole('list', { name: '콘텐츠별 노출' }).getByRole('listitem').first()).toContainText('회')
  // November has 30 days. The date must be refused and not roll over to December 1.
  await page.getByLabel('종료일').fill('11/31')
  await button(page, '조회').click()
  await expect(toast(page, '날짜나 시각을 읽을 수 없습니다')).toBeVisible()
  await openTab(page, '그룹')
  // The option was picked by its label; its value is the schedule's id, and it is still chosen
  // after the tabs were changed.
  await expect(group.getByRole('combobox', { name: '스케줄' })).toHaveValue('clinic-hours')

  // Another kind alone changes nothing yet.
  await group.getByRole('tab', { name: '플레이리스트' }).click()
  await expect(group.getByRole('combobox', { name: '플레이리스트' })).toHaveValue('')
  await openTab(page, '재생 리포트')
  await openTab(page, '그룹')
  await expect(group.getByRole('combobox', { name: '스케줄' })).toHaveValue('clinic-hours')
})

test('the console opens under the desktop host too, and guests are refused', async ({ signInOnDesktop, signIn }) => {
  const [page, guest] = await Promise.all([signInOnDesktop('박하린'), signIn('장서율')])
  await openConsole(page)
  // Under the desktop host a permission is granted first; the displays are looked for only after
  // that.
  await button(page, '허용').click()
  await expect(page.getByRole('article', { name: '성수 1번 화면' })).toBeVisible()
  await openConsole(guest)
  await expect(guest.getByText('403: 외부 사용자는 이용할 수 없습니다.').first()).toBeVisible()
})
