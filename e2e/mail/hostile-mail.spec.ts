/*
 * Feeds hostile, broken and very long mails to the reader pane in a real browser and checks what
 * their frame lets through. Mails arrive in two ways: `control.answerInstead` replaces the answer
 * of the message request, so the client gets the HTML just as it is written here, while
 * `deliverMail` puts a raw message into the mailbox before the sign-in. In the first way the
 * clicked row merely triggers the request, and its own subject does not matter. The tests then
 * look into the frame through `mailBody`, and at the page around it for a changed title, a
 * download or an extra page.
 */
import { deliverMail } from '../../sandbox/server/routes/mail/email/switches'
import { button } from '../support/locators'
import { expect, test } from '../support/people'
import { beginMail, bodyField, composeWindow, departedMail, exemptFromChannels } from './compose-window'
import { mailBody, mailList, mailReader, mailRow, openMail } from './mailbox'

const lure = 'https://lure.example'
/**
 * Lies on another host than `lure`, so the route that records and aborts requests does not catch
 * it. It is the one remote picture that the reader is allowed to see.
 */
const pier = 'https://pictures.example/pier-dusk.webp'
/**
 * The pieces try different ways out: a refresh, a base address, style rules, a script, an error
 * handler, an inner frame, a form and links. The addresses under `lure` end in different words, so
 * an entry in `reached` tells which piece got through, such as `/import`. An image named
 * `querySelectorAll` hides the method of that name on its document. The `/token` rule fires only
 * if some image address holds `token=`.
 */
const hostileHtml = `
  <meta http-equiv="refresh" content="0;url=${lure}/refresh"><link rel="stylesheet" href="${lure}/sheet"><base href="${lure}/" target="_self">
  <style>@import url(${lure}/import); body { background: url(${lure}/style) } body:has(img[src*="token="]) p { background: url(${lure}/token) }
    p { background: url(/api/v1/mail/image-proxy?url=${lure}/told) }</style>
  <script>top.document.title = 'taken'</script>
  <img name="querySelectorAll" src="${lure}/pixel" onerror="top.document.title = 'taken'">
  <img data-ext-src="${pier}" alt="선착장" width="40">
  <iframe src="${lure}/frame"></iframe>
  <form action="${lure}/form"><button>보내기</button></form>
  <p><a href="javascript:top.document.title='taken'">스크립트</a> <a href="/api/v1/logout" target="_top">상대 주소</a></p>
  <svg width="200" height="30"><a xlink:href="${lure}/svg" target="_self"><text y="20">그림 속 링크</text></a></svg>
  <p><a href="MAILTO:sales@lure.example">문의</a></p>`

