import type { Page } from '@playwright/test'
import { crowdOffice } from '../../sandbox/server/routes/devices/network/switches'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { cameraRow, expectMoving, openCameraTool, playBy } from './camera-windows'
import { findHost, hostRow, hostRows, openNetworkTool, scan } from './network-windows'

const openHost = async (page: Page, ip: string) => {
  await (await findHost(page, ip)).click()
  return dialog(page, new RegExp(`^${ip}`))
}

test('a second scan shows who has joined, and a host leads to its page, its ports and its terminal', async ({ signInOnDesktop }) => {
  const page = await openNetworkTool(await signInOnDesktop('한지우'), '네트워크 스캐너')
  await scan(page)
  await expect(page.getByText('신규')).toHaveCount(0)
  await expectAccessible(page)
  await expect(await findHost(page, '192.0.2.101')).toContainText('jiwoo-notebook')
  await findHost(page, '')

  await scan(page)
  await button(page, '신규 1').click()
  await expect(hostRows(page)).toHaveCount(2)
  await expect(hostRow(page, '192.0.2.150')).toContainText('NEW')

  await page.getByRole('button', { name: /^전체/ }).click()
  await page.getByPlaceholder('IP / 호스트 / MAC / 메모 검색').fill('BACKUP')
  await expect(hostRows(page)).toHaveCount(2)
  const backup = await openHost(page, '192.0.2.13')
  await expectAccessible(page)
  await button(backup, '포트 재스캔').click()
  await expect(toast(page, '192.0.2.13 2개 포트 발견: 22, 8443')).toBeVisible()
  const [served] = await Promise.all([page.context().waitForEvent('page'), button(backup, '8443 https-alt').click()])
  await expect(served.getByRole('heading')).toHaveText('Kessar')
  await served.close()
  await button(backup, '22 ssh').click()
  await expect(page.getByRole('heading', { name: 'SSH 터미널' }).or(page.getByText('SSH 터미널')).first()).toBeVisible()
  // The terminal stands in the scanner's window, and gives it back.
  await button(page, '허용').click()
  await dialog(page, '새 SSH 연결').waitFor()
  await page.keyboard.press('Escape')
  // A notice may have such a button, too.
  await button(page, '닫기').first().click()
  await expect(page.getByRole('complementary', { name: '스캔 기록' })).toBeVisible()
})

