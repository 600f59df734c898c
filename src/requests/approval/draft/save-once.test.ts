import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import type { ApprovalCreateRequest } from '~/platform/bridge/tool-records/approvals'
import { createSaveOnce } from './save-once'

const request: ApprovalCreateRequest = {
  template_key: 'general',
  title: '비품',
  fields: [{ key: 'content', label: '내용', type: 'textarea', value: '의자' }],
  steps: [],
  references: [],
  action: 'submit',
}
const documentOf = (_id: string, status = 'pending') => ({ ...request, _id, status })

test.each([
  ['and was made', [documentOf('mine')], 1],
  ['and was not made', [], 2],
])('a document whose answer was lost %s: beside an equal one of last month, it is there once', async (_, made, creations) => {
  const documents = [documentOf('last month')]
  const create = vi.fn(async () => {
    if (create.mock.calls.length > 1) return
    documents.push(...made)
    throw new Error('HTTP 504')
  })
  standInApi({ approvals: { create, list: async () => ({ items: documents }) } })
  const save = createSaveOnce(undefined)
  await expect(save(request)).rejects.toThrow('504')
  await save(request)
  expect(create).toHaveBeenCalledTimes(creations)
})

test('a kept draft that was submitted meanwhile is not made again', async () => {
  const create = vi.fn()
  standInApi({ approvals: { create, list: async () => ({ items: [documentOf('draft')] }) } })
  await expect(createSaveOnce('draft')(request)).rejects.toThrow('상신된')
  expect(create).not.toHaveBeenCalled()
})
