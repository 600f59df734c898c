import { expect, onTestFinished, test, vi } from 'vitest'
import { endDraft } from '~/foundation/drafts/drafts'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import type { ApprovalCreateRequest } from '~/platform/bridge/tool-records/approvals'
import { listDocuments } from '../service'
import { leavesOld, saveOnce } from './save-once'

const request: ApprovalCreateRequest = {
  template_key: 'general',
  title: '비품',
  fields: [{ key: 'content', label: '내용', type: 'textarea', value: '의자' }],
  steps: [],
  references: [],
  action: 'submit',
}
/**
 * A `pending` document matches the request above, whose action is `submit`; one with status
 * `draft` would match `save` only.
 */
const documentOf = (_id: string, status = 'pending') => ({ ...request, _id, status })

test.each([
  ['and was made', [documentOf('mine')], 1],
  ['and was not made', [], 2],
])('a document whose answer was lost %s: beside an equal one of last month, it is there once', async (_, made, creations) => {
  const documents = [documentOf('last month')]
  // The first call fails after adding `made`, so the caller can't tell from the error whether a
  // document exists. Later calls succeed and add nothing.
  const create = vi.fn(async () => {
    if (create.mock.calls.length > 1) return
    documents.push(...made)
    throw new Error('HTTP 504')
  })
  const list = vi.fn(async () => ({ items: documents }))
  standInApi({ approvals: { create, list } })
  // `saveOnce` leaves the known ids under `tried`; left there, they would make the next case's
  // first press look like a second one.
  onTestFinished(() => endDraft('tried'))
  await expect(saveOnce(request, 'tried', await listDocuments('drafted'))).rejects.toThrow('504')
  // The one call is the test's own `listDocuments` above, made before the press.
  expect(list, 'The first press waits for no list').toHaveBeenCalledTimes(1)
  // The form may have been closed and opened again.
  await saveOnce(request, 'tried', await listDocuments('drafted'))
  // The first press kept the id `last month`. If `mine` has appeared since, it counts as the lost
  // document and nothing more is created; otherwise the equal older one is passed over and
  // `create` runs a second time.
  expect(create).toHaveBeenCalledTimes(creations)
})

test.each([
  ['was submitted meanwhile', async () => documentOf('draft'), [documentOf('draft')], '상신된'],
  ['was replaced meanwhile', () => Promise.reject(new Error('문서를 찾을 수 없습니다.')), [documentOf('new')], '상신된'],
  ['can’t be asked for now', () => Promise.reject(new Error('HTTP 503')), [documentOf('draft', 'draft')], '503'],
])('a kept draft that %s is not made again', async (_, get, items, reason) => {
  const create = vi.fn()
  standInApi({ approvals: { create, get, list: async () => ({ items }) } })
  // With a 503 the list still holds `draft`, so the failure itself comes through. In the other two
  // cases the document counts as no longer kept, and the refusal's text is expected.
  await expect(saveOnce(request, 'tried', await listDocuments('drafted'), 'draft')).rejects.toThrow(reason)
  expect(create).not.toHaveBeenCalled()
})

test.each([
  ['is left over', [documentOf('old', 'draft')], true],
  ['was deleted in another window', [documentOf('new', 'draft')], false],
])('a replaced draft that cannot be removed and %s', async (_, items, isLeft) => {
  // The removal fails in both cases, so the answer rests on whether the list still holds `old`.
  const remove = () => Promise.reject(new Error('HTTP 404'))
  standInApi({ approvals: { remove, list: async () => ({ items }) } })
  expect(await leavesOld('old')).toBe(isLeft)
})