// The frame gets another sandbox for each of the two vendors, so the whole test runs under both.
for (const vendor of ['Google Inc.', 'Apple Computer, Inc.']) {
  test(`HTML that the server let through neither runs, navigates nor loads, in a frame for ${vendor}`, async ({ signIn, control }) => {
    const page = await signIn('한지우')
    // An own property on `navigator` hides the getter of its prototype. It has to be there before
    // the mail is opened, as the sandbox of the frame depends on it.
    await page.evaluate((name) => Object.defineProperty(navigator, 'vendor', { value: name }), vendor)
    const reached: string[] = []
    // Requests are noted before they are aborted, so even an attempt that could load nothing
    // leaves its address in `reached`.
    await page.context().route(`${lure}/**`, (route) => {
      reached.push(route.request().url())
      return route.abort()
    })
    await page.evaluate(() => {
      // Instead of opening a window, each call adds its address to an attribute of the page,
      // separated by a space, where the test can wait for it. `trim` takes off the space before
      // the first one.
      window.open = (address) => {
        document.body.dataset.opened = `${document.body.dataset.opened ?? ''} ${address}`.trim()
        return null
      }
    })
    await openMail(page)
    const message = { uid: 1, subject: '수상한 메일', html: hostileHtml, has_remote_images: true, seen: true }
    await control.answerInstead('GET /api/v1/mail/message', 200, { message })
    await mailRow(mailList(page), '현장 사진').first().click()

    const runsScripts = vendor.startsWith('Apple')
    // A string has to equal the whole attribute, so one vendor gets `allow-same-origin` and
    // nothing else. The pattern for the other only asks that `allow-scripts` is among the words.
    await expect(page.getByTitle('email-body')).toHaveAttribute('sandbox', runsScripts ? /allow-scripts/ : 'allow-same-origin')
    const body = mailBody(page)
    await expect(body.locator('.mail-img-icononly')).toBeVisible()
    for (const text of ['보내기', '스크립트', '상대 주소', '그림 속 링크', '문의']) await body.getByText(text).click()
    // Of the five clicks just two open anything, the link in the drawing and then the mail
    // address. The value is compared as a whole, so an entry from the form, the script link or the
    // relative link would fail here.
    await expect(page.locator('body')).toHaveAttribute('data-opened', `${lure}/svg MAILTO:sales@lure.example`)

    await button(mailReader(page), '이미지 표시').click()
    const picture = body.getByAltText('선착장')
    // `naturalWidth` is 0 until a picture has loaded, so this waits for the picture itself and not
    // just for its element.
    await expect(picture).not.toHaveJSProperty('naturalWidth', 0)
    // Should anything get past the cleaning, the document's own policy still stops it.
    await body.evaluate((element) => {
      // Tries inline code in both forms: a script element, which would run on being inserted, and
      // a handler attribute, which the dispatched click would call.
      const script = element.ownerDocument.createElement('script')
      script.textContent = "top.document.title = 'taken'"
      element.append(script)
      element.setAttribute('onclick', script.textContent)
      element.dispatchEvent(new MouseEvent('click'))
    })
    expect(reached).toEqual([])
    await expect(page).not.toHaveTitle('taken')

    // Style rules can read every attribute, and what they read is told by what they load.
    const token = await page.evaluate(async () => (await api.getSettings()).client_token)
    // Collects the places where the token could show up: the markup, the address, base and
    // referrer of the document, and the address each image was really loaded from.
    const readable = await body.evaluate(({ ownerDocument }) => {
      const sources = Array.from(ownerDocument.images, ({ currentSrc }) => currentSrc)
      return [ownerDocument.documentElement.outerHTML, ownerDocument.URL, ownerDocument.baseURI, ownerDocument.referrer, ...sources].join(
        '\n',
      )
    })
    // Makes sure that there is a token of some length to look for, and the next line that the
    // collected text is really the mail. An empty text would pass the two checks after them.
    expect(token).toMatch(/.{16}/)
    expect(readable).toContain('선착장')
    expect(readable).not.toContain(token)
    expect(readable).not.toContain(encodeURIComponent(token))
    // The one request is for the picture that was asked for. The `/told` rule in the style of the
    // mail points at the proxy too, and would have made a second.
    expect(await control.requests({ path: '/api/v1/mail/image-proxy' })).toHaveLength(1)

    const address = (await picture.getAttribute('src')) ?? ''
    // `fetch` rejects when an address cannot be loaded at all, and that becomes `null`. The
    // address of the picture has to work while its mail is open and stop once another is opened,
    // which may take a moment and is therefore polled.
    const canLoad = () => page.evaluate(async (source) => (await fetch(source).catch(() => null)) !== null, address)
    expect(await canLoad()).toBe(true)
    await mailRow(mailList(page), '협력사 정산 양식 작성 요청').first().click()
    await expect.poll(canLoad).toBe(false)
  })
}

