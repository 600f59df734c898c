/*
 * Checks how the badges treat values that their tables do not know, and which colours a unit icon
 * accepts.
 */
import { render } from '@testing-library/react'
import { expect, test } from 'vitest'
import { AccountTypeTag, MemberStatusBadge, UnitIcon, UnitKindTag } from './badges'

// The type 'constructor' is the name of a property every plain object inherits, so a careless
// lookup would find a function instead of nothing.
test('what the tables lack is shown by its own text', () => {
  const { container } = render(
    <>
      <MemberStatusBadge status="frozen" /> <AccountTypeTag type="constructor" /> <UnitKindTag kind="squad" />
    </>,
  )
  expect(container.textContent).toBe('frozen constructor squad')
})

test.each([
  ['#0EA5e9', true],
  ['#fff', false],
  ['red', false],
])('the colour %s tints a unit: %s', (color, tints) => {
  const { container } = render(<UnitIcon unit={{ kind: 'team', color }} />)
  expect(container.firstElementChild?.hasAttribute('style')).toBe(tints)
})
