/*
 * Fills a vault with 2,000 sealed entries, then measures its unlocking, a search, a change of the
 * master password and what a lock leaves behind. The sealing key is derived from the master
 * password and the account's own salt. A wrapper put into the page before the unlock times the key
 * derivations, so that their cost can be taken out of the result. The last round comes after the
 * change and therefore unlocks with the new password.
 */
import type { Page } from '@playwright/test'
import { button, dialog } from '../../e2e/support/locators'
import { entryRow, masterPassword, openVaultWindow, unlock } from '../../e2e/vault/vault-page'
import { deriveMasterKey, sealText } from '../../sandbox/server/routes/vault/passwords/sealing'
import type { Scene } from '../scene'

const entryCount = 2000
const personalCount = 100

/** How long the page waits for its key derivations, and how many there are. */
const watchDerivations = (page: Page) =>
  page.evaluate(() => {
    const derivations: number[] = []
    // The original has to be kept before it is replaced, or the wrapper would call itself.
    const derive = SubtleCrypto.prototype.deriveBits
    SubtleCrypto.prototype.deriveBits = async function (...args) {
      const startedAt = performance.now()
      // The native method needs its `SubtleCrypto` object as `this`. If it fails, the error goes
      // on to the caller and no time is noted.
      const bits = await derive.apply(this, args)
      derivations.push(performance.now() - startedAt)
      return bits
    }
    // Held on the page's global object, where a later `evaluate` can find it.
    Reflect.set(globalThis, 'derivations', derivations)
  })
/**
 * `splice(0)` hands over the times and empties the same array, which the wrapper goes on filling.
 */
const derivationsOf = (page: Page): Promise<number[]> => page.evaluate(() => Reflect.get(globalThis, 'derivations').splice(0))

export const scene: Scene = {
  async play({ control, signIn, probe, figure, screenshot }) {
    const jiwoo = await control.actAs('jiwoo.han')
    const vault = (await jiwoo.ask('GET', '/passwords/vault')).body
    const masterKey = await deriveMasterKey(masterPassword, vault.kdfSalt)
    for (let n = 1; n <= entryCount; n++) {
      const personal = n <= personalCount
      // Nothing opens the shareable ones here, so any key will do.
      const password = personal
        ? { passwordCipher: sealText(2, `password ${n}`, masterKey) }
        : { passwordCipher: sealText(3, `password ${n}`, masterKey), keyBox: { [vault.userId]: 'AAAA' } }
      await jiwoo.ask('POST', '/passwords/entries', { title: `현장 기기 ${n}번`, username: 'admin', url: `10.0.0.${n % 250}`, ...password })
    }

    const main = await signIn('한지우', 'desktop')
    const { page, ...probes } = await probe(await openVaultWindow(main.page))
    await watchDerivations(page)
    const row = (n: number) => ({ selector: '[aria-label="비밀번호 목록"] button', text: `현장 기기 ${n}번` })

    // Set from inside the callback, because `smoothness` returns figures of its own.
    let opening = 0
    const whileUnlocking = await probes.smoothness(async () => {
      opening = await probes.paintAfterInput(() => unlock(page), row(entryCount))
    })
    const derivations = await derivationsOf(page)
    figure('key derivations of an unlock', derivations.length, { atMost: 1 })
    // An unlock of 900 ms with one derivation of 700 would leave 200 for the rest.
    figure('unlock beside them, ms', opening - derivations.reduce((sum, ms) => sum + ms, 0), { atMost: 300 })
    figure('longest task while unlocking, ms', whileUnlocking.longestTaskMs, { atMost: 100 })
    await screenshot(page, 'vault')

    const field = page.getByPlaceholder('제목·사용자·URL·태그')
    // The list is emptied first, so that the row waited for must come from the new answer. The key
    // then replaces the selected text, which makes the query `1`; entry 2000 has a 1 only in its
    // url.
    await field.fill('nothing')
    await page.getByText('항목이 없습니다.').waitFor()
    await field.selectText()
    const found = await probes.paintAfterAnswer(/entries\.list.*"q":"1"/, () => page.keyboard.press('1'), row(entryCount))
    figure('200 rows after the host has found them, ms', found, { atMost: 150 })

    await button(page, '마스터 비밀번호 변경').click()
    const change = dialog(page, '마스터 비밀번호 변경')
    await change.getByLabel('현재 마스터 비밀번호').fill(masterPassword)
    await change.getByLabel('새 마스터 비밀번호').fill('Another-vault-2')
    await change.getByLabel('한 번 더').fill('Another-vault-2')
    const startedAt = performance.now()
    await button(change, '변경').click()
    await page.getByText('✓ 변경 완료').waitFor({ timeout: 60_000 })
    figure('change of the master password, ms', performance.now() - startedAt, { atMost: 10_000 })
    await dialog(page).waitFor({ state: 'hidden' })

    // Locked before the count begins, as the counted round ends locked too.
    await button(page, '잠금').click()
    const left = await probes.leftRunning(async () => {
      await unlock(page, 'Another-vault-2')
      await entryRow(page, `현장 기기 ${entryCount}번`).click()
      await button(dialog(page), '닫기').click()
      await button(page, '잠금').click()
    })
    figure('timers and listeners left after a lock', left.timers + left.listeners, { atMost: 0 })
  },
}
