/*
 * Measures a folder of 10,000 mails, one mail of some 500 KB, a run of 200 opened mails and the
 * closing of the tool. The server's answers for the list, the mail and its pictures are made up
 * here. The order matters: scrolling needs the list on the page, the rows opened later are those
 * the scrolling has reached, and the route for small mails takes over from the large one.
 */
import { mailBody, mailFolders, mailList, mailRow, openMail } from '../../e2e/mail/mailbox'
import { openChannel } from '../../e2e/support/locators'
import type { Scene } from '../scene'

const folderSize = 10_000
const rowHeight = 40
const pictureCount = 30
const sentence = '이번 주 현장 점검에서 확인한 내용을 정리해 보내 드립니다.'

/**
 * Newest first: row 0 is uid 10,000 with subject number 1, and each further row is an hour older.
 * The full stop after the number keeps a search for "#1." from finding "#10.".
 */
const rows = Array.from({ length: folderSize }, (_, n) => ({
  uid: folderSize - n,
  subject: `점검 보고 #${n + 1}.`,
  from: { name: '화면 관제', addr: 'watch@screens.example' },
  date: new Date(Date.now() - n * 3_600_000).toISOString(),
  seen: n % 7 > 0,
  has_attach: n % 5 === 0,
  preview: sentence,
}))

const picture = '<svg xmlns="http://www.w3.org/2000/svg" width="320" height="120"><rect width="320" height="120" fill="#c7d2fe"/></svg>'

/** Some 500 KB of paragraphs, with the pictures spread between them. */
function largeMail() {
  // The content id stands in angle brackets here, while the `data-cid` in the HTML names it
  // without them.
  const parts = Array.from({ length: pictureCount }, (_, n) => ({ partId: `${n + 1}`, disposition: 'inline', contentId: `<picture-${n}>` }))
  const section = `<p>${`${sentence} `.repeat(5)}</p>`.repeat(40)
  const html = parts.map((_, n) => `<img data-cid="picture-${n}">${section}`).join('')
  return { ...rows[0], folder_path: '거래처', seen: true, html, attachments: parts }
}

/** A very large folder, a very large mail, and a long day of reading. */
export const scene: Scene = {
  async play({ signIn, answer, figure, screenshot }) {
    const { page, ...probes } = await signIn('한지우')
    const leave = () => openChannel(page, /공지사항/)
    const measuredFrame = { selector: 'iframe[title="email-body"][style*="transform"]' }
    // %EA is the first encoded byte of the folder name 거래처, which keeps the inbox request from
    // matching.
    const listRoute = /\/mail\/messages\?.*folder=%EA/
    const mailRoute = /\/mail\/message\?/
    figure('JavaScript of the first screen, KiB gzip', await probes.loadedKiB('script'))
    await openMail(page)
    await mailList(page).waitFor()

    await answer(page, listRoute, { messages: rows })
    const openFolder = () => mailFolders(page).getByRole('button', { name: '거래처' }).click()
    const firstRow = { selector: '[data-mail-uid]', text: '점검 보고 #1.' }
    figure('10,000 mails after their answer, ms', await probes.paintAfterAnswer(listRoute, openFolder, firstRow), { atMost: 100 })

    const scrollTo = (top: number) =>
      mailList(page).evaluate(async (list, top) => {
        // 200 pixels a frame are five rows, so the 80,000 pixels to row 2,000 take 400 frames. The
        // loop ends only on reaching `top`, so the list has to be tall enough; 10,000 rows of 40
        // pixels are.
        while (list.scrollTop < top) {
          list.scrollTop += 200
          await new Promise(requestAnimationFrame)
        }
      }, top)
    const { droppedPercent } = await probes.smoothness(() => scrollTo(2000 * rowHeight))
    figure('frames dropped on the way to row 2,000, %', droppedPercent, { atMost: 2 })
    figure('rows on the page', await page.locator('[data-mail-uid]').count(), { atMost: 99 })

    await answer(page, mailRoute, { message: largeMail() })
    await page.route(/\/mail\/attachment\?/, (request) => request.fulfill({ contentType: 'image/svg+xml', body: picture }))
    // Row 2,000 carries number 2,001, so number 2,002 is the row right after the one scrolled to.
    const openRow = (n: number) => mailRow(mailList(page), `#${2002 + n}.`).click()
    figure('500 KB mail after its answer, ms', await probes.paintAfterAnswer(mailRoute, () => openRow(0), measuredFrame), { atMost: 300 })
    await screenshot(page, 'mail')

    // Playwright asks the route added last first, so from here on this one answers instead of the
    // large mail.
    await page.route(mailRoute, (request) => {
      const uid = Number(new URL(request.request().url()).searchParams.get('uid'))
      return request.fulfill({ json: { message: { uid, seen: true, html: `<h1>${uid}</h1>${`<p>${sentence}</p>`.repeat(50)}` } } })
    })
    async function read(count: number) {
      for (let n = 1; n <= count; n++) {
        // Goes through the same ten rows in turn, and neighbours differ, so each click changes the
        // mail. The wait is for the uid in the heading: number 2,002 has uid 7,999.
        await openRow(n % 10)
        await mailBody(page)
          .getByText(`${rows[2001 + (n % 10)]?.uid}`)
          .waitFor()
      }
    }
    await read(20)
    // By now each of the ten mails has been read twice, so the next 180 readings bring none that
    // is new.
    const heapAfter20 = await probes.heapMiB()
    await read(180)
    figure('heap grown from 20 to 200 mails, MiB', (await probes.heapMiB()) - heapAfter20, { atMost: 5 })

    async function visit() {
      await openMail(page)
      await mailBody(page).waitFor()
      await leave()
    }
    await leave()
    // The first round adds two listeners once; what leaks shows in every round.
    await probes.leftRunning(visit)
    const left = await probes.leftRunning(visit)
    figure('frames, timers and listeners left after closing', left.frames + left.timers + left.listeners, { atMost: 0 })
  },
}
