/*
 * Checks that an amount field keeps text that can't be read as a number, with ReviewFields on a
 * live form state.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, it } from 'vitest'
import { readReceiptMeta } from '../records'
import { blankForm, withChange } from './form-state'
import { ReviewFields } from './ReviewFields'

const meta = readReceiptMeta({})

function NewReceipt() {
  // `blankForm` sets no `ai_confidence`, so an amount that can't be read goes back as undefined
  // instead of 0.
  const [form, setForm] = useState(blankForm(''))
  return meta && <ReviewFields form={form} meta={meta} onChange={(change) => setForm((now) => withChange(now, change))} />
}

it('an amount that can’t be read stays in its field, also where that was empty', () => {
  render(<NewReceipt />)
  const total = screen.getByLabelText<HTMLInputElement>('합계')
  for (const text of ['7', '7만원']) fireEvent.change(total, { target: { value: text } })
  fireEvent.blur(total)
  expect([total.value, total.ariaInvalid ?? total.getAttribute('aria-invalid')]).toEqual(['7만원', 'true'])
})
