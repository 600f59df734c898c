import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { defaultReleasePage } from './release-server'
import { UpdateDialog } from './UpdateDialog'

const openExternal = vi.fn()
async function open(message: string | undefined, getManualDownload: () => Promise<object>) {
  standInApi({ openExternal, update: { getManualDownload } })
  render(<UpdateDialog open state={{ kind: 'error', message }} onClose={() => {}} />)
  // Lets the pending lookup settle, so the checks see the dialog with its download data.
  await act(async () => {})
}

test('a failed update can be installed by hand', async () => {
  await open('x'.repeat(300), async () => ({
    latest_version: '99.0.0',
    platform: 'darwin',
    zip_url: 'https://releases.example/a.zip',
    dmg_url: 'https://releases.example/a.dmg',
  }))
  // The 300 characters sent are cut to the limit of 200.
  screen.getByText('x'.repeat(200))
  screen.getByText('변경사항 · v99.0.0')
  screen.getByText('변경사항 정보 없음')
  fireEvent.click(screen.getByRole('button', { name: '.dmg 다운로드' }))
  // Both files are offered, and the .dmg is preferred to the .zip.
  expect(openExternal).toHaveBeenLastCalledWith('https://releases.example/a.dmg')
})

test('a host that knows of no installer leaves the page of all releases', async () => {
  await open(undefined, () => Promise.reject(new Error('offline')))
  screen.getByText('알 수 없는 오류')
  // Without a version from the host, the newest bundled release note supplies both version and
  // text.
  expect(screen.queryByText('변경사항 정보 없음')).toBeNull()
  fireEvent.click(screen.getByRole('button', { name: '다운로드 페이지' }))
  expect(openExternal).toHaveBeenLastCalledWith(defaultReleasePage)
})