test('a picture copied from a mail leaves with its own address', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await openMail(page)
  const html = `<p>노을</p><img data-ext-src="${pier}" alt="선착장" width="40"><p>끝</p>`
  await control.answerInstead('GET /api/v1/mail/message', 200, {
    message: { uid: 1, subject: '사진', html, has_remote_images: true, seen: true },
  })
  await mailRow(mailList(page), '현장 사진').first().click()
  await button(mailReader(page), '이미지 표시').click()
  await expect(mailBody(page).getByAltText('선착장')).not.toHaveJSProperty('naturalWidth', 0)
  // The click moves the focus into the frame, so that Control+a selects the mail and not the page
  // around it.
  await mailBody(page).getByText('끝').click()
  await page.keyboard.press('Control+a')
  await page.keyboard.press('Control+c')

  await beginMail(page, 'curator@museum.example', '노을')
  await bodyField(page).click()
  await page.keyboard.press('Control+v')
  await expect(bodyField(page).getByAltText('선착장')).not.toHaveJSProperty('naturalWidth', 0)
  await exemptFromChannels(page)
  await button(composeWindow(page), '보내기').click()
  await expect(composeWindow(page)).toBeHidden()
  const [mail] = await departedMail(control)
  // The recipient needs the address that the mail came with. A `blob:` address means nothing
  // outside the browser that made it, and a proxy address would carry `token=`.
  expect(mail?.html).toContain(`src="${pier}"`)
  expect(mail?.html).not.toMatch(/blob:|token=/)
})

test('a broken mail opens with what it has, and its frame keeps its height through changes of width', async ({ signIn, control }) => {
  // Has neither sender nor subject, and ends inside a tag without the closing boundary `--b--`.
  const raw =
    'Content-Type: multipart/mixed; boundary=b\r\n\r\n--b\r\nContent-Type: text/html; charset=utf-8\r\n\r\n<p>Readable so far</p><ta'
  await control.turn(deliverMail, { to: 'jiwoo.han@brevant.example', raw })
  const page = await signIn('한지우')
  await openMail(page)
  await mailRow(mailList(page), /\(보낸사람 없음\).*\(제목 없음\)/).click()
  await expect(mailReader(page)).toContainText('받는사람: (없음)')
  await expect(mailBody(page)).toContainText('Readable so far')

  const frame = page.getByTitle('email-body')
  await expect(frame).toHaveCSS('transform', /matrix/)
  const { width = 0, height } = (await frame.boundingBox()) ?? {}
  await page.getByRole('separator', { name: '메일 목록 너비 조절' }).press('Shift+ArrowLeft')
  // One press makes the list 40 pixels narrower. The frame has to gain exactly these 40 and keep
  // its height.
  await expect.poll(() => frame.boundingBox()).toMatchObject({ width: width + 40, height })
})

test('a very long mail can be scrolled to its end', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await openMail(page)
  const html = `${'<p>한 줄씩 이어지는 기록</p>'.repeat(4000)}<p>마지막 줄</p>`
  await control.answerInstead('GET /api/v1/mail/message', 200, { message: { uid: 1, subject: '기록', html, seen: true } })
  await mailRow(mailList(page), '현장 사진').first().click()
  // Once it is fitted, the frame is as high as the mail.
  await expect(page.getByTitle('email-body')).toHaveCSS('transform', /matrix/)
  await page.getByTitle('email-body').hover()
  // One million pixels is 250 for each of the 4000 lines. The wheel turns over the frame, so the
  // scrolling has to work from there.
  await page.mouse.wheel(0, 1_000_000)
  await expect(mailBody(page).getByText('마지막 줄')).toBeInViewport()
})

test('an HTML attachment is saved, never opened', async ({ signIn }) => {
  const page = await signIn('한지우')
  await openMail(page)
  await mailRow(mailList(page), '협력사 정산 양식 작성 요청').first().click()
  const saving = page.waitForEvent('download')
  await mailReader(page).getByText('작성 안내.html').click()
  expect((await saving).suggestedFilename()).toBe('작성 안내.html')
  // A single page in the context shows that no tab was opened for the attachment.
  expect(page.context().pages()).toHaveLength(1)
})
