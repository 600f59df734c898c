/*
 * Pins down how typed addresses become stored servers, and what is refused or dropped on the way.
 */
import { expect, test } from 'vitest'
import { builtinTenants, customTenantId, loadCustomTenants, newTenant, saveCustomTenants, tenantInitial } from './tenants'

// Pins the hash, as another result would give known addresses new ids. For "abc" it runs 5381,
// 177604, 5860902, 193409669, and the last is 375fut in base 36.
test('an address gets the same id on every device', () => {
  expect(customTenantId('abc')).toBe('custom-375fut')
})

// Spaces and closing slashes go and a missing scheme becomes https, while a typed scheme keeps its
// case and its port. Saving leaves the builtin server out, so only the added one is loaded.
test('a new server is stored in one form, whatever was typed', () => {
  const added = newTenant(' 우리회사 ', ' chat.example.com// ', builtinTenants)
  expect(added).toMatchObject({ name: '우리회사', url: 'https://chat.example.com', builtin: false })
  expect(newTenant('우리회사', 'HTTP://chat.example.com:8080/', builtinTenants)).toMatchObject({ url: 'HTTP://chat.example.com:8080' })
  if ('error' in added) throw new Error(added.error)
  saveCustomTenants([...builtinTenants, added])
  expect(loadCustomTenants()).toEqual([added])
})

test.each([
  ['', 'chat.example.com', '회사·서비스 이름을 입력하세요.'],
  ['회사', '  ', '서버 주소를 입력하세요.'],
  ['회사', 'chat.example com', '올바른 주소 형식이 아닙니다.'],
  ['회사', `${builtinTenants[0]?.url}/`, '이미 등록된 서버입니다.'],
])('%j at %j is refused: %s', (name, address, error) => {
  expect(newTenant(name, address, builtinTenants)).toEqual({ error })
})

// A stored builtin flag is ignored, so no saved entry can make itself unremovable. Text that is
// not JSON counts as an empty list.
test('damaged entries are left out', () => {
  const whole = { id: 'custom-1', name: '회사', url: 'https://a.example', builtin: true }
  localStorage.setItem('parlora:tenants', JSON.stringify([whole, { id: 'custom-2', name: '주소 없음' }, null]))
  expect(loadCustomTenants()).toEqual([{ ...whole, builtin: false }])
  localStorage.setItem('parlora:tenants', '{broken')
  expect(loadCustomTenants()).toEqual([])
})

// The rocket takes two UTF-16 units, so indexing by unit would show half of it.
test.each([
  ['  acme', 'A'],
  ['주식회사', '주'],
  ['🚀 로켓', '🚀'],
  [' ', '·'],
])('the badge of %j shows %s', (name, initial) => {
  expect(tenantInitial(name)).toBe(initial)
})
