/*
 * Checks the receipt calls at the edge of the program: the bridge supplies only settings, `fetch`
 * is a mock, and the expectations look at the request that reached it, the value read from its
 * answer or the address that was built.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { mustRead } from '~/platform/bridge/json-fields'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { extractAgain } from './detail/actions'
import { findProjectByCode } from './project-picker/projects'
import { readReceipt } from './records'
import { approveReceipt, receiptMediaUrl } from './service'

const settings = { server_url: 'https://talk.example', client_token: 'T' }
const server = vi.fn<(address: string, request: RequestInit) => Promise<Response>>()
/**
 * The reset also drops earlier calls, so `lastCall` belongs to the running test. Each call gets a
 * new Response, because a body can be read only once.
 */
const answerWith = (body: unknown) => server.mockReset().mockImplementation(async () => Response.json(body))

beforeEach(() => {
  standInApi({ getSettings: async () => settings })
  vi.stubGlobal('fetch', server)
})

it('a new reading never wipes what it did not find', async () => {
  answerWith({ ok: true, fields: { vendor: '문구', vat: 0, total: null, txn_date: null, vendor_biz_no: null, items: null, memo: '품목' } })
  await extractAgain(mustRead(readReceipt, { _id: 'r1', total: 22_000 }))
  // The `null` fields are left out, so the stored total of 22,000 stays, while a VAT of 0 counts
  // as found and is sent.
  expect(server.mock.lastCall?.[1]).toMatchObject({ method: 'PATCH', body: '{"vendor":"문구","vat":0}' })
})

it('an approval without a comment has no body', async () => {
  answerWith({})
  await approveReceipt('r1', '')
  expect(server.mock.lastCall?.[1].body).toBeUndefined()
})

it.each(['@other.host/x', '.other.host/x'])('the token stays with our server for the image %s', async (path) => {
  useAppStore.setState({ settings: await api.getSettings() })
  expect(new URL(receiptMediaUrl(path)).host).toBe('talk.example')
})

it('a project is found by its whole code only, also among `items`', async () => {
  answerWith({ items: [{ project_code: 'B24170' }, { project_code: 'B2417', name: '박물관' }] })
  expect(await findProjectByCode('B2417')).toMatchObject({ name: '박물관' })
  // `B241` begins both listed codes and still must not match.
  expect(await findProjectByCode('B241')).toBeUndefined()
})
