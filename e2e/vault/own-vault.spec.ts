/*
 * Drives the password vault through the desktop app's windows, from setup and unlocking to editing
 * and a change of master password. The page helpers open the vault window and unlock it, while the
 * control fixture makes host calls fail or hands back what was sent. Tests with 황보라 start without
 * a vault and create one; tests with 한지우 unlock the seeded one. The first test also decrypts the
 * stored records in Node with its own few lines of crypto, so the record format is checked apart
 * from the page that wrote it.
 */
import { constants, createDecipheriv, createPrivateKey, pbkdf2Sync, privateDecrypt } from 'node:crypto'
import { readPinRecord } from '../../src/platform/bridge/tool-records/passwords'
import { verifierMarker } from '../../src/vault/crypto/master-key'
import { button, dialog, openChannel } from '../support/locators'
import { expect, test } from '../support/people'
import { createEntry, entryRow, masterPassword, openVault, openVaultWindow, readPassword, unlock } from './vault-page'

/**
 * The parts of one AES-GCM record, each in base64. The tag is apart from the data because Node
 * takes it through setAuthTag and not as the end of the ciphertext.
 */
interface Sealed {
  iv: string
  tag: string
  data: string
}

const bytes = (text: string) => Buffer.from(text, 'base64')

/**
 * Needs a key of 32 bytes. A wrong key or a changed record makes final() throw, so a test fails
 * there instead of comparing garbage.
 */
function open({ iv, tag, data }: Sealed, key: Buffer): Buffer {
  const decipher = createDecipheriv('aes-256-gcm', key, bytes(iv)).setAuthTag(bytes(tag))
  return Buffer.concat([decipher.update(bytes(data)), decipher.final()])
}

/**
 * The passwords are distinctive because the first test ends by searching everything it collected
 * for them as plain substrings.
 */
const secrets = {
  first: 'First-master-9',
  second: 'Second-master-9',
  pin: '4827',
  personal: 'only-Bora-knows',
  shareable: 'team-Knows-this',
}

