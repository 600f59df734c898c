/*
 * Records calls between two people and follows the recording into the channel, the call tool and
 * the server's file. The first test gives both people a tone, so that the downloaded audio can be
 * measured for both voices as well as for codec and length. The second makes the upload fail and
 * then stall, to show that a recording can be saved afterwards and that the other person's window
 * closes without waiting for it. The recording is running when the call ends, and hanging up is
 * what leads to the upload.
 */
import type { Page } from '@playwright/test'
import { ALL_FORMATS, BufferSource, Input } from 'mediabunny'
import { button, dialog, messageRow, openChannel, pressToClose } from '../support/locators'
import { expect, test } from '../support/people'
import { acceptCall, callPeople, expectInCall, openCallTool } from './call-windows'
import { giveVoice, tones } from './voices'

const channel = '성수 플래그십 오픈'

const row = (tool: Page, list: string) => tool.getByRole('list', { name: list }).getByRole('listitem').first()

/** What is to be recorded takes its time. */
async function passSeconds(seconds: number): Promise<void> {
  // The poll gives up after 30 seconds, so a longer wait than that can't be asked for.
  const since = Date.now()
  await expect.poll(() => Date.now() - since, { timeout: 30_000 }).toBeGreaterThan(seconds * 1000)
}

/** How strong each tone ever gets in the recording, by a filter over 50 ms at a time. */
function strengthsOf(page: Page, recording: string, tones: number[]): Promise<number[]> {
  return page.evaluate(
    async ([recording, tones]) => {
      const bytes = await (await fetch(`data:audio/webm;base64,${recording}`)).arrayBuffer()
      // decodeAudioData resamples to the context's rate, so the samples come at 48,000 a second
      // whatever the file holds.
      const sound = await new OfflineAudioContext(1, 1, 48_000).decodeAudioData(bytes)
      const samples = sound.getChannelData(0)
      // At 48,000 samples a second this is 2,400 samples, or 50 ms. Tones of 400, 700 and 1000 Hz
      // make 20, 35 and 50 whole turns in that time, so one hardly leaks into the measure of
      // another.
      const span = sound.sampleRate / 20
      return tones.map((hertz) => {
        const turn = 2 * Math.cos((2 * Math.PI * hertz) / sound.sampleRate)
        let strongest = 0
        // A remainder shorter than one span is left out, and a recording shorter than 50 ms yields
        // 0 for its tones.
        for (let start = 0; start + span <= samples.length; start += span) {
          let [last, before] = [0, 0]
          // This is the Goertzel filter: two running values, started afresh for each span, swell
          // when the samples swing at the wanted frequency.
          for (const sample of samples.subarray(start, start + span)) [last, before] = [sample + turn * last - before, last]
          // The squared hypotenuse is last² + before², which with the last term gives the tone's
          // power in this span. Keeping the maximum means a voice needs to be clear in one span,
          // not throughout.
          strongest = Math.max(strongest, Math.hypot(last, before) ** 2 - turn * last * before)
        }
        return strongest
      })
    },
    [recording, tones] as const,
  )
}

