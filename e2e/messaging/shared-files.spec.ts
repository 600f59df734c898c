import { readFileSync } from 'node:fs'
import { messageField, messageRow, openChannel } from '../support/locators'
import { expect, phone, test } from '../support/people'

const channel = '성수 플래그십 오픈'

const drawing = (name: string) => ({
  name: `${name}.webp`,
  mimeType: 'image/webp',
  buffer: readFileSync(new URL(`../../sandbox/people/files/${name}.webp`, import.meta.url)),
})

test('pictures that one sends are leafed through by the other, who makes a document of them', async ({ signIn }) => {
  const [seoyeon, jiwoo] = await Promise.all([signIn('김서연'), signIn('한지우', phone)])
  await Promise.all([openChannel(seoyeon, channel), openChannel(jiwoo, channel)])
  const names = ['poster-a', 'poster-b', 'floor-plan', 'guide-map', 'river-run']
  await seoyeon.locator('input[type=file]').first().setInputFiles(names.map(drawing))
  await messageField(seoyeon).fill('시안 다섯 장입니다')
  await seoyeon.getByRole('button', { name: '메시지 전송' }).click()

  const received = messageRow(jiwoo, '시안 다섯 장입니다')
  await expect(received.getByText('+1')).toBeVisible()
  await received.getByRole('button', { name: 'guide-map.webp' }).click()
  await expect(jiwoo.getByRole('dialog')).toContainText('4 / 5')
  await jiwoo.getByRole('dialog').getByRole('button', { name: '닫기' }).click()

  await received.getByRole('button', { name: 'PDF로 변환' }).click()
  await received.getByRole('checkbox', { name: 'river-run.webp' }).click()
  await received.getByRole('button', { name: 'PDF 만들기' }).click()
  await jiwoo.getByRole('button', { name: '채널에 등록' }).click()

  const document = messageRow(seoyeon, '4개 이미지 PDF')
  await expect(document).toContainText('poster-a-외3.pdf')
  const download = seoyeon.waitForEvent('download')
  await document.getByRole('button', { name: '다운로드' }).click()
  const pages = readFileSync(await (await download).path(), 'latin1').match(/\/Type \/Page\b/g)
  expect(pages).toHaveLength(4)

  // A browser that can't show a PDF saves it from the tab.
  const opened = seoyeon.waitForEvent('popup').then(async (tab) => {
    const saved = tab.waitForEvent('download').then((file) => file.url())
    const shown = tab.waitForURL(/^blob:/).then(() => tab.url())
    return { tab, address: await Promise.any([saved, shown]) }
  })
  await document.getByRole('button', { name: '파일보기' }).last().click()
  const { tab, address } = await opened
  // People pass a tab's address on, and it says nothing of who opened it.
  expect(address).toMatch(/^blob:[^?]+$/)
  expect(await seoyeon.evaluate(async (file) => (await fetch(file)).headers.get('content-type'), address)).toBe('application/pdf')
  expect(await tab.evaluate(() => opener)).toBeNull()
})

test("pictures and films that the browser can't show are there by their names, and can be saved", async ({ signIn }) => {
  const [seoyeon, jiwoo] = await Promise.all([signIn('김서연'), signIn('한지우')])
  await Promise.all([openChannel(seoyeon, channel), openChannel(jiwoo, channel)])
  const scan = 'II*\0'
  const unshown = [
    { name: '계약서 스캔.tiff', mimeType: 'image/tiff', buffer: Buffer.from(scan) },
    { name: 'IMG_0231.HEIC', mimeType: 'image/heic', buffer: Buffer.from('\0\0\0\x18ftypheic') },
    { name: '현장.avi', mimeType: 'video/x-msvideo', buffer: Buffer.from('RIFF\0\0\0\0AVI LIST') },
  ]
  await seoyeon
    .locator('input[type=file]')
    .first()
    .setInputFiles([...unshown, drawing('poster-a')])
  await messageField(seoyeon).fill('현장에서 받은 파일입니다')
  await seoyeon.getByRole('button', { name: '메시지 전송' }).click()

  const received = messageRow(jiwoo, '현장에서 받은 파일입니다')
  await expect(received.getByRole('button', { name: '자료실에 저장' })).toHaveCount(unshown.length)
  await expect(received.getByRole('button', { name: 'poster-a.webp' })).toBeVisible()
  const download = jiwoo.waitForEvent('download')
  await received.getByText('계약서 스캔.tiff').click()
  expect(readFileSync(await (await download).path(), 'latin1')).toBe(scan)
})

test('a mail summary that one asks for is there for everybody', async ({ signIn, control }) => {
  const yujin = await control.actAs('yujin.jung')
  const mail_card = { card_id: 'mail-lounge-quote', subject: '라운지 견적 요청' }
  await yujin.ask('POST', '/messages', { channel: 'seongsu-open', body: '', msg_type: 'mail_card', mail_card })
  const [jiwoo, harin] = await Promise.all([signIn('한지우'), signIn('박하린')])
  await Promise.all([openChannel(jiwoo, channel), openChannel(harin, channel)])

  await messageRow(jiwoo, '라운지 견적 요청').getByRole('button', { name: 'AI 요약' }).click()
  const asked = await control.hold('POST /api/v1/mail/card/*/summarize')
  await jiwoo.getByRole('button', { name: '요약 시작' }).click()
  await expect(messageRow(jiwoo, '라운지 견적 요청')).toContainText('AI가 요약 중…')
  await asked.release()
  await expect(messageRow(harin, '라운지 견적 요청')).toContainText('유지보수 조건도 함께 적어 주세요.')
})
