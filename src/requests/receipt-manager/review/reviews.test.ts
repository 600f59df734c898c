/*
 * Drives `createReviews` from image to saved receipt, with the service mocked and uploads stubbed.
 * Each recognition parks its resolve and reject in `recognitions` in the order of the calls, so a
 * test decides when an answer comes, and whether before or after a save, a close or a new opening.
 * Leaving the tool is played by `clear`, coming back by `resume` or `editReceipt`. Drafts, kept
 * pictures and failure notices live in modules, not in the store, and so outlast a single
 * `reviews`.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { getToasts, toast } from '~/foundation/toast/toast'
import { mustRead } from '~/platform/bridge/json-fields'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { type ReceiptExtraction, type ReceiptFields, readExtraction, readReceipt } from '../records'
import { createReceipt, extractReceipt, listReceipts, submitReceipt, updateReceipt } from '../service'
import { needsChecking } from './form-state'
import { takeKeptPictures } from './review-drafts'
import { createReviews } from './reviews'

vi.mock('../service')

/**
 * What a stored attachment looks like. The upload stub adds a name, which must be gone again in
 * the attachments that are saved.
 */
const stored = { url: '/uploads/late.png', mime: 'image/png', size: 3 }
const uploadFile = vi.fn(async () => ({ ...stored, name: 'a.png' }))
const notify = vi.fn()
const image = (name: string) => new File(['abc'], name, { type: 'image/png' })
let recognitions: { resolve(answer: ReceiptExtraction): void; reject(failure: Error): void }[]
let reviews: ReturnType<typeof createReviews>

/**
 * A timer runs after the promise reactions that are already queued, so the steps following an
 * answer are done when this resolves.
 */
const settle = () => new Promise((resume) => setTimeout(resume))
const form = () => reviews.current()?.form

/**
 * The answer brings an attachment of its own, so a save after it has no need to upload the
 * picture. An index without a recognition resolves nothing.
 */
function answer(index: number, fields: object, confidence = {}) {
  recognitions[index]?.resolve(readExtraction({ ok: true, fields, confidence, attachment: { url: '/uploads/read.png' } }))
  return settle()
}

beforeEach(() => {
  // Takes away implementations such as the `toast` that one test gives to `notify`, while
  // `uploadFile` goes back to the one it was made with. The mocks below must therefore be set
  // after it.
  vi.resetAllMocks()
  standInApi({ uploadFile })
  vi.mocked(listReceipts).mockResolvedValue([])
  recognitions = []
  // Kept pictures lie in a module's draft; drained here, they can't turn up in the next test's
  // `resume`.
  takeKeptPictures()
  vi.mocked(extractReceipt).mockImplementation(() => new Promise((resolve, reject) => recognitions.push({ resolve, reject })))
  reviews = createReviews({ notify, onSaved: () => undefined })
})

// The recognised total of 1150 differs from 1000 + 100 on purpose: it stands until a part is
// typed. A typed supply value of 2000 gives 2000 + 100 = 2100. A total typed after the VAT wins,
// but one typed before it is dropped, which gives 1000 + 200 = 1200.
it.each<[ReceiptFields[], ReceiptFields]>([
  [[{ vendor: '내가 쓴 상호' }], { vendor: '내가 쓴 상호', supply_value: 1000, total: 1150 }],
  [[{ supply_value: 2000 }], { vendor: '문구', vat: 100, total: 2100 }],
  [[{ vat: 200 }, { total: 5000 }], { supply_value: 1000, vat: 200, total: 5000 }],
  [[{ total: 5000 }, { vat: 200 }], { total: 1200 }],
])('recognition keeps what was typed meanwhile: %j', async (changes, expected) => {
  reviews.addReceiptImage(image('a.png'))
  for (const change of changes) reviews.change(change)
  await answer(0, { vendor: '문구', supply_value: 1000, vat: 100, total: 1150, txn_date: null })
  expect(form()).toMatchObject({ ...expected, txn_date: '', category: 'etc' })
})

// The limit itself is not flagged, nor is `vat`, which has no confidence here and counts as 1.
it('flags only what was recognised with less than 0.7', async () => {
  reviews.addReceiptImage(image('a.png'))
  await answer(0, {}, { vendor: 0.69, total: 0.7 })
  const shown = form()
  expect((['vendor', 'total', 'vat'] as const).map((field) => shown && needsChecking(shown, field))).toEqual([true, false, false])
})

