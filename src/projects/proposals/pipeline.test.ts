import { expect, test } from 'vitest'
import { mustRead } from '~/platform/bridge/json-fields'
import { readProposal } from '~/platform/bridge/tool-records/proposals'
import { afterAnswer, amountText, probabilityText, proposalsOfPerson } from './pipeline'

const proposal = (fields: object) => mustRead(readProposal, { proposal_code: 'P1', ...fields })

test.each([
  ['replaces its own proposal', { name: 'answer' }, 'answer'],
  ['takes its own proposal out of the view of another lifecycle', { lifecycle: 'pending' }, undefined],
  ['leaves another proposal alone', { proposal_code: 'P2', name: 'answer' }, 'shown'],
  ['does not close another proposal', { proposal_code: 'P2', lifecycle: 'pending' }, 'shown'],
])('an answer %s', (_, answer, name) => expect(afterAnswer(proposal({ name: 'shown' }), proposal(answer), 'proposal')?.name).toBe(name))

test.each([0, -5, null, '많이'])('an amount or probability of %s is not shown', (value) => {
  const record = proposal({ expected_amount: value, win_probability: value })
  expect([amountText(record), probabilityText(record)]).toEqual(['', ''])
})

test('somebody’s proposals are those they registered or lead, however the name is spaced', () => {
  const all = [proposal({ owner_name: '한 지우' }), proposal({ pm: '한지우 선임' }), proposal({ owner_name: '임채원' })]
  expect(proposalsOfPerson(all, '한지우')).toEqual(all.slice(0, 2))
  expect(proposalsOfPerson(all, '  ')).toEqual([])
})
