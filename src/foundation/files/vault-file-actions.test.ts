/*
 * Sends names through `viewVaultFile` with mocked `open` and `download`, and tells from their
 * recorded calls which way each one went.
 */
import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { viewVaultFile } from './vault-file-actions'

test('a stored file that the system would run, install or follow elsewhere is saved when somebody wants to look at it', async () => {
  const open = vi.fn(async () => ({}))
  const download = vi.fn(async (_id: string, _name: string) => ({ saved: true }))
  standInApi({ vault: { open, download } })
  const shown = ['견적서.pdf', '도면.hwp', '사진.webp', '자료.zip', '안내.html', '예산.xls']
  const started = [
    '설치.bat',
    '견적서.PIF',
    '안내.url. ',
    '설정.settingcontent-ms',
    '문서.webloc',
    '열기.command',
    '앱.desktop',
    '콘솔.msc',
    '',
    ' .',
  ]
  // The name doubles as the id, so the calls to `download` can be compared with the list, even for
  // the empty name.
  for (const name of [...shown, ...started]) await viewVaultFile({ file_id: name, name })
  // A missing name becomes an empty one, which counts as started and is saved.
  await viewVaultFile({ file_id: 'nameless' })
  expect(open.mock.calls).toEqual(shown.map((name) => [name, name]))
  expect(download.mock.calls.map(([id]) => id)).toEqual([...started, 'nameless'])
})