test('a recorded call is told of in its channel, and can be heard and read afterwards', async ({ signInOnDesktop, control, address }) => {
  const [jiwoo, harin] = await Promise.all([signInOnDesktop('한지우'), signInOnDesktop('박하린')])
  await openChannel(jiwoo, channel)
  // The tones go in before a call window exists, because an init script takes effect in documents
  // loaded after it was added.
  await giveVoice(jiwoo, tones.jiwoo)
  await giveVoice(harin, tones.harin)
  const tool = await openCallTool(jiwoo)
  const host = await callPeople(tool, channel, ['박하린'])
  const guest = await acceptCall(harin, '한지우')
  await Promise.all([expectInCall(host, '박하린'), expectInCall(guest, '한지우')])

  // Taken before the click and compared after both windows have closed, so the span is an upper
  // bound for the recording's length.
  const recordedSince = Date.now()
  await button(host, '녹음 시작').click()
  await expect(guest.getByText('한지우님이 녹음 중')).toBeVisible()
  await passSeconds(5)
  await Promise.all([guest.waitForEvent('close'), pressToClose(button(host, '통화 종료'))])
  const recordedSeconds = (Date.now() - recordedSince) / 1000

  await expect(messageRow(jiwoo, /발신 음성통화 · /)).toContainText('녹음 첨부 — 녹화함에서 확인')
  await expect(row(tool, '통화 기록').getByLabel('녹음됨')).toBeVisible()
  await tool.getByRole('tab', { name: '녹화함' }).click()
  await expect(row(tool, '녹음')).toContainText(/박하린(방금|\d분 전)/)
  await button(row(tool, '녹음'), '재생').click()
  // Accepts 0:05 to 0:59, so the five seconds waited above must show in the length.
  await expect(
    row(tool, '녹음')
      .getByText(/^0:(0[5-9]|[1-5]\d)$/)
      .last(),
  ).toBeVisible()
  await button(row(tool, '녹음'), '전사 보기').click()
  await expect(dialog(tool, '박하린 · 통화 전사')).toContainText('박하린 님과 나눈 통화', { timeout: 30_000 })

  const owner = await control.actAs('jiwoo.han')
  const [recording] = (await owner.ask('GET', '/calls/recordings')).body.recordings
  const file = await fetch(address + recording.audio_url, { headers: { 'x-client-token': owner.token } })
  const bytes = Buffer.from(await file.arrayBuffer())
  const input = new Input({ formats: ALL_FORMATS, source: new BufferSource(bytes) })
  expect((await input.getPrimaryAudioTrack())?.codec).toBe('opus')
  const seconds = await input.computeDuration()
  expect(seconds).toBeGreaterThan(4.5)
  expect(seconds).toBeLessThan(recordedSeconds + 0.5)
  expect(Math.abs(seconds - recording.duration_sec)).toBeLessThan(1.5)
  // Nobody in this call plays 태경's 700 Hz, so its strength is the floor that both voices must
  // exceed five times. A missing result counts as 0 and fails the comparison.
  const [hostVoice = 0, guestVoice = 0, silence = 0] = await strengthsOf(tool, bytes.toString('base64'), [
    tones.jiwoo,
    tones.harin,
    tones.taekyung,
  ])
  expect(hostVoice).toBeGreaterThan(silence * 5)
  expect(guestVoice).toBeGreaterThan(silence * 5)
})

/**
 * Leaves the recording running; the caller ends the call to finish it.
 */
async function record(call: Page): Promise<void> {
  await button(call, '녹음 시작').click()
  await passSeconds(1.5)
}

test('a recording that could not be saved can be saved later, and no upload keeps anybody in a call', async ({
  signInOnDesktop,
  control,
}) => {
  const [jiwoo, harin] = await Promise.all([signInOnDesktop('한지우'), signInOnDesktop('박하린')])
  await openChannel(jiwoo, channel)
  const tool = await openCallTool(jiwoo)
  const first = await callPeople(tool, channel, ['박하린'])
  const guest = await acceptCall(harin, '한지우')
  await Promise.all([expectInCall(first, '박하린'), expectInCall(guest, '한지우')])
  await record(first)
  const refusal = await control.refuse('POST /api/v1/uploads', 507, { error: '저장 공간이 부족합니다.' })
  // The guest's window must close although the upload is refused. The host's gets a plain click,
  // since it stays open with the alert.
  await Promise.all([guest.waitForEvent('close'), button(first, '통화 종료').click()])
  await expect(first.getByRole('alert')).toContainText('녹음 저장 실패: ')
  await refusal.release()

  // The window stays for the text, and new calls ring.
  const host = await callPeople(await openCallTool(harin), channel, ['한지우'])
  const second = await acceptCall(jiwoo, '박하린')
  await expect(row(tool, '통화 기록').getByLabel('녹음됨')).toBeHidden()
  await pressToClose(button(first, '다시 시도'))
  await expect(row(tool, '통화 기록').getByLabel('녹음됨')).toBeVisible()
  // Saving late must not post a second message about the same call.
  await expect(messageRow(jiwoo, /발신 음성통화 · /)).toHaveCount(1)
  await expectInCall(second, '박하린')
  await record(second)
  const upload = await control.hold('POST /api/v1/uploads')
  await Promise.all([host.waitForEvent('close'), button(second, '통화 종료').click()])
  // The other side has already closed by now while the upload is still held, which shows that
  // nobody waits for it. The recorder's own window closes once the upload is released.
  await upload.caught()
  await expect(second.getByText('녹음 저장 중…')).toBeVisible()
  await Promise.all([second.waitForEvent('close'), upload.release()])
})
