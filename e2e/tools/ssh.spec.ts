/*
 * Drives the SSH tools against a sandbox server, with terminals that open as windows of their own.
 * A connection starts from the form or from a saved host, the terminal window asks about an
 * unknown host key, and the outcome is read from its status. The tests share this path and look at
 * different parts of it: what reaches the shell, what is recorded, which login is kept for which
 * address, and what a half-filled form remembers. Calls to the desktop host are read back,
 * answered with failures or pushed from outside, so the order of those switches and the clicks
 * after them matters.
 */
import { changeHostKey, readSshLogin } from '../../sandbox/server/routes/tools/ssh-servers/switches'
import { expectAccessible } from '../support/accessibility'
import { typeKorean } from '../support/korean-input'
import { button, dialog, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { connectBy, enterCommand, openToolWindow, state, terminalInput, terminalText, trustHostKey } from './ssh-windows'

/**
 * Title of the question that stands before a destructive command, in the terminal as well as in
 * the field for diagnosing.
 */
const danger = /파괴적 명령 감지/

test('from an open port to a terminal; known keys ask nothing, and a changed one warns', async ({ signInOnDesktop, control }) => {
  const { user, password } = await control.turn(readSshLogin)
  const page = await openToolWindow(await signInOnDesktop('한지우'), '네트워크 스캐너')
  await button(page, '새 스캔').click()
  await button(page, '스캔').click()
  await page.getByPlaceholder('IP / 호스트 / MAC / 메모 검색').fill('192.0.2.11')
  await page.getByRole('grid', { name: '호스트' }).getByText('192.0.2.11', { exact: true }).click()
  // A click on the open port hands the scanned address over to the form for a new connection, so
  // the host isn't typed here.
  await button(dialog(page, /^192\.0\.2\.11/), '22 ssh').click()

  await button(page, '허용').click()
  const connection = dialog(page, '새 SSH 연결')
  await expect(connection.getByLabel('호스트 *')).toHaveValue('192.0.2.11')
  await connection.getByLabel('사용자 *').fill(user)
  await connection.getByLabel('비밀번호 *').fill(password)
  const terminal = await connectBy(page, button(connection, '연결'))
  await trustHostKey(terminal)
  await expect(state(terminal)).toHaveText('연결됨')
  await expect(terminalText(terminal)).toContainText('$')

  const sizes = () => control.host.calls('ssh.resize')
  // Reads the column count from the latest resize sent to the host. Before any such call this is
  // NaN, which no comparison passes.
  const columns = async () => Number((await sizes()).at(-1)?.args[1])
  const before = await columns()
  await terminal.setViewportSize({ width: 1200, height: 700 })
  await expect.poll(columns).toBeGreaterThan(before)

  await expect(terminalInput(terminal)).toBeFocused()
  await terminal.keyboard.type('echo ')
  const { commit } = await typeKorean(terminalInput(terminal), '안녕 서버')
  await commit()
  await terminal.keyboard.press('Enter')
  // Once in the line that was typed and once in the output of `echo`.
  await expect(terminalText(terminal).getByText('안녕 서버')).toHaveCount(2)

  // What is pasted can't give the shell a sign of the terminal's own.
  await terminalInput(terminal).evaluate((field) => {
    const clipboardData = new DataTransfer()
    // `ESC[201~` is the sign by which a terminal marks the end of a paste; a shell that got it
    // from the text would take what follows as typed. What is written to the session below has
    // lost the escape character and keeps the rest as plain text.
    clipboardData.setData('text/plain', 'echo 붙여넣기\x1b[201~')
    field.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  })
  const written = async () => (await control.host.calls('ssh.write')).at(-1)?.args[1]
  await expect.poll(written).toBe('echo 붙여넣기[201~')
  // Sends off the pasted line, so that the next command starts on an empty one.
  await terminal.keyboard.press('Enter')

  // A link that the server marks as such opens like any other, without the browser's own question.
  const sessionId = new URL(terminal.url()).searchParams.get('ssh-session')
  // Pushed as if it were output of the server, in the escape sequence for links (OSC 8): address
  // first, then the visible text. The session's id is in the window's own address.
  await control.host.push('ssh.onData', { sessionId, data: '\x1b]8;;https://wiki.example/\x07위키\x1b]8;;\x07\r\n' })
  const link = terminalText(terminal).getByText('위키', { exact: true })
  // The terminal picks up a link when the pointer is over it, so hovering comes before the click.
  // `force` skips Playwright's check for other elements lying over the text.
  await link.hover({ force: true })
  await Promise.all([terminal.context().waitForEvent('page'), link.click({ force: true })])
  // The page that the link opened has come to the front; the terminal needs the keyboard again.
  await terminal.bringToFront()

  await enterCommand(terminal, 'cat nothing')
  await expect(terminalText(terminal)).toContainText('AI 진단 [warning]')

  await enterCommand(terminal, 'rm -rf /')
  await expect(dialog(terminal, danger)).toContainText('루트/홈 전체 재귀 삭제 (rm -rf)')
  await terminal.keyboard.press('Escape')
  // The file tells whether the command ran: after Escape it can still be read, and after the
  // forced run it is gone.
  await enterCommand(terminal, 'cat /etc/hostname')
  await expect(terminalText(terminal).getByText('sandbox', { exact: true })).toBeVisible()
  await enterCommand(terminal, 'rm -rf /')
  await button(dialog(terminal, danger), '실행 강행').click()
  await enterCommand(terminal, 'cat /etc/hostname')
  await expect(terminalText(terminal)).toContainText('cat: /etc/hostname: No such file or directory')
  await terminal.close()

  const again = await connectBy(page, button(page, '새 창에서 연결'))
  await expect(state(again)).toHaveText('연결됨')
  // Looked at once the session stands, when a question about the key would already have come.
  await expect(dialog(again)).toHaveCount(0)
  await again.close()

  // The server now shows another key than the one saved for it at the first connection.
  await control.turn(changeHostKey, { server: 'build' })
  const changed = await connectBy(page, button(page, '새 창에서 연결'))
  const warning = dialog(changed, /호스트 키 변경 감지/)
  await expect(button(warning, '거부 (안전)')).toBeFocused()
  await expectAccessible(changed)
  // The focus is on the refusal, and neither Escape nor an Enter after it may accept the new key:
  // the session must end.
  await changed.keyboard.press('Escape')
  await changed.keyboard.press('Enter')
  await expect(state(changed)).toHaveText('종료')
})

test('what runs on a saved host is recorded, searched and diagnosed', async ({ signInOnDesktop, control }) => {
  const page = await openToolWindow(await signInOnDesktop('한지우'), 'SSH 터미널')
  await page.getByRole('tab', { name: '기록·분석' }).click()
  const rows = page.getByRole('group', { name: '명령 기록' }).getByRole('button')
  await expect(rows).toHaveCount(5)
  await button(page, '실패만').click()
  await expect(rows).toHaveCount(2)
  // Clicked again to take the filter off, since the counts below are over all records.
  await button(page, '실패만').click()
  await expectAccessible(page)

  await page.getByRole('tab', { name: '상세' }).click()
  // The field for diagnosing needs an open session to the host, so a terminal is connected first
  // and kept open.
  const terminal = await connectBy(page, button(page, '새 창에서 연결'))
  await trustHostKey(terminal)
  await expect(state(terminal)).toHaveText('연결됨')

  await page.getByRole('tab', { name: '기록·분석' }).click()
  const command = page.getByRole('textbox', { name: '진단 명령' })
  await command.fill('df -h')
  await command.press('Enter')
  // The five from the start and the one just run. The newest stands first, which the next lines
  // rely on.
  await expect(rows).toHaveCount(6)
  await rows.first().click()
  await expect(page.getByRole('region', { name: 'AI 진단' })).toContainText('디스크가 거의 가득 찼습니다.')
  // What is typed in the terminal joins the list by itself, without its secret.
  await enterCommand(terminal, 'echo password=hunter2')
  // Stops after the beginning of the mask, so its exact wording may change; the secret would have
  // to stand right there.
  await expect(rows.first()).toContainText('echo password=‹redacted')

  await command.fill('chmod 777 /etc')
  await command.press('Enter')
  await expect(dialog(page, danger)).toContainText('시스템 경로 777 권한')
  await page.keyboard.press('Escape')
  // The dismissed command stays in the field, ready to be corrected.
  await expect(command).toHaveValue('chmod 777 /etc')

  await terminal.close()
  // With its only terminal closed, the host has no session left and the field says so.
  await expect(page.getByPlaceholder('연결된 세션 없음 — 호스트에 먼저 연결')).toBeVisible()

  // The stored login can't be opened now. The tool then falls back to the form, where just the
  // password is missing.
  await control.host.fail('ssh.unwrapCredential', '열쇠가 없습니다')
  await page.getByRole('tab', { name: '상세' }).click()
  await button(page, '새 창에서 연결').click()
  await expect(toast(page, '자격증명 복호화 실패: 열쇠가 없습니다')).toBeVisible()
  const connection = dialog(page, '새 SSH 연결')
  await connection.getByLabel('비밀번호 *').fill('wrong')
  // The host's key was saved at the first connection, so this one goes straight to the failed
  // login without a question.
  const refused = await connectBy(page, button(connection, '연결'))
  await expect(state(refused)).toContainText('오류: 인증 실패')
})

test('a host stays the chosen one until another is clicked, and its login is for its own address', async ({ signInOnDesktop, control }) => {
  const { user, password } = await control.turn(readSshLogin)
  const page = await openToolWindow(await signInOnDesktop('한지우'), 'SSH 터미널')
  const saved = page.getByRole('list', { name: '저장된 호스트' }).getByRole('button')
  // The details of a host are a region with its name, so finding that region means that this host
  // is the chosen one.
  const chosen = (name: string) => page.getByRole('region', { name })

  await saved.filter({ hasText: '파일 서버' }).click()
  await button(page, '즐겨찾기').click()
  await expect(saved.filter({ hasText: '파일 서버' }).getByLabel('즐겨찾기')).toBeVisible()
  // In a wide window, where list and details stand side by side, Escape must not give up the
  // choice. The narrow window further down behaves otherwise.
  await page.keyboard.press('Escape')
  await expect(chosen('파일 서버')).toBeVisible()
  // No server ever gets the key, so it stays for the new address.
  await button(page, '편집').click()
  await page.getByLabel('호스트', { exact: true }).fill('192.0.2.77')
  await button(page, '저장').click()
  await expect(chosen('파일 서버')).toContainText('192.0.2.77')
  await expect(chosen('파일 서버')).toContainText('개인키 · vault')

  // The one that is there at the start, too, although it sinks in the list.
  await page.reload()
  await expect(chosen('빌드 서버')).toBeVisible()
  await button(page, '즐겨찾기 해제').click()
  // The other host was marked as a favourite above and now leads the list, while the chosen one
  // has lost its mark.
  await expect(saved.first()).toContainText('파일 서버')
  await expect(chosen('빌드 서버')).toBeVisible()

  // A mistyped login opens nothing, so it replaces none.
  const connection = dialog(page, '새 SSH 연결')
  // Resolves as soon as the terminal window exists, without waiting for the login, so one caller
  // can watch it fail and the other can close it early.
  const connectMistyped = async () => {
    await button(page, '새 연결').click()
    await connection.getByLabel('호스트 *').fill('build.brevant.example')
    await connection.getByLabel('사용자 *').fill(user)
    await connection.getByLabel('비밀번호 *').fill('mistyped')
    return connectBy(page, button(connection, '연결'))
  }
  const refused = await connectMistyped()
  await trustHostKey(refused)
  await expect(state(refused)).toContainText('오류: 인증 실패')
  await refused.close()
  // Closed before it has loaded, a window tells nobody how its session ends.
  await (await connectMistyped()).close()
  // The saved password still opens the session, so neither mistyped attempt has taken its place.
  // The text passed to `expect` tells which round failed.
  for (const time of ['first', 'second']) {
    const kept = await connectBy(page, button(page, '새 창에서 연결'))
    await expect(state(kept), time).toHaveText('연결됨')
    await kept.close()
  }

  await button(page, '편집').click()
  await page.getByLabel('호스트', { exact: true }).fill('192.0.2.11')
  await button(page, '저장').click()
  // Unlike the key above, a password doesn't move to a new address: the host goes back to asking
  // at every connection.
  await expect(chosen('빌드 서버')).toContainText('매 연결 시 입력')
  await button(page, '새 창에서 연결').click()
  await connection.getByLabel('비밀번호 *').fill(password)
  const first = await connectBy(page, button(connection, '연결'))
  // The key was saved for the former address, so the new one asks again.
  await trustHostKey(first)
  // The login has worked, and the password is now kept for the new address.
  await expect(chosen('빌드 서버')).toContainText('· vault')
  await first.close()
  // The form was opened for the chosen host, so its login joined that host and made no fourth
  // entry.
  await expect(saved).toHaveCount(3)
  // Connects without the form, with the password that has just been stored.
  await expect(state(await connectBy(page, button(page, '새 창에서 연결')))).toHaveText('연결됨')

  // Where it covers the list, Escape leads back there.
  await page.setViewportSize({ width: 500, height: 800 })
  // At this width the details take the place of the list, so none of its entries are left in the
  // page.
  await expect(saved).toHaveCount(0)
  await expect(chosen('빌드 서버')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(chosen('빌드 서버')).toBeHidden()
  await expect(saved).toHaveCount(3)

  // A name of its own makes another host of the same address, and that of the first stays.
  await button(page, '새 연결').click()
  await connection.getByLabel('표시 이름 (선택)').fill('점검용')
  await connection.getByLabel('호스트 *').fill('192.0.2.11')
  await connection.getByLabel('사용자 *').fill(user)
  await connection.getByLabel('비밀번호 *').fill('mistyped')
  await connectBy(page, button(connection, '연결'))
  // The password is wrong, yet the host is listed: a new entry doesn't wait for a login that
  // works.
  await expect(chosen('점검용')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(saved).toHaveCount(4)
  await expect(saved.filter({ hasText: '빌드 서버' })).toBeVisible()
})

test('a half-typed connection outlives a reload, but for its password, and ends when it is closed', async ({ signInOnDesktop }) => {
  const page = await openToolWindow(await signInOnDesktop('한지우'), 'SSH 터미널')
  const connection = dialog(page, '새 SSH 연결')
  await button(page, '새 연결').first().click()
  await connection.getByLabel('호스트 *').fill('192.0.2.77')
  await connection.getByLabel('비밀번호 *').fill('unseen')
  // Copies the whole store into one string, so the password is searched for under every key.
  expect(await page.evaluate(() => JSON.stringify({ ...localStorage }))).not.toContain('unseen')
  await page.reload()
  await button(page, '새 연결').first().click()
  await expect(connection.getByLabel('호스트 *')).toHaveValue('192.0.2.77')
  // The host comes back from the draft and the password doesn't, since it was never part of it.
  await expect(connection.getByLabel('비밀번호 *')).toHaveValue('')
  await connection.getByLabel('비밀번호 *').fill('unseen')
  // Closing the form on purpose throws the draft away, unlike the reload above, so both fields are
  // empty the next time.
  await page.keyboard.press('Escape')
  await expect(connection).toBeHidden()
  await button(page, '새 연결').first().click()
  await expect(connection.getByLabel('호스트 *')).toHaveValue('')
  await expect(connection.getByLabel('비밀번호 *')).toHaveValue('')
})
