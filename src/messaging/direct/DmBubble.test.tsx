/*
 * Renders a forwarded message with a PDF and checks that the card and the file both appear.
 */
import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { DmBubble } from './DmBubble'

test('a forwarded message comes with its files', () => {
  standInApi({ onDocumentViewerState: () => () => {} })
  const attachments = [{ url: '/uploads/plan.pdf', name: 'plan.pdf', mime: 'application/pdf', size: 1 }]
  const message = sampleMessage({ body: '참고', msg_type: 'forwarded', payload: { forward: { source: 'dm' } }, attachments })
  render(<DmBubble message={message} isMine={false} />)
  // Exactly one match matters: the card carries the body, so the bubble beneath must leave it out.
  expect(screen.getAllByText('참고')).toHaveLength(1)
  expect(screen.getByText('(첨부만 전달됨)')).toBeTruthy()
  // A PDF is no image, so it appears as a button with its name.
  expect(screen.getByRole('button', { name: 'plan.pdf' })).toBeTruthy()
})
