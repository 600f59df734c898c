/*
 * Takes the bookmark window through import and export, search, sharing between two people,
 * keyboard use and a failed read. Tests enter through openBookmarks, which waits for the 40
 * entries of the shared inventory; later figures, such as 43 exported bookmarks, build on that
 * start. The HTML constants feed the imports, and their odd links and folders decide the counts
 * the dialog reports. Steps within a test lean on earlier ones, since groups, visit counts and the
 * downloaded file carry over.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { setFts5 } from '../../sandbox/server/routes/library/bookmarks/switches'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { bookmarkCard, bookmarkCards, bookmarkSearch, exchangeDialog, importBookmarkFile, openBookmarksWindow } from './bookmark-page'

/**
 * Of the six links three are added: 메뉴판, 사양표 and 날씨. The one with its host in capitals and #top is
 * the skipped duplicate of 사양표, while the javascript: link and the one in the folder with a blank
 * name appear in neither figure. The two folders counted are 업무 and 자료. The script and the image
 * at the top would show up as requests for /ran or /loaded if the markup came to life.
 */
const browserFile = `<!DOCTYPE NETSCAPE-Bookmark-file-1>
<script>fetch('/ran')</script><img src="/loaded" onerror="fetch('/ran')">
<DL><p>
  <DT><H3 ADD_DATE="1700000000">업무</H3>
  <DD>폴더 설명
  <DL><p>
    <DT><A HREF="https://menu.example/cafe" ADD_DATE="1700000001" TAGS="디자인, 매장">Café &amp; 메뉴판</A>
    <DD>가을 시안
    <DT><H3>자료</H3>
    <DL><p>
      <DT><A HREF="https://spec.example/" ADD_DATE="1.5">사양표</A>
    </DL><p>
  </DL><p>
  <DT><H3> </H3>
  <DL><p><DT><A HREF="https://nameless.example/">이름 없는 폴더의 링크</A></DL><p>
  <DT><A HREF="https://SPEC.example/#top">같은 사양표</A>
  <DT><A HREF="javascript:alert(1)">스크립트</A>
  <DT><A HREF="http://weather.example/">날씨</A>
</DL><p>`

/** Without a list around its top folders. */
const safariFile = `<!DOCTYPE NETSCAPE-Bookmark-file-1><HTML><Title>Bookmarks</Title><H1>Bookmarks</H1>
  <DT><H3 FOLDED>Favorites</H3>
  <DL><p><DT><A HREF="https://shop.example/#/orders">주문</A><DT><A HREF="https://shop.example/#/stock">재고</A></DL><p>
  <DT><A HREF="https://map.example/">지도</A>
</HTML>`

const tab = (page: Page, name: string) => page.getByRole('tab', { name })
const filters = (page: Page) => page.getByRole('navigation', { name: '북마크 분류' })