test('a vault is set up, opens on another machine, and keeps every entry through a new master password', async ({
  signInOnDesktop,
  control,
}) => {
  // The listener sits on the context and not on the page, so it hears the vault popup too. It has
  // to be there before that window opens, or the messages of the setup would be missed.
  const said: string[] = []
  const main = await signInOnDesktop('황보라')
  main.context().on('console', (message) => said.push(message.text()))
  const page = await openVaultWindow(main)

  const masterStep = page.getByRole('region', { name: '비밀번호 vault 만들기' })
  await masterStep.getByLabel('마스터 비밀번호').fill(secrets.first)
  await masterStep.getByLabel('한 번 더').fill('something else')
  await expect(masterStep.getByText('동일하지 않습니다.')).toBeVisible()
  await masterStep.getByLabel('한 번 더').fill(secrets.first)
  await button(masterStep, '다음 — PIN 설정').click()
  const pinStep = page.getByRole('region', { name: '평소 잠금 해제용 PIN' })
  // The PIN step has no button to press: filling the second field with the same four digits
  // finishes the setup, and the empty list appears.
  await pinStep.getByLabel('PIN 4자리').fill(secrets.pin)
  await pinStep.getByLabel('한 번 더').fill(secrets.pin)
  await expect(page.getByText('항목이 없습니다.')).toBeVisible()

  // The two entries cover both ways of sealing. The personal one is encrypted with the master key
  // itself, the other with a key of its own that is wrapped for the owner's RSA key.
  await createEntry(page, '개인 메일', secrets.personal, true)
  await createEntry(page, '전시 조명', secrets.shareable)

  await button(page, '마스터 비밀번호 변경').click()
  const change = dialog(page, '마스터 비밀번호 변경')
  await change.getByLabel('현재 마스터 비밀번호').fill(secrets.first)
  await change.getByLabel('새 마스터 비밀번호').fill(secrets.second)
  await change.getByLabel('한 번 더').fill(secrets.second)
  // The stored PIN record holds the master key, sealed with a key made from the PIN. A new master
  // password gives a new master key, so the PIN is needed to seal that one again.
  await change.getByLabel(/현재 PIN/).fill(secrets.pin)
  await button(change, '변경').click()
  await expect(page.getByText('마스터 비밀번호가 변경되었습니다.')).toBeVisible()
  expect(await readPassword(page, '개인 메일')).toBe(secrets.personal)
  await button(dialog(page, '개인 메일'), '닫기').click()
  // Locking and opening with the PIN shows that the PIN survived the change. The second machine
  // below has to ask for the master password.
  await button(page, '잠금').click()
  await page.getByLabel('PIN 4자리').fill(secrets.pin)
  await expect(entryRow(page, '전시 조명')).toBeVisible()

  const second = await openVaultWindow(await signInOnDesktop('황보라'))
  // The old password is tried first: a change that left it working would pass the rest of this
  // test.
  await unlock(second, secrets.first)
  await expect(second.getByText('잘못된 마스터 비밀번호')).toBeVisible()
  await unlock(second, secrets.second)
  expect(await readPassword(second, '전시 조명')).toBe(secrets.shareable)
  await button(dialog(second, '전시 조명'), '닫기').click()
  expect(await readPassword(second, '개인 메일')).toBe(secrets.personal)

  // Another implementation opens the stored records with nothing but the master password.
  const bora = await control.actAs('bora.hwang')
  const vault = (await bora.ask('GET', '/passwords/vault')).body
  // Salt and iteration count come from the stored vault, so they are not repeated here. The 32
  // bytes asked for are the length of an AES-256 key.
  const masterKey = pbkdf2Sync(secrets.second, bytes(vault.kdfSalt), vault.kdfIterations, 32, 'sha256')
  // The verifier keeps data and tag in one string with a bar between them, so "abc|def" gives data
  // "abc" and tag "def". The private key is stored with separate fields and goes to open() as it
  // is.
  const [data, tag] = vault.verifierData.split('|')
  expect(open({ iv: vault.verifierIv, data, tag }, masterKey).toString()).toBe(verifierMarker)
  // What was sealed is the private key as JSON text in JWK form, hence the parsing before Node can
  // import it.
  const privateKey = createPrivateKey({ key: JSON.parse(open(vault.encryptedPrivateKey, masterKey).toString()), format: 'jwk' })
  for (const { _id, cipherVersion } of (await bora.ask('GET', '/passwords/entries')).body.items) {
    const { cipher, itemKeyWrapped } = (await bora.ask('POST', `/passwords/entries/${_id}/reveal`)).body
    const unwrapping = { key: privateKey, padding: constants.RSA_PKCS1_OAEP_PADDING, oaepHash: 'sha256' }
    // Version 3 entries carry their own key, wrapped with RSA-OAEP; the personal entry has none
    // and opens with the master key. The hash must be SHA-256, because Node would otherwise use
    // SHA-1 and fail to unwrap.
    const key = cipherVersion === 3 ? privateDecrypt(unwrapping, bytes(itemKeyWrapped)) : masterKey
    expect(open(cipher, key).toString()).toBe(cipherVersion === 3 ? secrets.shareable : secrets.personal)
  }
  // The last save counts, since it has to hold the key of the second master password.
  const pinRecord = readPinRecord((await control.host.calls('password.pin.save')).at(-1)?.args[0])
  const pinKey = pbkdf2Sync(secrets.pin, bytes(pinRecord?.deviceSalt ?? ''), 200_000, 32, 'sha256')
  // Without a record the left side is undefined, which is not true, so a missing save fails here
  // too.
  expect(pinRecord && open(pinRecord.wrapped, pinKey).equals(masterKey)).toBe(true)

  // Playwright leaves IndexedDB out of the storage state unless it is asked for.
  const storage = await main.context().storageState({ indexedDB: true })
  const hostLog = await main.evaluate(() => api.diagnostics.collect())
  const traces = JSON.stringify([await control.requests(), await control.host.calls(), storage, hostLog, said])
  const { pin, ...passwords } = secrets
  // Four bare digits could turn up by chance inside a timestamp or base64 text. With its quotes
  // the PIN matches only as a whole JSON string.
  for (const secret of [...Object.values(passwords), `"${pin}"`]) expect(traces).not.toContain(secret)
})

test('the editor refuses what nobody could read, and loses nothing typed', async ({ signInOnDesktop, control }) => {
  const page = await openVaultWindow(await signInOnDesktop('한지우'))
  await unlock(page)
  // Two failures use up the first opening and the first retry; the second retry gets through.
  await control.host.fail('password.entries.get', 'HTTP 503', { times: 2 })
  await entryRow(page, '폰트 구독').click()
  await expect(page.getByText('HTTP 503')).toBeVisible()
  await button(page, '다시 시도').click()
  await expect(page.getByText('HTTP 503')).toBeVisible()
  await button(page, '다시 시도').click()

  await button(dialog(page, '폰트 구독'), '수정').click()
  const form = dialog(page, '항목 수정')
  await form.getByRole('textbox', { name: /^비밀번호/ }).fill('changed-Again-1')
  // Saving reveals the entry too, so this one failure hits the save. The typed password must still
  // be in the field for the second attempt.
  await control.host.fail('password.entries.reveal', 'HTTP 502', { times: 1 })
  await button(form, '저장').click()
  await expect(form.getByText('HTTP 502')).toBeInViewport()
  await expect(form.getByRole('textbox', { name: /^비밀번호/ })).toHaveValue('changed-Again-1')
  await button(form, '저장').click()
  await button(dialog(page, '폰트 구독'), '보기').click()
  await expect(dialog(page, '폰트 구독').getByText('changed-Again-1')).toBeVisible()

  // "AAAA" is three bytes in base64, far too short for an RSA-wrapped key, so the answer arrives
  // well but cannot be decrypted.
  await control.host.answer('password.entries.reveal', { cipher: { v: 3, iv: 'AAAA', tag: 'AAAA', data: '' }, itemKeyWrapped: 'AAAA' })
  await button(dialog(page, '폰트 구독'), '가리기').click()
  await button(dialog(page, '폰트 구독'), '보기').click()
  await expect(page.getByText('복호화에 실패했습니다.')).toBeVisible()
})