it('after a failed recognition the image is uploaded once, and no receipt is made without it', async () => {
  reviews.addReceiptImage(image('a.png'))
  recognitions[0]?.reject(new Error('502'))
  await settle()
  // A failed upload is forgotten, so the next save tries again instead of getting the same
  // rejection.
  uploadFile.mockRejectedValueOnce(new Error('용량 초과'))
  await reviews.saveReceiptForm('save')
  expect(notify).toHaveBeenLastCalledWith('저장 실패: 용량 초과', 'error')
  expect(createReceipt).not.toHaveBeenCalled()

  vi.mocked(createReceipt).mockRejectedValueOnce(new Error('점검 중'))
  await reviews.saveReceiptForm('save')
  await reviews.saveReceiptForm('submit')
  // One failed upload and one that worked. The third save finds the attachment in the form,
  // although `createReceipt` had failed in between.
  expect(uploadFile).toHaveBeenCalledTimes(2)
  expect(createReceipt).toHaveBeenLastCalledWith(expect.objectContaining({ attachments: [stored], action: 'submit' }))
  expect(form()).toBeUndefined()
})

it('a receipt whose answer was lost is not made again, and gets what was changed since', async () => {
  reviews.addReceiptImage(image('a.png'))
  await answer(0, { vendor: '문구' })
  vi.mocked(createReceipt).mockRejectedValueOnce(new Error('504'))
  await reviews.saveReceiptForm('save')
  // The list now holds a receipt with the picture address from the reading. That is how the second
  // save knows it and submits `r1` instead of creating another.
  vi.mocked(listReceipts).mockResolvedValue([mustRead(readReceipt, { _id: 'r1', attachments: [{ url: '/uploads/read.png' }] })])
  await reviews.saveReceiptForm('submit')
  expect(createReceipt).toHaveBeenCalledTimes(1)
  expect(submitReceipt).toHaveBeenCalledWith('r1')
  expect(notify).toHaveBeenLastCalledWith('제출 완료', 'success')
})

it('a receipt whose form is there again before its save has ended is not handed in twice', async () => {
  reviews.addReceiptImage(image('a.png'))
  reviews.change({ memo: '회식' })
  let finish = (_receipt: object) => {}
  vi.mocked(createReceipt).mockReturnValueOnce(new Promise((resolve) => (finish = resolve)))
  const saving = reviews.saveReceiptForm('submit')
  // Leaves and returns while the first save still waits for its upload. The memo makes a draft
  // that carries the picture, so the second form shares the running upload.
  reviews.clear()
  reviews.resume()
  const again = reviews.saveReceiptForm('submit')
  await settle()
  // Must be in place before `finish`, so that the second save can find the receipt once the first
  // has ended.
  vi.mocked(listReceipts).mockResolvedValue([mustRead(readReceipt, { _id: 'r1', attachments: [stored] })])
  finish({})
  await Promise.all([saving, again])
  expect(uploadFile).toHaveBeenCalledTimes(1)
  expect(createReceipt).toHaveBeenCalledTimes(1)
  expect(updateReceipt).not.toHaveBeenCalled()
  expect(form()).toBeUndefined()
})

it('a receipt that was submitted as it was read, and left, is there again when its save fails', async () => {
  reviews.addReceiptImage(image('a.png'))
  await answer(0, { vendor: '문구' })
  // Nothing was typed, so there is no draft, and `clear` skips the picture because a save is
  // running. It is the failing save that keeps the picture for `resume`.
  vi.mocked(createReceipt).mockRejectedValueOnce(new Error('503'))
  const saving = reviews.saveReceiptForm('submit')
  reviews.clear()
  await saving
  reviews.resume()
  // The picture is recognised anew after `resume`, hence index 1.
  await answer(1, { vendor: '문구' })
  expect(form()).toMatchObject({ vendor: '문구' })
})

it('a save during recognition stores the image, and the late answer opens nothing', async () => {
  reviews.addReceiptImage(image('a.png'))
  await reviews.saveReceiptForm('save')
  // The successful save has struck the review off the awaited ones, so its reading is dropped
  // instead of queued as a late one.
  await answer(0, { vendor: '문구' })
  expect(createReceipt).toHaveBeenCalledWith(expect.objectContaining({ attachments: [stored] }))
  expect(form()).toBeUndefined()
})

it('a refused save during recognition keeps the reading, the picture that is stored already, and its notice until it succeeds', async () => {
  // Real toasts are needed here, as the test looks at a notice being taken back.
  notify.mockImplementation(toast)
  reviews.addReceiptImage(image('a.png'))
  reviews.change({ memo: '회식' })
  vi.mocked(createReceipt).mockRejectedValueOnce(new Error('거래일자가 필요합니다'))
  await reviews.saveReceiptForm('submit')
  expect(reviews.current()).toMatchObject({ extracting: true, saving: false })
  await answer(0, { vendor: '문구', txn_date: '2026-03-12' })
  // The attachment from the refused save wins over the one in the reading, since a receipt is
  // found again by its picture's address.
  expect(form()).toMatchObject({ vendor: '문구', memo: '회식', attachments: [stored] })

  // Somebody looks the date up elsewhere.
  reviews.clear()
  // A new store starts empty; the draft and the notice must come from outside it.
  reviews = createReviews({ notify, onSaved: () => undefined })
  reviews.resume()
  expect(getToasts()).toMatchObject([{ message: '저장 실패: 거래일자가 필요합니다' }])
  await reviews.saveReceiptForm('submit')
  expect(getToasts()).toMatchObject([{ message: '제출 완료' }])
})

