import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { viewVaultFile } from './vault-file-actions'

test('a stored file that the system would run is saved when somebody wants to look at it', async () => {
  const open = vi.fn(async () => ({}))
  const download = vi.fn(async () => ({ saved: true }))
  standInApi({ vault: { open, download } })
  for (const name of ['견적서.bat', '견적서.pdf']) await viewVaultFile({ file_id: name, name })
  expect(download.mock.calls).toEqual([['견적서.bat', '견적서.bat']])
  expect(open.mock.calls).toEqual([['견적서.pdf', '견적서.pdf']])
})
