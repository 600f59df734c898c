/*
 * Covers the receipt rules at two levels. The business number and the line reading are tested as
 * pure functions, while rights, status changes and extraction run over HTTP against a sandbox
 * started for the test. The order of the requests matters in those, since each step builds on the
 * state that the one before it left.
 */
import { expect, onTestFinished, test } from 'vitest'
import { samplePicture } from '../../../../people/receipts/samples'
import { controlSandbox } from '../../../control'
import { startSandbox } from '../../../start'
import { isValidBusinessNumber } from './checks'
import { readReceiptLines } from './reading'

/**
 * Port 0 lets the system pick a free port, and the sandbox stops when the test that called this
 * ends. Each caller gets its own, so receipts don't leak from one test to the next.
 */
async function company() {
  const sandbox = await startSandbox({ port: 0 })
  onTestFinished(sandbox.stop)
  return { address: sandbox.address, actAs: controlSandbox(sandbox.address).actAs }
}

// The third number differs from the first only in its check digit, and the fourth has eleven
// digits.
test.each([
  ['123-45-67891', true],
  ['1234567891', true],
  ['123-45-67890', false],
  ['123-45-678910', false],
  ['', false],
])('the business number "%s" is valid: %s', (number, isValid) => {
  expect(isValidBusinessNumber(number)).toBe(isValid)
})

test('the rules find what the lines hold, and doubt amounts that do not add up', () => {
  // Each line holds a trap: a phone number that isn't a business number, a day that doesn't exist,
  // a day without leading zeros, a 원 read as the digit 9, and labels with spaces inside. 21,000
  // and 2,100 make 23,100, not 28,100, so the confidence of the amounts falls from 0.9 to 0.5.
  const lines = ['전화 010-1234-5678', '2026.02.31', '일시 2026/3/5 12:10', '공급 가액  21,0009', '부가세 2100원', '합 계 : 28,100']
  const { fields, confidence } = readReceiptLines(lines.map((text) => ({ text, confidence: 0.9 })))
  expect(fields).toMatchObject({
    vendor: null,
    vendor_biz_no: null,
    txn_date: '2026-03-05',
    supply_value: 21_000,
    vat: 2100,
    total: 28_100,
  })
  expect(confidence).toMatchObject({ txn_date: 0.9, total: 0.5 })
})

test("a draft is its owner's alone, and a submitted receipt is decided once, by somebody else", async () => {
  const { actAs } = await company()
  const [owner, accountant, other] = await Promise.all([actAs('yerin.shin'), actAs('naeun.kwon'), actAs('jiwoo.han')])
  const path = `/receipts/${(await owner.ask('POST', '/receipts/', { vendor: '문구', action: 'save' })).body._id}`
  expect((await accountant.ask('GET', path)).status).toBe(403)
  // The draft has neither day nor total yet, hence 400.
  expect((await owner.ask('POST', `${path}/submit`)).status).toBe(400)
  // The action has an effect only when a receipt is created, so the PATCH leaves it a draft.
  const changed = await owner.ask('PATCH', path, { txn_date: '2026-03-05', total: 5000, action: 'submit' })
  expect(changed.body).toMatchObject({ vendor: '문구', status: 'draft', my_role: 'owner' })
  await owner.ask('POST', `${path}/submit`)

  expect((await owner.ask('DELETE', path)).status).toBe(409)
  expect((await owner.ask('PATCH', path, { total: 50_000 })).status).toBe(409)
  // The two refusals differ in origin: the owner has a role but not the deciding one, the
  // colleague has no role at all.
  expect((await owner.ask('POST', `${path}/approve`)).status).toBe(403)
  expect((await other.ask('POST', `${path}/approve`)).status).toBe(403)
  expect((await other.ask('GET', '/receipts/export')).status).toBe(403)
  expect((await accountant.ask('POST', `${path}/approve`)).body).toMatchObject({ status: 'approved', approver_name: '권나은' })
  expect((await accountant.ask('POST', `${path}/reject`, { comment: '늦음' })).status).toBe(409)
}, 60_000)

test('a picture is really read and checked; what is no picture is stored all the same', async () => {
  const { address, actAs } = await company()
  const { token, ask } = await actAs('jiwoo.han')
  async function extract(bytes: Buffer) {
    const body = new FormData()
    body.append('file', new File([new Uint8Array(bytes)], 'receipt.png', { type: 'image/png' }))
    return (await fetch(`${address}/api/v1/receipts/extract`, { method: 'POST', body, headers: { 'x-client-token': token } })).json()
  }
  // The 17 bytes of the text show that the upload was kept although reading it failed.
  expect(await extract(Buffer.from('no picture at all'))).toMatchObject({ ok: false, attachment: { size: 17 } })

  const first = await extract(samplePicture('parking'))
  expect(first).toMatchObject({
    is_qualified: false,
    dup_candidate: null,
    fields: { vendor_biz_no_valid: false, txn_date: '2026-03-16', total: 9900 },
  })
  // Extraction stores no receipt, so the first one found no duplicate. Posting its fields creates
  // a draft, and a draft is enough to be reported the second time.
  const { receipt_no } = (await ask('POST', '/receipts/', first.fields)).body
  expect((await extract(samplePicture('parking'))).dup_candidate).toEqual({ receipt_no })
}, 60_000)
