/*
 * Measures what opening the first compose window loads and how fast keys appear in a long draft.
 * The draft is saved through the API before sign-in, found in the drafts folder by its subject and
 * closed again with the cancel button.
 */
import { bodyField, composeWindow } from '../../e2e/mail/compose-window'
import { mailFolders, openMail } from '../../e2e/mail/mailbox'
import { button } from '../../e2e/support/locators'
import { median } from '../figures'
import type { Scene } from '../scene'

const subject = '긴 보고서'
const paragraph = (n: number) =>
  `<p>${n}. 현장의 화면과 배선을 <strong>모두 점검</strong>했으며, 밝기와 음량은 협의한 값으로 맞추었습니다.</p>`

/** Typing at the end of a draft of 200 paragraphs. */
export const scene: Scene = {
  async play({ control, signIn, figure, screenshot }) {
    const jiwoo = await control.actAs('jiwoo.han')
    // Numbered from 1, so the text "200." below finds the last paragraph.
    const body_html = Array.from({ length: 200 }, (_, place) => paragraph(place + 1)).join('')
    await jiwoo.ask('POST', '/mail/drafts', { account_id: 'mail-jiwoo.han-1', subject, body_html })
    const { page, ...probes } = await signIn('한지우')
    await openMail(page)
    await mailFolders(page).getByRole('button', { name: '임시보관함' }).click()
    await page.getByText(subject).waitFor()

    // `loadedKiB` is read before and after the opening; the difference is the figure.
    const before = await probes.loadedKiB('script')
    await page.getByText(subject).click()
    await bodyField(page).getByText('200.').click()
    figure('loaded with the first compose window, KiB gzip', (await probes.loadedKiB('script')) - before)

    // The click lands somewhere inside the last paragraph; End moves the caret to the end of its
    // line.
    await page.keyboard.press('End')
    const keys: number[] = []
    for (const letter of ' 이상으로 점검 보고를 마칩니다') keys.push(await probes.paintAfterInput(() => page.keyboard.type(letter)))
    figure('key in the body, ms', median(keys), { atMost: 50 })
    // Has no limit of its own, unlike the median above.
    figure('slowest key, ms', Math.max(...keys))
    await screenshot(page, 'mail-editor')
    await button(composeWindow(page), '취소').click()
  },
}
