/*
 * Takes calls through what can happen while they ring: answered, declined, unanswered, or taken on
 * one of two machines. The first test grows a call to three people and shrinks it again, with a
 * recording that must outlive the window it was made in. The second keeps one host's call open and
 * invites people into it one after another. Moving the clock stands for waiting, and nextJoin goes
 * before each new step that depends on the host still being counted as present.
 */
import type { SandboxControl } from '../../sandbox/server/control'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, messageField, messageRow, openChannel } from '../support/locators'
import { expect, test } from '../support/people'
import { acceptCall, callPeople, expectInCall, incomingCall, openCallTool, person, pickMembers } from './call-windows'

const channel = '성수 플래그십 오픈'

test('a call is answered, a third person is invited, one leaves, and the history and the channel know of it', async ({
  signInOnDesktop,
  control,
}) => {
  const [jiwoo, harin, subin] = await Promise.all([signInOnDesktop('한지우'), signInOnDesktop('박하린'), signInOnDesktop('오수빈')])
  // The same person as the guest, but speaking to the server directly, so that her recordings can
  // be counted after her window is gone.
  const harins = await control.actAs('harin.park')
  await openChannel(jiwoo, channel)
  const tool = await openCallTool(jiwoo)
  const host = await callPeople(tool, channel, ['박하린'])
  await expect(person(host, '박하린')).toContainText('호출 중…')
  await expect(incomingCall(harin).getByRole('alert')).toHaveText(/한지우.*Enter 수락 · Esc 거절$/)
  // Only what rings, which it does for half a minute.
  await expectAccessible(harin, '[role="dialog"]')
  const guest = await acceptCall(harin, '한지우')
  await Promise.all([expectInCall(host, '박하린'), expectInCall(guest, '한지우')])
  await expectAccessible(host)

  await button(guest, '녹음 시작').click()
  await button(host, '초대').click()
  const offered = dialog(host, '통화에 초대')
  // The list has to be filled first, since a count of zero for 박하린 would also hold while it is
  // still empty.
  await offered.getByRole('checkbox').first().waitFor()
  await expect(offered.getByRole('checkbox', { name: '박하린' })).toHaveCount(0)
  await pickMembers(host, ['오수빈'])
  await button(host, '초대 (1)').click()
  await expect(incomingCall(subin, '한지우')).toContainText('그룹 음성통화 · 2명')
  // Enter answers from anywhere, once the call has been seen.
  await messageField(subin).focus()
  // Registered before the first key press, as any of the tries below may open the window.
  const opened = subin.waitForEvent('popup')
  // A press that comes before the call counts as seen does nothing, so Enter is repeated until the
  // ringing is gone within half a second.
  await expect(async () => {
    await subin.keyboard.press('Enter')
    await expect(incomingCall(subin, '한지우')).toBeHidden({ timeout: 500 })
  }).toPass()
  const third = await opened
  for (const call of [host, guest, third]) await expectInCall(call, '그룹 통화 · 3명')
  await expect(third.getByText('박하린님이 녹음 중')).toBeVisible()

  // The window's own button ends the call too, and the recording is not lost: the desktop asks nothing, as a browser does here.
  guest.on('dialog', (question) => question.dismiss())
  const recordings = async () => (await harins.ask('GET', '/calls/recordings')).body.recordings.length
  const before = await recordings()
  // Closing with runBeforeUnload returns before the page is gone, so the close event is awaited
  // separately.
  await Promise.all([guest.waitForEvent('close'), guest.close({ runBeforeUnload: true })])
  await expect(third.getByText('박하린님이 녹음 중')).toBeHidden()
  expect(await recordings()).toBe(before + 1)
  await Promise.all([expectInCall(host, '오수빈'), expectInCall(third, '한지우')])
  // The waits are set up before the host closes. The third window must close by itself, because
  // its person is then alone.
  const ended = [host, third].map((call) => call.waitForEvent('close'))
  await Promise.all([...ended, host.close({ runBeforeUnload: true })])

  await expect(tool.getByRole('list', { name: '통화 기록' }).getByRole('listitem').first()).toContainText(/박하린 외 1명발신 · /)
  await expect(messageRow(jiwoo, /발신 그룹 음성통화 · /)).toContainText('통화 종료')
})

/** A device that has just repeated its join stays in the room while the clock is moved. */
async function nextJoin(control: SandboxControl, caller: string): Promise<void> {
  // Counts the signals this caller's desktop has sent so far that mention call:join.
  const joins = async () => {
    const signals = await control.host.calls('voiceCall.sendSignal', caller)
    return signals.filter(({ args }) => JSON.stringify(args).includes('call:join')).length
  }
  // With three joins seen so far, this waits for a fourth, for at most 30 seconds.
  const before = await joins()
  await expect.poll(joins, { timeout: 30_000 }).toBeGreaterThan(before)
}

test('a call is declined, not answered by who is in another one, and answered on one of two machines', async ({
  signInOnDesktop,
  control,
}) => {
  const [jiwoo, harin, harinAtHome, subin] = await Promise.all([
    signInOnDesktop('한지우'),
    signInOnDesktop('박하린'),
    signInOnDesktop('박하린'),
    signInOnDesktop('오수빈'),
  ])
  const host = await callPeople(await openCallTool(jiwoo), channel, ['박하린'])
  // It must have rung on the second machine before the first declines, or finding it hidden there
  // later would prove nothing.
  await incomingCall(harinAtHome, '한지우').waitFor()
  await button(incomingCall(harin, '한지우'), '거절').focus()
  await harin.keyboard.press('Enter')
  await expect(person(host, '박하린')).toContainText('거절됨')
  for (const main of [harin, harinAtHome]) await expect(incomingCall(main, '한지우')).toBeHidden()

  async function invite(name: string): Promise<void> {
    await button(host, '초대').click()
    await pickMembers(host, [name])
    await button(host, '초대 (1)').click()
  }
  // Who is in another call is not disturbed, and counts as not answering.
  const elsewhere = await callPeople(await openCallTool(subin), channel, ['최민준'])
  await expect(person(elsewhere, '최민준')).toContainText('호출 중…')
  // Earlier calls to the host are dropped, so the count of one below belongs to this invitation.
  await control.host.forgetCalls()
  await invite('오수빈')
  // The busy question shows that the invitation has reached 오수빈's desktop. Moving the clock sooner
  // could let it run out unseen.
  await expect.poll(async () => (await control.host.calls('voiceCall.isBusy', 'subin.oh')).length).toBe(1)
  await nextJoin(control, 'jiwoo.han')
  // 36 seconds go past the half minute of ringing, so the host sees no answer without the test
  // waiting that long.
  await control.advanceClock(36_000)
  await expect(person(host, '오수빈')).toContainText('응답 없음')
  await expect(incomingCall(subin, '한지우')).toBeHidden()

  await nextJoin(control, 'jiwoo.han')
  await invite('박하린')
  // Both machines must ring before one answers, so that the other falling silent is a result of
  // the answer.
  await incomingCall(harin, '한지우').waitFor()
  await expectInCall(await acceptCall(harinAtHome, '한지우'), '한지우')
  await expect(incomingCall(harin, '한지우')).toBeHidden()
})
