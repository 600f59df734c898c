/*
 * Checks that ContactForm keeps unsaved input across an unmount. The test changes the phone from 1
 * to 2, throws the form away and renders it again with the same contact, so the notice about
 * unsaved changes can only come from the stored draft. Saving must then make that notice go away.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { mustRead } from '~/platform/bridge/json-fields'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { readContactRecord } from '~/platform/bridge/tool-records/contacts'
import { ContactForm } from './ContactForm'

test('an edited contact is there again after it was closed, and a save sends only what was changed', async () => {
  const update = vi.fn(async () => ({}))
  standInApi({ mail: { contacts: { update } } })
  const edited = mustRead(readContactRecord, { id: '1', email: 'a@b.example', name: '소희', phone: '1' })
  const onSaved = vi.fn()
  const open = () => render(<ContactForm scope="shared" edited={edited} notify={vi.fn()} onSaved={onSaved} onCancel={vi.fn()} />)
  const closed = open()
  fireEvent.change(screen.getByLabelText('전화'), { target: { value: '2' } })
  // Unmounted without cancel or save, so nothing here ends the draft before the second render.
  closed.unmount()

  open()
  screen.getByText('저장하지 않은 변경이 있습니다')
  fireEvent.click(screen.getByRole('button', { name: '수정' }))
  await vi.waitFor(() => expect(onSaved).toHaveBeenCalled())
  expect(update).toHaveBeenCalledWith('1', { phone: '2' })
  expect(screen.queryByText('저장하지 않은 변경이 있습니다')).toBeNull()
})