async function openBookmarks(main: Page): Promise<Page> {
  // Set on the context and before the window opens, so it holds for the tool and for later pages
  // of that context. A request for a made-up .example host is aborted instead of going out to the
  // network.
  await main.context().route(/^https?:\/\/[^/]+\.example\//, (request) => request.abort())
  const page = await openBookmarksWindow(main)
  await expect(tab(page, '공유 인벤토리')).toContainText('40')
  return page
}

async function press(page: Page, title: string, name: string): Promise<void> {
  await bookmarkCard(page, title).hover()
  await button(bookmarkCard(page, title), name).click()
}

test('a browser’s file is imported, searched, exported, and imported on a machine without FTS5', async ({ signInOnDesktop, control }) => {
  const first = await openBookmarks(await signInOnDesktop('한지우'))
  const asked: string[] = []
  // Listening starts before the import, so a request made while the file is being read is recorded
  // too.
  first.on('request', (request) => asked.push(request.url()))
  await importBookmarkFile(first, browserFile)
  await expect(exchangeDialog(first)).toContainText('✓ 3 추가, 1 중복 스킵, 폴더 2개')
  await expect(tab(first, '내 북마크')).toContainText('3')
  const [download] = await Promise.all([first.waitForEvent('download'), button(first, 'Netscape HTML').click()])
  expect(download.suggestedFilename()).toMatch(/^parlora-bookmarks-\d{8}-\d{4}\.html$/)
  expect(asked.filter((url) => /\/(ran|loaded)$/.test(url))).toEqual([])
  await first.keyboard.press('Escape')

  // 매장 stands in the tags and 가을 in the description, so the words of one query may match in
  // different fields.
  await bookmarkSearch(first).fill('매장 가을')
  await expect(bookmarkCards(first)).toHaveText([/Café & 메뉴판.*업무/])
  await expectAccessible(first)
  await bookmarkSearch(first).fill('')
  // The file has two links below 업무: 메뉴판 directly and 사양표 one folder further down. The button says
  // 2, while the list shows just the direct one.
  await button(filters(first), '업무 2').click()
  await expect(bookmarkCards(first)).toHaveText([/메뉴판/])
  await button(filters(first), '그룹 메뉴').first().click()
  await button(dialog(first, '그룹 메뉴'), '삭제').click()
  await button(first.getByRole('alertdialog').or(dialog(first, '그룹 삭제')), '삭제').click()
  // Deleting a group keeps its bookmarks. Three cards remain, and 미분류 holds two: 날씨, which had no
  // folder, and one that lost its group.
  await expect(bookmarkCards(first)).toHaveCount(3)
  await expect(button(filters(first), '미분류 2')).toBeVisible()

  await control.turn(setFts5, false)
  const second = await openBookmarks(await signInOnDesktop('박하린'))
  // The export was taken before 업무 was deleted, so it still brings two folders. It holds the three
  // personal bookmarks and the 40 shared ones; the second person already sees the shared ones,
  // hence 3 added and 40 skipped.
  await importBookmarkFile(second, await readFile(await download.path(), 'utf8'))
  await expect(exchangeDialog(second)).toContainText('✓ 3 추가, 40 중복 스킵, 폴더 2개')
  await second.keyboard.press('Escape')
  await importBookmarkFile(second, safariFile)
  // #/orders and #/stock on one host count as two addresses, although #top made a duplicate in the
  // other file: a fragment that looks like a route belongs to the address.
  await expect(exchangeDialog(second)).toContainText('✓ 3 추가, 0 중복 스킵, 폴더 1개')
  await second.keyboard.press('Escape')
  // Only the search without the index finds the middle of a word.
  await bookmarkSearch(second).fill('양표')
  await expect(bookmarkCards(second)).toHaveText([/사양표.*자료/])

  await second.keyboard.press('Control+K')
  const palette = dialog(second, '북마크 검색')
  await expect(palette.getByRole('option')).toHaveCount(20)
  // The hold must be in place before the text is typed, or the query could finish first and Enter
  // would have nothing to wait for. After the release the visit has to land on 사양표, not on the
  // first of the 20 old options.
  const found = await control.host.hold('plugin.storage.sqlQuery', { person: 'harin.park' })
  await palette.getByRole('combobox').fill('사양표')
  // The list still shows what an empty search found, and Enter waits for what was typed.
  await second.keyboard.press('Enter')
  await found.caught()
  await expect(palette.getByRole('option')).toHaveCount(20)
  await found.release()
  await expect(bookmarkCard(second, '사양표')).toContainText('1회')
  await expect(palette).toBeHidden()

  await second.keyboard.press('Control+K')
  await palette.getByRole('combobox').fill('사양표')
  await expect(palette.getByRole('option')).toHaveText([/^사양표/, /^실외 디스플레이 사양표/])
  await second.keyboard.press('Enter')
  await expect(bookmarkCard(second, '사양표')).toContainText('2회')
})

test('two people share the same page, settle the conflict and withdraw', async ({ signInOnDesktop }) => {
  const jiwoo = await openBookmarks(await signInOnDesktop('한지우'))
  const harin = await openBookmarks(await signInOnDesktop('박하린'))
  const pageTitle = '새 동료를 위한 안내'

  await jiwoo.keyboard.press('Control+N')
  await jiwoo.getByLabel('URL', { exact: true }).fill('wiki.brevant.example/on')
  await jiwoo.keyboard.press('Tab')
  // Tab has moved the focus to the title, where the address itself stands in as the value. Typing
  // follows without clearing, so an appended text would leave 온보딩 stuck to the end of the address.
  await expect(jiwoo.getByLabel('제목', { exact: true })).toHaveValue('wiki.brevant.example/on')
  await jiwoo.keyboard.type('온보딩')
  await expect(jiwoo.getByLabel('제목', { exact: true }), 'It replaces what the page has filled in').toHaveValue('온보딩')
  await jiwoo.keyboard.press('Escape')
  await jiwoo.keyboard.press('Control+N')
  await expect(jiwoo.getByLabel('URL', { exact: true })).toHaveValue('')
  await jiwoo.getByLabel('URL', { exact: true }).fill('wiki.brevant.example/onboarding/')
  await expect(jiwoo.getByLabel('제목', { exact: true })).toHaveValue(pageTitle)
  await jiwoo.getByLabel('태그', { exact: true }).pressSequentially('#guide guide,new')
  await button(dialog(jiwoo), '추가').click()
  // The end of the address runs straight into the tags: the slash after onboarding is gone, and
  // "#guide guide,new" has become guide and new. The # is dropped, a space and a comma both
  // separate, and the repeat is left out.
  await expect(bookmarkCard(jiwoo, pageTitle)).toContainText('onboardingguidenew')
  await press(jiwoo, pageTitle, '공유 인벤토리에 등록')
  await expect(toast(harin, `jiwoo.han 가 "${pageTitle}" 공유 등록`)).toBeVisible()

  await button(harin, '새 북마크 (⌘N)').click()
  await harin.getByLabel('제목', { exact: true }).fill('온보딩')
  await harin.getByLabel('URL', { exact: true }).fill('https://wiki.brevant.example/onboarding#first-week')
  await expect(dialog(harin)).toContainText(`이미 등록된 URL 입니다 — ${pageTitle}`)
  await button(dialog(harin), '추가').click()
  await expect(dialog(harin)).toBeHidden()
  await bookmarkSearch(harin).fill('onboarding')
  await expect(bookmarkCards(harin)).toHaveCount(1)
  await press(harin, '온보딩', '공유 인벤토리에 등록')
  await expect(dialog(harin)).toContainText('jiwoo.han 가 먼저 등록한 동일 URL 입니다.')
  await button(harin, '내 값으로 덮어쓰기').click()
  await expect(toast(harin, '덮어쓰기 완료')).toBeVisible()
  await expect(bookmarkCards(harin)).toHaveText([/온보딩공유/])

  // Overwriting has renamed the first person's card as well, so it is looked up by the new title.
  await press(jiwoo, '온보딩', '편집')
  await expect(dialog(jiwoo)).toContainText('공유된 값으로 돌아갑니다')
  await button(dialog(jiwoo), '취소').click()

  const withdraw = async (page: Page) => {
    await press(page, '온보딩', '공유 해제')
    await button(dialog(page, '공유 해제'), '공유 해제').click()
  }
  await withdraw(jiwoo)
  await expect(toast(harin, '본인 공유 해제 (1명 남음)')).toBeVisible()
  await expect(jiwoo.getByText('아직 북마크가 없습니다.')).toBeVisible()
  await withdraw(harin)
  // Once the last sharer withdraws, the inventory is back at 40 and the bookmark stays with that
  // person as a personal one: the address now follows the title directly, without 공유 in between.
  await expect(tab(harin, '공유 인벤토리')).toContainText('40')
  await expect(bookmarkCards(harin)).toHaveText([/온보딩https/])

  await tab(jiwoo, '공유 인벤토리').click()
  await bookmarkSearch(jiwoo).fill('입찰')
  await expect(bookmarkCards(jiwoo)).toHaveCount(1)
  await press(jiwoo, '공공 입찰 공고', '내 북마크로 가져오기')
  await expect(toast(jiwoo, '내 북마크로 가져옴')).toBeVisible()
  await tab(jiwoo, '내 북마크').click()
  await expect(bookmarkCard(jiwoo, '공공 입찰 공고')).toBeVisible()
})

test('bookmarks are kept in order: grouped, pinned, opened and edited by keyboard, deleted', async ({ signInOnDesktop }) => {
  const page = await openBookmarks(await signInOnDesktop('한지우'))
  await importBookmarkFile(page, browserFile)
  await expect(tab(page, '내 북마크')).toContainText('3')
  const [download] = await Promise.all([page.waitForEvent('download'), button(page, 'JSON').click()])
  const exported = JSON.parse(await readFile(await download.path(), 'utf8'))
  // toMatchObject also compares the length of an array, so these two groups are the whole list. 43
  // is the 40 shared plus the three imported.
  expect(exported).toMatchObject({ version: 1, groups: [{ name: '업무' }, { name: '자료' }], bookmarks: { length: 43 } })
  await page.keyboard.press('Escape')

  const nameGroup = async (question: string, name: string) => {
    await dialog(page, question).getByRole('textbox').fill(name)
    await page.keyboard.press('Enter')
    await expect(dialog(page)).toHaveCount(0)
  }
  await button(page, '새 그룹').click()
  await nameGroup('새 그룹 이름', ' 생활 ')
  await button(filters(page), '생활 0').hover()
  await button(filters(page), '그룹 메뉴').last().click()
  await button(page, '이름 바꾸기').click()
  await nameGroup('새 이름', '일상')

  await page.getByLabel('정렬').selectOption('title')
  await press(page, '날씨', '고정')
  await expect(bookmarkCards(page).first()).toContainText('날씨')
  await bookmarkCards(page).first().hover()
  await page.keyboard.press('ArrowDown')
  await expect(bookmarkCards(page).nth(1)).toHaveAttribute('aria-current', 'true')
  // The first ArrowUp goes from the second card back to the first, and the next one has nowhere to
  // go. That Enter opens 날씨 shows that the mark stops at the top and does not wrap round.
  for (const key of ['ArrowUp', 'ArrowUp', 'Enter']) await page.keyboard.press(key)
  await expect(bookmarkCard(page, '날씨')).toContainText('1회')
  await bookmarkCard(page, '날씨').dblclick()
  await expect(bookmarkCard(page, '날씨')).toContainText('2회')
  await page.keyboard.press('Control+E')
  await dialog(page, '북마크 편집').getByLabel('그룹').selectOption({ label: '일상' })
  await button(page, '저장').click()
  await expect(button(filters(page), '일상 1')).toBeVisible()
  // Looked at again after the edit, because the earlier 2회 could have been a passing value on the
  // way to 3회.
  await expect(bookmarkCard(page, '날씨'), 'A double click opens it once').toContainText('2회')

  // A click in the question is no click on the card.
  await press(page, '사양표', '삭제')
  await button(dialog(page, '북마크 삭제'), '취소').click()
  await expect(dialog(page)).toHaveCount(0)
  await press(page, '날씨', '삭제')
  await button(dialog(page, '북마크 삭제'), '삭제').click()
  await expect(bookmarkCards(page)).toHaveCount(2)
  // A visit count here would mean that the click on 취소 had also reached the card.
  await expect(bookmarkCard(page, '사양표').getByTitle('방문 횟수')).toBeHidden()

  await tab(page, '공유 인벤토리').click()
  await bookmarkSearch(page).fill('입찰')
  // The shared address is given to the personal 사양표 so that sharing it runs into a conflict. 기존
  // 가져오기 then drops the personal version, and the shared entry takes its place in the list.
  const sharedUrl = await bookmarkCard(page, '공공 입찰 공고').getByText('https://').innerText()
  await bookmarkSearch(page).fill('')
  await tab(page, '내 북마크').click()
  await press(page, '사양표', '편집')
  await page.getByLabel('URL', { exact: true }).fill(sharedUrl)
  await button(page, '저장').click()
  await expect(bookmarkCard(page, '사양표')).toContainText(sharedUrl)
  await press(page, '사양표', '공유 인벤토리에 등록')
  await button(page, '기존 가져오기').click()
  await expect(bookmarkCard(page, '사양표')).toBeHidden()
  await expect(bookmarkCard(page, '공공 입찰 공고')).toBeVisible()
})

test('bookmarks that could not be read do not look like none, and come at the next try', async ({ signInOnDesktop, control }) => {
  const page = await openBookmarks(await signInOnDesktop('한지우'))
  // Set after the first load and before the reload, so the page starts over with its queries
  // failing. The failure lasts until the release, which is why 다시 시도 comes after it.
  const disk = await control.host.fail('plugin.storage.sqlQuery', 'disk I/O error')
  await page.reload()
  await expect(page.getByRole('alert')).toContainText('disk I/O error')
  await disk.release()
  await button(page, '다시 시도').click()
  await expect(tab(page, '공유 인벤토리')).toContainText('40')
})
