import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { I18nProvider } from '~/foundation/i18n/provider'
import { localeStorageKey } from '~/foundation/i18n/translate'
import { mustRead } from '~/platform/bridge/json-fields'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { readProposal } from '~/platform/bridge/tool-records/proposals'
import { StageButtons } from './StageButtons'

test('the stage pressed last reaches the server last, also when it is the one still shown', async () => {
  localStorage.setItem(localeStorageKey, 'ko')
  const proposal = mustRead(readProposal, { proposal_code: 'p1', stage: 'lead' })
  const asked: unknown[] = []
  const waiting: (() => void)[] = []
  const update = (_code: string, patch: { stage: string }) => {
    asked.push(patch.stage)
    return new Promise<object>((answer) => waiting.push(() => answer({ ...proposal, ...patch })))
  }
  standInApi({ proposals: { update } })
  const onUpdated = vi.fn()
  render(<StageButtons proposal={proposal} onUpdated={onUpdated} />, { wrapper: I18nProvider })
  const [lead, , negotiating] = screen.getAllByRole('button')
  const press = async (button = document.body) => act(async () => void fireEvent.click(button))

  // Lead is already shown and is skipped, and so is the second press on negotiating. The other
  // four are sent.
  await press(lead)
  for (const button of [negotiating, negotiating, lead, negotiating, lead]) await press(button)
  // Each answer lets the next request start, which adds a new entry to waiting, so the loop runs
  // until the queue is empty.
  while (waiting.length > 0) await act(async () => waiting.shift()?.())
  expect(asked).toEqual(['negotiating', 'lead', 'negotiating', 'lead'])
  expect(onUpdated).toHaveBeenLastCalledWith(expect.objectContaining({ stage: 'lead' }))
})
