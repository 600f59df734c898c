/*
 * Checks how typed text becomes a value, which clauses ruleOf keeps and how a rule is written out.
 */
import { expect, test } from 'vitest'
import { describeRule, newRuleClause, ruleOf, valueText, withTypedValue } from './rule'

const oneOf = (typed: string) => withTypedValue({ ...newRuleClause, op: 'in' }, typed)

test('only "in" makes a list of what is typed, and drops a comma at its end', () => {
  expect(valueText(oneOf('dev, ,design,'))).toBe('dev, design')
  expect(withTypedValue(newRuleClause, 'a, b').value).toBe('a, b')
})

// Typing " , " under "in" leaves a list of length 0, which is dropped; one blank under "eq" has
// length 1 and stays.
test('clauses without a value are not sent; blanks are a value', () => {
  const blank = withTypedValue(newRuleClause, ' ')
  expect(ruleOf([newRuleClause, oneOf(' , '), blank])).toEqual({ all_of: [blank] })
})

test('a rule reads as one line, also with a field that is not known here', () => {
  expect(describeRule({ all_of: [oneOf('dev,design'), { field: 'site', op: 'eq', value: '부산' }] })).toBe(
    '팀(slug) ∈ dev/design AND site = 부산',
  )
})
