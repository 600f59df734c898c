import { expect, test } from 'vitest'
import { tellApart, withKey } from './tell-apart'

test.each([
  ['디자인', 'design-a', '디자인 (design-a)'],
  ['디자인', 'design-b', '디자인 (design-b)'],
  ['디자인', 'design-c', '디자인 (design-c)'],
  // Listed twice, under one key.
  ['공지', 'notice', '공지'],
  // Not in the list, but somebody of that name is.
  ['공지', 'notice-2', '공지 (notice-2)'],
  ['영업', 'sales', '영업'],
  ['constructor', 'constructor', 'constructor'],
])('"%s" of %s is shown as "%s"', (name, key, shown) => {
  const listed = ['디자인/design-a', '공지/notice', '디자인/design-b', '디자인/design-c', '공지/notice'].map((entry) => entry.split('/'))
  const keyOfNamesake = tellApart(
    listed,
    ([name = '']) => name,
    ([, key = '']) => key,
  )
  expect(withKey(name, keyOfNamesake([name, key]))).toBe(shown)
})