test('a vault made because a card asked for it opens in the window that asked, and a new password is not dropped unasked', async ({
  signInOnDesktop,
}) => {
  const main = await signInOnDesktop('황보라')
  await openChannel(main, '성수 플래그십 오픈')
  await button(main, '비밀번호 첨부').click()
  await expect(main.getByText(/비밀번호 금고를 먼저 설정해야 공유할 수 있습니다/)).toBeVisible()
  await main.keyboard.press('Escape')

  const page = await openVaultWindow(main)
  const masterStep = page.getByRole('region', { name: '비밀번호 vault 만들기' })
  await masterStep.getByLabel('마스터 비밀번호').fill(secrets.first)
  await masterStep.getByLabel('한 번 더').fill(secrets.first)
  await button(masterStep, '다음 — PIN 설정').click()
  await button(page, '건너뛰기').click()
  await button(main, '비밀번호 첨부').click()
  // The main window learns of the new vault without a reload, but it is unlocked separately from
  // the vault window.
  await unlock(dialog(main, '비밀번호 첨부'), secrets.first)
  await expect(dialog(main, '비밀번호 첨부').getByText('1. 공유할 비밀번호')).toBeVisible()

  await button(page, '새 항목').click()
  const form = dialog(page, '새 비밀번호')
  const question = dialog(page, '저장하지 않은 내용을 버릴까요?')
  await button(form, '복사').click()
  // Copying takes a moment. The check mark shows it is done, and only then does Escape have
  // something to ask about.
  await form.locator('.lucide-check').waitFor()
  await page.keyboard.press('Escape')
  await button(question, '취소').click()
  await expect(question).toBeHidden()
  await form.getByLabel('제목 *').fill('새 웹사이트')
  await form.getByLabel('제목 *').press('Enter')
  await button(dialog(page, '복사한 비밀번호 없이 저장할까요?'), '취소').click()
  await button(form, '이 비밀번호 사용').click()
  // The generated password is read before Escape, to prove that cancelling the question leaves the
  // same value in the field.
  const taken = await form.getByRole('status').textContent()
  await page.keyboard.press('Escape')
  await button(question, '취소').click()
  await expect(question).toBeHidden()
  await expect(form.getByRole('textbox', { name: /^비밀번호/ })).toHaveValue(taken ?? '')
  await page.keyboard.press('Escape')
  await button(question, '버리기').click()
  await button(page, '새 항목').click()
  await expect(form.getByRole('textbox', { name: /^비밀번호/ })).toHaveValue('')

  await page.keyboard.press('Escape')
  await button(page, '잠금').click()
  // Locking the vault window also locks the dialog in the main window, which asks for the master
  // password again.
  await expect(dialog(main, '비밀번호 첨부').getByPlaceholder('마스터 비밀번호')).toBeVisible()
})

test('a password that was being typed while another window changed the master password can still be saved', async ({ signInOnDesktop }) => {
  const page = await openVault(await signInOnDesktop('한지우'))
  const other = await page.context().newPage()
  await other.goto(page.url())
  await unlock(other)
  // The filter stays on in both windows. The later title "새 복지몰" still contains "복지몰", so the
  // renamed entry remains listed.
  for (const window of [page, other]) await window.getByPlaceholder('제목·사용자·URL·태그').fill('복지몰')
  await entryRow(other, '복지몰').click()
  await button(dialog(other, '복지몰'), '수정').click()
  const form = dialog(other, '항목 수정')
  await form.getByRole('textbox', { name: /^비밀번호/ }).fill(secrets.personal)
  // A personal entry is sealed with the master key, and this window still holds the old one after
  // the change below. That is why the save is refused until the box is unchecked.
  await form.getByRole('checkbox', { name: /개인 전용 모드/ }).check()

  await button(page, '마스터 비밀번호 변경').click()
  const change = dialog(page, '마스터 비밀번호 변경')
  await change.getByLabel('현재 마스터 비밀번호').fill(masterPassword)
  await change.getByLabel('새 마스터 비밀번호').fill(secrets.second)
  await change.getByLabel('한 번 더').fill(secrets.second)
  await button(change, '변경').click()
  await expect(page.getByText('마스터 비밀번호가 변경되었습니다.')).toBeVisible()

  await button(form, '저장').click()
  await expect(form.getByText(/개인 전용 모드를 끄고 먼저 저장하세요/)).toBeVisible()
  await form.getByRole('checkbox', { name: /개인 전용 모드/ }).uncheck()
  await form.getByLabel('제목 *').fill('새 복지몰')
  await button(form, '저장').click()
  await expect(form).toBeHidden()
  // The first window's list has heard of it.
  expect(await readPassword(page, '새 복지몰')).toBe(secrets.personal)
})
