/*
 * Runs the exchange between the roadmap and a separate Node process through a folder on disk. The
 * app names the folder in a toast, the test takes the script out of the README there and starts
 * it, and its effect is read back from the window and from state.json. A decision is added in the
 * window while the script's write is held, so that both changes meet on one item. A malformed
 * command comes last, after which the log has to count one success and one failure.
 */
import { execFile } from 'node:child_process'
import { readFile, rename, stat, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { button, dialog, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { itemDetail, openItem, openRoadmap } from './roadmap-page'

const jsonIn = async (folder: string, name: string) => JSON.parse(await readFile(join(folder, name), 'utf8'))

test('another program follows the folder’s README and reports progress, while the user decides on the same item', async ({
  signInOnDesktop,
  control,
}) => {
  const page = await openRoadmap(await signInOnDesktop('한지우'))
  await button(page, '설정').click()
  await page.getByText('외부 File Agent', { exact: true }).click()
  const started = toast(page, /File Agent 활성화 — \//)
  const folder = /— (\/\S+)/.exec(await started.innerText())?.[1] ?? ''
  await button(page, '뒤로').click()
  expect((await stat(folder)).mode & 0o777).toBe(0o700)

  // The script that the README offers, run as a process of its own.
  const [, script = ''] = /```js\n([\s\S]+?)```/.exec(await readFile(join(folder, 'README.md'), 'utf8')) ?? []
  await writeFile(join(folder, 'report.mjs'), script)

  await openItem(page, 'CR-2')
  await itemDetail(page).getByRole('textbox').fill('글만 먼저 맞춘다')
  // The hold has to be set before the script starts, so that its report is the write that gets
  // caught. The decision is then added while that write is pending, and neither may overwrite the
  // other.
  const write = await control.host.hold('plugin.storage.sqlRun', { times: 1 })
  const reporting = promisify(execFile)(process.execPath, ['report.mjs', 'CR-2', '40', '초안 완료'], { cwd: folder })
  await write.caught()
  await button(itemDetail(page), '추가').click()
  await write.release()

  const { stdout } = await reporting
  // The script was given 40 but prints 0%, which is how the item stood before the report.
  expect(stdout).toContain('[CR-2] 메시지 드래프트: 0%')
  expect(stdout).toContain('"ok": true')
  await button(page, '새로고침').click()
  await expect(itemDetail(page)).toContainText('초안 완료')
  await expect(itemDetail(page)).toContainText('글만 먼저 맞춘다')
  await expect
    .poll(async () => (await jsonIn(folder, 'state.json')).items.find(({ id }: { id: string }) => id === 'CR-2'))
    .toMatchObject({ progress: 40, status: 'in_progress', updates: [{ by: 'file-agent' }], decisions: [{ by: 'me' }] })

  // Written elsewhere first and then renamed into commands, so that the file turns up there
  // complete. The text isn't JSON, hence the result with ok: false.
  await writeFile(join(folder, 'broken'), 'progress 40')
  await rename(join(folder, 'broken'), join(folder, 'commands', 'broken.json'))
  await expect(async () => expect(await jsonIn(folder, 'results/broken.json')).toMatchObject({ ok: false })).toPass()
  await button(page, 'Agent').click()
  const log = dialog(page, /Audit Log/)
  await expect(log).toContainText('성공 1')
  await expect(log).toContainText('실패 1')
})
