import { answers } from '../../e2e/assistant/assistant-panel'
import { button, dialog, openChannel } from '../../e2e/support/locators'
import { median } from '../figures'
import type { Scene } from '../scene'

const answerCount = 200

const longAnswer = Array.from(
  { length: 6 },
  (_, n) =>
    `### ${n + 1}. 진행 상황\n\n오픈 준비는 **예정대로** 진행됩니다.\n\n- 전기 공사\n- 점검표\n\n| 항목 | 담당 |\n| --- | --- |\n| 포스터 | 서연 |`,
).join('\n\n')

/** A conversation of 200 long answers, and a question typed under it. */
export const scene: Scene = {
  async play({ signIn, answer, figure, screenshot }) {
    const { page, ...probes } = await signIn('한지우')
    await openChannel(page, /공지사항/)
    await answer(page, /\/channel-ai\/ask/, { ok: true, text: longAnswer })
    const assistant = dialog(page, 'AI 비서')
    const open = () => button(page, 'AI 비서').click()

    const field = { selector: '[role="dialog"] textarea' }
    figure('assistant for the first time, with its code, ms', await probes.paintAfterInput(open, field))
    await button(assistant, '닫기').click()
    await assistant.waitFor({ state: 'hidden' })
    figure('assistant over the page, ms', await probes.paintAfterInput(open, field), { atMost: 200 })

    const summary = button(assistant, '대화 요약')
    for (let n = 0; n < answerCount; n++) await summary.click()
    await button(answers(assistant), '복사')
      .nth(answerCount - 1)
      .waitFor()
    await screenshot(page, 'assistant')

    await assistant.getByRole('textbox').click()
    const keys: number[] = []
    const typing = await probes.smoothness(async () => {
      for (const letter of '오픈 준비는 어디까지 왔나요?') keys.push(await probes.paintAfterInput(() => page.keyboard.type(letter)))
    })
    figure('key under 200 long answers, ms', median(keys), { atMost: 50 })
    figure('longest task while typing, ms', typing.longestTaskMs, { atMost: 50 })
    await button(assistant, '닫기').click()

    const left = await probes.leftRunning(async () => {
      await open()
      await summary.waitFor()
      await button(assistant, '닫기').click()
    })
    figure('timers and listeners left after closing', left.timers + left.listeners, { atMost: 0 })
  },
}
