import { fireEvent, render, screen } from '@testing-library/react'
import { test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { ImportTab } from './ImportTab'

vi.mock('~/foundation/files/choose-files', () => ({ chooseFiles: async () => [new File(['BEGIN:VCARD'], 'phone.vcf')] }))

test('the preview is that of the book which the contacts go into', async () => {
  // The reply tells the books apart: all 3 contacts count as updated for the shared one and as
  // created otherwise.
  standInApi({
    mail: { contacts: { import: async ({ scope }) => ({ parsed: 3, ...(scope === 'shared' ? { updated: 3 } : { created: 3 }) }) } },
  })
  render(<ImportTab onChanged={vi.fn()} notify={vi.fn()} />)
  fireEvent.click(screen.getByRole('button', { name: /vCard/ }))
  await screen.findByText(/신규 3 · 갱신 0/)
  fireEvent.click(screen.getByRole('tab', { name: '공용 주소록' }))
  await screen.findByText(/신규 0 · 갱신 3/)
})
