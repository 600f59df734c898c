import type { Locator } from '@playwright/test'

const leadingConsonants = 'ㄱㄲㄴㄷㄸㄹㅁㅂㅃㅅㅆㅇㅈㅉㅊㅋㅌㅍㅎ'

/** What the field shows key by key: ㅎ, 하, 한. Nothing for a sign that is no Korean syllable. */
function stagesOf(sign: string): string[] {
  if (!/[가-힣]/.test(sign)) return []
  const [consonant = '', vowel = ''] = sign.normalize('NFD')
  return [...new Set([leadingConsonants.charAt(consonant.charCodeAt(0) - 0x1100), (consonant + vowel).normalize(), sign])]
}

/**
 * Types as a Korean input method does, and like it leaves the last syllable in composition. `pressEnter` is the Enter
 * that only ends that composition, which no field may take for its own; `commit` ends it without a key.
 */
export async function typeKorean(field: Locator, text: string) {
  await field.focus()
  const page = field.page()
  const devtools = await page.context().newCDPSession(page)
  // Nobody's keys follow one another faster than the page can take them in.
  const pause = () => page.evaluate((ms) => new Promise((resolve) => setTimeout(resolve, ms)), 20)
  let composing = ''
  const commit = async () => {
    if (!composing) return
    await devtools.send('Input.insertText', { text: composing })
    composing = ''
    await pause()
  }
  for (const sign of text) {
    await commit()
    const stages = stagesOf(sign)
    if (stages.length === 0) await page.keyboard.type(sign)
    for (const stage of stages) {
      await devtools.send('Input.imeSetComposition', { text: stage, selectionStart: 1, selectionEnd: 1 })
      composing = stage
      await pause()
    }
  }
  const pressEnter = async () => {
    const key = { key: 'Enter', code: 'Enter', windowsVirtualKeyCode: 229 }
    await devtools.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', ...key })
    await commit()
    await devtools.send('Input.dispatchKeyEvent', { type: 'keyUp', ...key })
  }
  return { commit, pressEnter }
}