test('colleagues share a device, change it and withdraw it; of two changes at once the second is asked about', async ({
  signInOnDesktop,
  control,
}) => {
  const [mine, theirs] = await Promise.all(
    ['한지우', '박하린'].map(async (name) => {
      const page = await openNetworkTool(await signInOnDesktop(name), '네트워크 스캐너')
      await scan(page)
      return page
    }),
  )
  if (!mine || !theirs) throw new Error('Two people take part')
  const ip = '192.0.2.61'
  const myHost = await openHost(mine, ip)
  await myHost.getByLabel('메모').fill('필터는 봄에 교체')
  await button(myHost, '메모 저장').click()
  await expect(hostRow(mine, ip)).toContainText('필터는 봄에 교체')
  await button(myHost, '조직 공유 인벤토리에 등록').click()
  await expect(toast(theirs, `jiwoo.han 가 ${ip} 공유 등록`)).toBeVisible()
  await expect(myHost.getByText('조직 공유 중 · 1명 구독')).toBeVisible()
  await expect(await findHost(theirs, ip)).toContainText('필터는 봄에 교체')

  const colleague = await control.actAs('taekyung.yoon')
  const key = `/shared-plugin-data/ip-scanner/device:${ip}`
  const { body: entry } = await colleague.ask('GET', key)

  // My change is on its way while a colleague's arrives first.
  const mineHeld = await control.hold('PUT /api/v1/shared-plugin-data/ip-scanner/*', { person: 'jiwoo.han' })
  await myHost.getByLabel('메모').fill('필터는 가을에 교체')
  await button(myHost, '메모 저장').click()
  await mineHeld.caught()
  await colleague.ask('PUT', key, { value: { ...entry.value, note: '관리 업체에 맡김' } })
  await expect(toast(theirs, `taekyung.yoon 가 ${ip} 메모 변경: "관리 업체에 맡김"`)).toBeVisible()
  await mineHeld.release()
  await expect(myHost.getByRole('alert')).toContainText('관리 업체에 맡김')
  await expect(myHost.getByLabel('메모')).toHaveValue('필터는 가을에 교체')
  await expect(hostRow(mine, ip)).toContainText('관리 업체에 맡김')

  await myHost.getByLabel('메모').fill('관리 업체에 맡김, 가을에 교체')
  await myHost.getByRole('button', { name: '닫기 (Esc)' }).click()
  const again = await openHost(mine, ip)
  await expect(again.getByLabel('메모')).toHaveValue('관리 업체에 맡김, 가을에 교체')
  await expect(again.getByRole('alert')).toContainText('관리 업체에 맡김')
  await button(again, '메모 저장').click()
  await expect(toast(theirs, `jiwoo.han 가 ${ip} 메모 변경: "관리 업체에 맡김, 가을에 교체"`)).toBeVisible()
  await again.getByRole('button', { name: '닫기 (Esc)' }).click()

  const shared = await openHost(mine, ip)
  await button(shared, '변경 이력').click()
  await expect(shared.getByRole('listitem').filter({ hasText: '+ 관리 업체에 맡김' }).last()).toContainText('- 필터는 봄에 교체')
  await button(shared, '내 공유 해제').click()
  await expect(dialog(mine, '내 공유 해제')).toContainText('다른 1명 사용자는 그대로 봅니다.')
  await button(dialog(mine, '내 공유 해제'), '삭제').click()
  await expect(toast(theirs, `jiwoo.han 가 ${ip} 본인 공유 해제 (1명 남음)`)).toBeVisible()

  // From now on the note is mine alone, unless I share the device again.
  await shared.getByLabel('메모').fill('나만 보는 메모')
  await button(shared, '메모 저장').click()
  await expect(hostRow(mine, ip)).toContainText('나만 보는 메모')
  await button(shared, '다시 공유').click()
  const versions = dialog(mine, '이미 공유 중인 장비')
  await expect(versions.getByRole('region', { name: '기존 (server)' })).toContainText('관리 업체에 맡김, 가을에 교체')
  await button(versions, '취소').click()
  await colleague.ask('DELETE', key, {})
  await expect(toast(theirs, `taekyung.yoon 가 ${ip} 공유를 완전 해제`)).toBeVisible()
  await expect(shared.getByText('조직 공유 중')).toBeHidden()
  await expect(button(shared, '조직 공유 인벤토리에 등록')).toBeVisible()
})

test('of a device that a colleague shared first one version is chosen, and a host becomes a camera', async ({
  signInOnDesktop,
  control,
}) => {
  // Nobody has told this window what colleagues share.
  await control.refuse('GET /api/v1/shared-plugin-data/ip-scanner', 500, undefined, { person: 'jiwoo.han' })
  await control.turn(crowdOffice)
  const main = await signInOnDesktop('한지우')
  const cameras = await openCameraTool(main)
  const page = await openNetworkTool(main, '네트워크 스캐너')
  await scan(page)
  await expectAccessible(page)
  const share = async (ip: string, choice: string) => {
    const host = await openHost(page, ip)
    await host.getByLabel('메모').fill('내 메모')
    await button(host, '메모 저장').click()
    await button(host, '조직 공유 인벤토리에 등록').click()
    await expect(dialog(page, '이미 공유 중인 장비').getByRole('region', { name: '내 로컬' })).toContainText('내 메모')
    await button(dialog(page, '이미 공유 중인 장비'), choice).click()
    await expect(host.getByText('조직 공유 중')).toBeVisible()
    return host
  }
  const router = await share('192.0.2.1', '기존 값 가져오기')
  await expect(button(router, '내 공유 해제')).toHaveCount(0)
  await router.getByRole('button', { name: '닫기 (Esc)' }).click()
  await expect(hostRow(page, '192.0.2.1')).toContainText('외부 회선 연결')

  const files = await share('192.0.2.10', '내 값으로 덮어쓰기')
  await expect(button(files, '내 공유 해제')).toBeVisible()
  await button(files, 'RTSP 카메라로 등록').click()
  const form = dialog(page, 'RTSP 카메라 등록')
  await form.getByLabel('이름').fill('자료실')
  await button(form, '등록').click()
  await expect(form.getByRole('alert')).toHaveText('RTSP URL 을 입력하세요')
  await form.getByLabel('제조사 프리셋').selectOption('axis')
  await button(form, '등록').click()
  await expect(toast(page, '카메라 등록됨 — 자료실')).toBeVisible()
  await expect(cameraRow(cameras, '자료실')).toBeVisible()
})

