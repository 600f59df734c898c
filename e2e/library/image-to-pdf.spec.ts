/*
 * Turns pictures into a PDF, once from a message on a phone and once from files in a wide window,
 * and checks the result. The first test opens the PDF that was sent and compares title, page count
 * and picture sizes with the sample data, so its tile steps decide the numbers expected at the
 * end. The second follows the order of the tiles through a drag and a change of view, then looks
 * at the name of the download.
 */
import { extractImages, getDocumentProxy, getMeta } from 'unpdf'
import pictures from '../../sandbox/people/files/pictures.json' with { type: 'json' }
import { expectAccessible } from '../support/accessibility'
import { button, dialog, messageRow, openChannel, openTool, toast } from '../support/locators'
import { expect, phone, test } from '../support/people'

const picture = (key: string) => ({ url: `/uploads/${key}.webp`, name: `${key}.webp`, mime: 'image/webp', size: 1 })

test('on a phone, pictures of a message are reordered and turned, and reach a colleague as a PDF', async ({ signIn, control }) => {
  const [jiwoo, haneul, writer] = await Promise.all([signIn('한지우', phone), signIn('류하늘'), control.actAs('haneul.ryu')])
  await writer.ask('POST', '/messages', {
    channel: 'product-planning',
    body: '시안 두 장',
    attachments: [picture('pier-dusk'), picture('poster-a')],
  })
  await openChannel(jiwoo, '제품 기획')
  await messageRow(jiwoo, '시안 두 장').getByText('PDF로 변환').click()
  await button(jiwoo, 'PDF 만들기').click()
  await button(jiwoo, '편집기에서 열기').click()

  const tiles = jiwoo.getByRole('list', { name: '페이지' }).getByRole('listitem')
  await button(tiles.nth(1), '앞으로').click()
  await expect(tiles).toContainText(['poster-a', 'pier-dusk'])
  // After the move the second tile is pier-dusk, so this is the picture that is turned.
  await button(tiles.nth(1), '회전').click()
  const chooser = jiwoo.waitForEvent('filechooser')
  await jiwoo.getByText('이미지를 끌어다 놓거나').click()
  // These bytes are no picture. The file still gets a tile, making three, but is left out on
  // sending, so the PDF has two pages.
  await (await chooser).setFiles({ name: 'broken.png', mimeType: 'image/png', buffer: Buffer.from('no picture') })
  await expect(tiles).toHaveCount(3)
  await jiwoo.getByLabel('파일명').fill('시안 모음')
  await expectAccessible(jiwoo)
  await button(jiwoo, '채널로 전송').click()
  await expect(toast(jiwoo, '1장 제외됨')).toBeVisible()
  await dialog(jiwoo, 'PDF 채널 전송').getByText('제품 기획').click()
  // The wait begins before the click that sends, and is read only once the colleague has the
  // message.
  const upload = jiwoo.waitForResponse(/\/api\/v1\/uploads/)
  await dialog(jiwoo, 'PDF 채널 전송')
    .getByRole('button', { name: /전송|보내기/ })
    .click()

  await openChannel(haneul, '제품 기획')
  await expect(messageRow(haneul, '2개 이미지')).toContainText('시안 모음')
  const { url } = await (await upload).json()
  const answer = await haneul.request.get(new URL(url, haneul.url()).href, { headers: { 'x-client-token': writer.token } })
  const pdf = await getDocumentProxy(new Uint8Array(await answer.body()))
  expect((await getMeta(pdf)).info.Title).toBe('시안 모음')
  expect(pdf.numPages).toBe(2)
  // Lists the pixel sizes of the pictures on each page, so the outer array follows the pages and
  // the inner one the pictures on a page.
  const shapes = await Promise.all([1, 2].map(async (page) => (await extractImages(pdf, page)).map(({ width, height }) => [width, height])))
  const { 'poster-a': poster, 'pier-dusk': pier } = pictures
  // Width and height are swapped for the turned picture: one of 300 by 200 would be expected as
  // [200, 300]. The pixels themselves must be turned, since a rotation mark on the page would
  // leave these sizes as they were.
  expect(shapes).toEqual([[[poster.width, poster.height]], [[pier.height, pier.width]]])
})

test('a page is dragged to another place and stays there during a look at a channel, and the PDF is saved under its name', async ({
  signIn,
}) => {
  const page = await signIn('한지우')
  await openTool(page, '이미지 → PDF')
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), page.getByText('이미지를 끌어다 놓거나').click()])
  await chooser.setFiles(['pier-dusk', 'poster-a', 'floor-plan'].map((key) => `sandbox/people/files/${key}.webp`))
  const tiles = page.getByRole('list', { name: '페이지' }).getByRole('listitem')
  // Making a preview keeps the page busy, and a drop is taken only where the drag has been seen.
  await expect(tiles.locator('img')).toHaveCount(3)
  // The extra steps make the pointer move several times on the way. The first tile lands behind
  // the last, so pier, poster, plan becomes poster, plan, pier.
  await tiles.first().dragTo(tiles.last(), { steps: 5 })
  await expect(tiles).toContainText(['poster-a', 'floor-plan', 'pier-dusk'])

  await openChannel(page, '제품 기획')
  await openTool(page, '이미지 → PDF')
  await expect(tiles).toContainText(['poster-a', 'floor-plan', 'pier-dusk'])

  // Without a name the download falls back to images.pdf.
  await page.getByLabel('파일명').fill('')
  const [download] = await Promise.all([page.waitForEvent('download'), button(page, '다운로드').click()])
  expect(download.suggestedFilename()).toBe('images.pdf')
  await expect(toast(page, '저장됨 · 3페이지')).toBeVisible()
})