it('an answer for a closed form waits for the form that is open by then', async () => {
  reviews.addReceiptImage(image('a.png'))
  reviews.close()
  reviews.editReceipt(mustRead(readReceipt, { _id: 'r1', vendor: '저장된 것' }))
  // The form for `a.png` is closed but its reading still wanted. With `r1` open it waits, and
  // closing `r1` brings it up.
  await answer(0, { vendor: '문구' })
  expect(form()).toMatchObject({ editingId: 'r1', vendor: '저장된 것' })
  reviews.close()
  expect(form()).toMatchObject({ vendor: '문구' })
  expect(form()?.editingId).toBeUndefined()
})

it('images take their turns, also after one that fails to load and one that is none', async () => {
  // One response each for a, b and c: a failed load, a text that is no image, and a picture that
  // takes its type from the blob.
  const downloads = [new Response('', { status: 404 }), new Response('text'), new Response(image('c.png'))]
  vi.stubGlobal('fetch', async () => downloads.shift())
  for (const name of ['a.png', 'b.png', 'c.png']) reviews.addPhoneFile({ ...stored, name })
  reviews.addReceiptImage(image('d.png'))
  await vi.waitFor(() => expect(reviews.current()?.image?.name).toBe('c.png'))
  expect(notify.mock.calls.map(([text]) => text)).toEqual(['모바일 업로드 처리 실패: 이미지 로드 404', '이미지 파일만 가능합니다'])
  // `d.png` was queued during the downloads and still comes after `c.png`, because a finished
  // download goes to the front of the queue.
  reviews.close()
  expect(reviews.current()?.image?.name).toBe('d.png')

  reviews.clear()
  // This is the reading of `c.png`; `clear` has ended the wait for it, so no form opens.
  await answer(0, {})
  expect(form()).toBeUndefined()
})

it('what was typed outlives the tool, for a new receipt with its picture, and ends with the save', async () => {
  reviews.addReceiptImage(image('a.png'))
  reviews.change({ memo: '회식' })
  reviews.clear()
  reviews.resume()
  expect(reviews.current()).toMatchObject({ form: { memo: '회식' }, image: { name: 'a.png' } })
  // A successful save ends the draft, which leaves the next `resume` nothing to open.
  await reviews.saveReceiptForm('save')
  reviews.resume()
  expect(reviews.current()).toBeUndefined()
})

it('pictures that nobody has looked at yet are there again when the tool was left for a moment, but not one that was saved', async () => {
  for (const name of ['a.png', 'b.png']) reviews.addReceiptImage(image(name))
  reviews.clear()
  reviews.resume()
  // Index 1 is the second recognition of `a.png`, begun by `resume`; `b.png` is still waiting and
  // has not been read.
  await answer(1, { vendor: '문구' })
  expect(reviews.current()).toMatchObject({ image: { name: 'a.png' }, form: { vendor: '문구' } })
  const saving = reviews.saveReceiptForm('save')
  // With a save running, `clear` keeps just the waiting `b.png`. Keeping `a.png` too would offer a
  // saved receipt again.
  reviews.clear()
  await saving
  reviews.resume()
  expect(reviews.current()?.image?.name).toBe('b.png')
})

it.each(['dropChanges', 'close'] as const)('changes of a stored receipt outlive the tool until %s', (end) => {
  const receipt = mustRead(readReceipt, { _id: 'r1', vendor: '문구', total: 1000, supply_value: 900, vat: 100 })
  reviews.editReceipt(receipt)
  reviews.change({ supply_value: 1900 })
  reviews.clear()
  reviews.editReceipt(receipt)
  // The draft holds the typed supply value alone; laid over the stored receipt it gives 1900 + 100
  // = 2000 again.
  expect(form()).toMatchObject({ vendor: '문구', supply_value: 1900, total: 2000 })
  // `dropChanges` goes back to the untouched form and `close` hides it, but both end the draft, so
  // the stored total of 1000 returns.
  reviews[end]()
  reviews.clear()
  reviews.editReceipt(receipt)
  expect(form()).toMatchObject({ total: 1000 })
})

it('a stored receipt gets only what was changed, as another device may have changed the rest', async () => {
  reviews.editReceipt(mustRead(readReceipt, { _id: 'r1', vendor: '문구', memo: '', total: 1000, supply_value: 900, vat: 100 }))
  reviews.change({ supply_value: 1900 })
  await reviews.saveReceiptForm('save')
  // The amounts go together, though one was typed: 1900, the stored 100 and their sum. Vendor and
  // memo stay out.
  expect(updateReceipt).toHaveBeenCalledExactlyOnceWith('r1', { supply_value: 1900, vat: 100, total: 2000, action: 'save' })
})
