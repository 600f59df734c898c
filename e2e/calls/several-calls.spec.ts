/*
 * Checks what one person's second call does to the first, and what becomes of a call that reaches
 * a window still loading. The first test ends a running call to start another, then invites the
 * released person into the new one straight away. The second uses calls by tag in separate rooms,
 * so that a declined call and a later one cannot be taken for each other.
 */
import { button, dialog, pressToClose } from '../support/locators'
import { expect, test } from '../support/people'
import { acceptCall, callPeople, expectInCall, incomingCall, openCallTool, person, pickMembers } from './call-windows'
import { callByTag } from './voices'

const channel = '성수 플래그십 오픈'

test('a second call asks first and ends the one before, whose people can be called at once', async ({ signInOnDesktop }) => {
  const [jiwoo, harin, subin] = await Promise.all([signInOnDesktop('한지우'), signInOnDesktop('박하린'), signInOnDesktop('오수빈')])
  const tool = await openCallTool(jiwoo)
  const first = await callPeople(tool, channel, ['박하린'])
  const harins = await acceptCall(harin, '한지우')
  await Promise.all([expectInCall(first, '박하린'), expectInCall(harins, '한지우')])

  await button(tool, '새 통화').click()
  await button(dialog(tool, '채널 선택'), channel).click()
  await pickMembers(tool, ['오수빈'])
  // Pressed twice below. After the cancelled question the chosen member must still be selected,
  // because nobody picks 오수빈 again.
  const call = () => button(dialog(tool, '멤버 선택'), '통화 시작 (1)').click()
  await call()
  await button(dialog(tool, '지금 통화를 끝내고'), '취소').click()
  await expectInCall(first, '박하린')
  await call()
  const opened = tool.waitForEvent('popup')
  // Both old windows must close, the caller's and the other person's, so both waits are ready
  // before the confirmation.
  const ended = [first, harins].map((window) => window.waitForEvent('close'))
  await button(dialog(tool, '지금 통화를 끝내고'), '끝내고 걸기').click()
  const second = await opened
  await Promise.all(ended)
  await expectInCall(await acceptCall(subin, '한지우'), '한지우')

  // Not a minute later, as whoever is in no call.
  await button(second, '초대').click()
  await pickMembers(second, ['박하린'])
  await button(second, '초대 (1)').click()
  await expectInCall(await acceptCall(harin, '한지우'), '그룹 통화 · 3명')
})

test('who was declined is free for other calls, and whoever calls while a window still starts is heard', async ({
  signInOnDesktop,
  control,
}) => {
  const [jiwoo, harin] = await Promise.all([signInOnDesktop('한지우'), signInOnDesktop('박하린')])
  const jiwoos = await callByTag(jiwoo, ['harin.park'], 'declined')
  await button(incomingCall(harin), '거절').click()
  await expect(jiwoos.getByRole('status')).toContainText('통화에 다른 사람이 없습니다.')

  const start = await control.hold('GET /api/v1/channels')
  // Returning on commit leaves the page still loading, with its channel request held, so the call
  // arrives before the start is finished.
  await jiwoo.reload({ waitUntil: 'commit' })
  await start.caught()
  const harins = await callByTag(harin, ['jiwoo.han'], 'early')
  // The call was given bare ids, so this row is found by id and not by name.
  await expect(person(harins, 'jiwoo.han')).toContainText('호출 중…')
  await start.release()
  const answered = await acceptCall(jiwoo)
  await expectInCall(answered, '박하린')
  // Nobody was there any more.
  await expect.poll(() => jiwoos.isClosed()).toBe(true)
  await pressToClose(button(answered, '통화 종료'))
})
