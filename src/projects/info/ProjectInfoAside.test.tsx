import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { I18nProvider } from '~/foundation/i18n/provider'
import { localeStorageKey } from '~/foundation/i18n/translate'
import { useAppStore } from '~/foundation/store/app-store'
import { mustRead } from '~/platform/bridge/json-fields'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { type ProjectDetail, readProject } from '~/platform/bridge/tool-records/projects'
import { ProjectInfoAside } from './ProjectInfoAside'

afterEach(cleanup)

function show(fields: object, detail: ProjectDetail = { ledgersOk: true }, notes: object = { list: async () => [] }) {
  // The texts looked for are Korean, so the language is set before anything is rendered.
  localStorage.setItem(localeStorageKey, 'ko')
  standInApi({ projects: { detail: async () => detail, notes } })
  const project = mustRead(readProject, { project_code: 'B1', name: '미디어 월', ...fields })
  render(<ProjectInfoAside project={project} collapsed={false} onToggleCollapse={() => {}} />, { wrapper: I18nProvider })
}

it('shows the ERP’s own fields in place of the usual ones, and no finances for a profit alone', async () => {
  const fields = Object.entries({ 프로젝트명: '미디어 월', 수주금액: '1,200,000원', 추가금액: '미정', 선급금액: '0', 비고: ' ' })
  show({ current_profit: 5, fields: fields.map(([label, value]) => ({ label, value })) })
  await screen.findByText('아직 메모가 없습니다')
  // The name is gone and the blank remark is a dash. The finance card would add definitions of its
  // own, so exactly four also proves that it stays hidden despite the profit.
  expect(screen.getAllByRole('definition').map((value) => value.textContent)).toEqual(['₩1,200,000', '미정', '0', '—'])
})

// Totals are shown even when the ledgers could not be read; without totals a hint to try later
// takes their place.
it.each<[ProjectDetail, string]>([
  [{ ledgersOk: false }, '원장은 잠시 후 다시 확인하세요'],
  [{ ledgersOk: false, ledgerTotals: { sales: 7000, purchases: 0, cards: 0 } }, '₩7,000'],
  [{ ledgersOk: true, ledgers: { sales: [], purchases: [], cards: [] } }, '등록된 원장 내역이 없습니다'],
])('shows the ledgers %j as %j', async (detail, text) => {
  show({}, detail)
  expect(await screen.findByText(text)).toBeTruthy()
})

it('shows a note that another device has changed since, instead of writing over it', async () => {
  Object.assign(useAppStore.getState(), { settings: { user_tag: 'ara' } })
  const note = { id: 'n1', project_code: 'B1', author_tag: 'ara', body: '처음' }
  const update = vi.fn()
  // The first load gives the old text and later ones the text from the other device, so the change
  // happens while the note is being edited.
  const list = vi
    .fn()
    .mockResolvedValueOnce([note])
    .mockResolvedValue([{ ...note, body: '집에서 고친 글' }])
  show({}, undefined, { list, update })
  fireEvent.click(await screen.findByRole('button', { name: '수정' }))
  fireEvent.change(screen.getByRole('textbox', { name: '수정' }), { target: { value: '회사에서 고친 글' } })
  fireEvent.click(screen.getByRole('button', { name: '저장' }))
  expect(await screen.findByText('집에서 고친 글')).toBeTruthy()
  expect(screen.queryByRole('textbox', { name: '수정' })).toBeNull()
  // Saving must look at the stored note first: the newer text appears, the editor closes and
  // nothing is written.
  expect(update).not.toHaveBeenCalled()
})