test('a camera with an address from elsewhere is brought into the network, and plays', async ({ signInOnDesktop }) => {
  const page = await openNetworkTool(await signInOnDesktop('한지우'), '네트워크 스캐너')
  await button(page, '장치 검색').click()
  const search = dialog(page, '장치 검색 (멀티캐스트)')
  const camera = search.getByRole('listitem', { name: '옥상 카메라' })
  await expect(button(search, '다시 검색')).toBeVisible({ timeout: 30_000 })
  await expectAccessible(page)
  await expect(button(camera, '재생')).toHaveCount(0)

  await button(camera, '자동연결').click()
  await expect(camera).toContainText('연결됨 · 임시 IP 198.51.100.250 → 198.51.100.20')
  await button(camera, '현재망 IP').click()
  await expect(camera.getByLabel('새 IP')).toHaveValue(/^192\.0\.2\.\d+$/)
  const home = await camera.getByLabel('새 IP').inputValue()
  await camera.getByLabel('계정').fill('viewer')
  await camera.getByLabel('비밀번호').fill('roof')
  await button(camera, 'IP 변경 적용').click()
  await expect(toast(page, '인증 실패')).toBeVisible()
  await camera.getByLabel('비밀번호').fill('roof-top')
  await button(camera, 'IP 변경 적용').click()
  await expect(toast(page, `카메라 IP를 ${home} 로 변경했습니다`)).toBeVisible()

  await button(search, '다시 검색').click()
  await expect(camera).toContainText(home)
  await expect(search.getByText('다른대역')).toHaveCount(0)
  await button(camera, '재생').click()
  await camera.getByLabel('계정').fill('viewer')
  await camera.getByLabel('비밀번호').fill('roof-top')
  const [player] = await Promise.all([
    playBy(button(camera, '로그인·재생')),
    expect(toast(page, '재생 시작 — 옥상 카메라 (640×360)')).toBeVisible(),
  ])
  await expectMoving(player)
})

test('a series of pings tells how a host answers, and can be stopped', async ({ signInOnDesktop }) => {
  const page = await openNetworkTool(await signInOnDesktop('한지우'), '네트워크 스캐너')
  await page.getByRole('tab', { name: '핑 테스트' }).click()
  const figure = (name: string) => page.locator('dl > div').filter({ hasText: name }).getByRole('definition')
  await page.getByLabel('대상 호스트').fill('cam-front')
  await page.getByLabel('횟수').fill('5')
  await page.getByLabel('간격 (ms)').fill('50')
  await page.getByLabel('대상 호스트').press('Enter')
  await expect(figure('평균')).toHaveText(/^[\d.]+ms$/)
  await expect(figure('전송')).toHaveText('5')
  await expect(figure('손실')).toHaveText('0%')

  await page.getByLabel('대상 호스트').fill('192.0.2.99')
  // Long enough to be still under way when it is stopped.
  await page.getByLabel('횟수').fill('200')
  await page.getByLabel('간격 (ms)').fill('500')
  await button(page, '시작').click()
  await expect(page.getByTitle('#2 응답 없음')).toBeVisible()
  await expect(figure('손실')).toHaveText('100%')
  await button(page, '중지').click()
  await expect(figure('손실')).toHaveText('100%')
  await expect(figure('평균')).toHaveText('—')
})

test('services of the network are found and noted', async ({ signInOnDesktop }) => {
  const page = await openNetworkTool(await signInOnDesktop('한지우'), 'mDNS 서비스 발견')
  await button(page, '발견 시작').click()
  const printers = page.getByRole('region', { name: 'IPP (프린터)' })
  await button(printers, '+ 메모').first().click()
  await page.keyboard.type('토너 교체 예정')
  await button(printers, '저장').click()
  await expect(printers).toContainText('📝 토너 교체 예정')
  await expect(button(page, '발견 시작')).toBeVisible({ timeout: 30_000 })
  await expectAccessible(page)
  await page.reload()
  await expect(printers).toContainText('📝 토너 교체 예정')
})
