/*
 * Checks the dialog's channel choice: a default channel that is not among the offered ones leaves
 * the choice empty, and the post button stays disabled until another is picked.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleChannel } from '~/foundation/store/testing/sample-channel'
import { ImagesToPdfSender } from './ImagesToPdfSender'

test('pictures of a conversation that is no choice go nowhere before a channel is chosen', () => {
  // Both channels are in the store, but the kind 'project' keeps 'site' out of the choices.
  useAppStore.setState({ channels: [sampleChannel('general'), sampleChannel('site', { kind: 'project' })] })
  const picture = { url: '/uploads/site.webp', name: 'site.webp', mime: 'image/webp', size: 1 }
  render(<ImagesToPdfSender open pictures={[picture]} defaultChannel="site" onClose={() => {}} />)
  const post = screen.getByRole('button', { name: '채널에 등록' })
  expect(post).toHaveProperty('disabled', true)
  fireEvent.change(screen.getByLabelText('전송 채널'), { target: { value: 'general' } })
  expect(post).toHaveProperty('disabled', false)
})
