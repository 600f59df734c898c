import { act, cleanup, fireEvent, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { getToasts } from '~/foundation/toast/toast'
import { openPage, standInHost } from '../testing/stand-in-host'
import { SkillsSettings } from './SkillsSettings'

afterEach(cleanup)
/**
 * An empty async `act` lets promises that are already resolved run on and React apply the state
 * they set.
 */
const settle = () => act(async () => {})

it('installs a skill, tells its first command, and shows it as installed', async () => {
  // `install` writes this and `list` reads it at each call, so the button turns to '최신' only if
  // the page reads the list again after installing.
  let installedVersion: string | undefined
  const install = async () => {
    installedVersion = '1.2.0'
    return { version: '1.2.0', commands: 3 }
  }
  const list = async () => [{ name: 'parlora-reports', description: '주간 보고', version: '1.2.0', installedVersion, commands: 3 }]
  const fetchManifest = vi.fn(
    async () => new Response(JSON.stringify({ usage: ['아래 명령을 입력합니다.', '  /reports'], examples: 'none' })),
  )
  vi.stubGlobal('fetch', fetchManifest)
  standInHost({ skills: { list, install } })
  openPage(<SkillsSettings />)
  await settle()

  fireEvent.click(screen.getByRole('button', { name: '설치' }))
  await settle()
  expect(getToasts().at(-1)?.message).toBe("'parlora-reports' v1.2.0 설치 완료 — /reports 등 슬래시 명령 3개")
  expect(screen.getByRole('button', { name: '최신' })).toHaveProperty('disabled', true)

  const header = screen.getByRole('button', { name: /^parlora-reports/ })
  // Three presses open, close and reopen the row, so it ends open, and the manifest must have been
  // fetched only once.
  for (let times = 0; times < 3; times++) {
    fireEvent.click(header)
    await settle()
  }
  expect(fetchManifest.mock.calls).toEqual([['https://talk.example/skills/parlora-reports/manifest.json']])
  expect(screen.getByText('/reports').tagName).toBe('CODE')
  screen.getByText('• 아래 명령을 입력합니다.')
  // `examples` came as a string and not as an array, so `linesOf` makes it an empty list and its
  // heading stays away.
  expect(screen.queryByText('예제')).toBeNull()
})

it('tells why there is no list', async () => {
  standInHost({ skills: { list: () => Promise.reject(new Error('데스크톱 앱에서만 쓸 수 있습니다.')) } })
  openPage(<SkillsSettings />)
  await settle()
  expect(screen.getByRole('alert').textContent).toBe('데스크톱 앱에서만 쓸 수 있습니다.')
})
