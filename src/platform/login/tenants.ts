import { readLocalList, writeLocal } from '~/foundation/storage/local-storage'
import { serverBaseUrl } from '~/platform/bridge/host'
import { fieldsOf } from '~/platform/bridge/json-fields'

/** A server that one can sign in to. */
export interface TenantEntry {
  id: string
  name: string
  url: string
  /** Comes with this build and cannot be removed. */
  builtin: boolean
}

export const builtinTenants: TenantEntry[] = [{ id: 'bvt', name: '주식회사 Brevant', url: serverBaseUrl, builtin: true }]

const storageKey = 'parlora:tenants'

function readTenant(stored: unknown): TenantEntry[] {
  const { id, name, url } = fieldsOf(stored)
  if (typeof id !== 'string' || typeof name !== 'string' || typeof url !== 'string') return []
  return [{ id, name, url, builtin: false }]
}

/** The servers the user added; damaged entries are left out. */
export function loadCustomTenants(): TenantEntry[] {
  return readLocalList(storageKey).flatMap(readTenant)
}

export function saveCustomTenants(tenants: TenantEntry[]): void {
  writeLocal(storageKey, JSON.stringify(tenants.filter((tenant) => !tenant.builtin)))
}

/** The same address always gets the same id. */
export function customTenantId(address: string): string {
  let hash = 5381
  for (let index = 0; index < address.length; index++) hash = Math.imul(hash, 33) ^ address.charCodeAt(index)
  return `custom-${(hash >>> 0).toString(36)}`
}

/** The address as it is stored and compared: with its scheme, without a slash at the end. */
function normalizeServerUrl(text: string): string {
  const address = text.trim()
  if (!address) return ''
  return (/^https?:\/\//i.test(address) ? address : `https://${address}`).replace(/\/+$/, '')
}

function isHttpUrl(text: string): boolean {
  if (!URL.canParse(text)) return false
  const { protocol, host } = new URL(text)
  // Some browsers let a host with a space pass and encode it.
  return /^https?:$/.test(protocol) && !host.includes('%')
}

export function tenantHost(address: string): string {
  return URL.canParse(address) ? new URL(address).host : address
}

/** The letter on the server's badge. */
export function tenantInitial(name: string): string {
  const [first = '·'] = name.trim()
  return /\p{Script=Latin}/u.test(first) ? first.toUpperCase() : first
}

/** The new entry, or why it cannot be added. */
export function newTenant(name: string, address: string, known: TenantEntry[]): TenantEntry | { error: string } {
  const url = normalizeServerUrl(address)
  if (!name.trim()) return { error: '회사·서비스 이름을 입력하세요.' }
  if (!url) return { error: '서버 주소를 입력하세요.' }
  if (!isHttpUrl(url)) return { error: '올바른 주소 형식이 아닙니다.' }
  if (known.some((tenant) => tenant.url === url)) return { error: '이미 등록된 서버입니다.' }
  return { id: customTenantId(url), name: name.trim(), url, builtin: false }
}
