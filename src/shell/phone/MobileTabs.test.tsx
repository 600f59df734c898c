/*
 * Puts an ordinary, a muted and an archived channel into the store and reads the chat tab's text,
 * which is the badge followed by the label.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleChannel } from '~/foundation/store/testing/sample-channel'
import { MobileTabs } from './MobileTabs'

it('counts what is unread in the channels, of muted ones only the mentions, and nothing of archived ones, which no list shows', () => {
  useAppStore.setState({
    channels: [
      sampleChannel('notice'),
      sampleChannel('deploys', { subscription: { subscribed: true, muted: true } }),
      sampleChannel('old', { archived: true }),
    ],
    unreadByChannel: { notice: 3, deploys: 14, old: 90 },
    mentionByChannel: { notice: 1, deploys: 2 },
  })
  render(<MobileTabs onShowList={() => {}} />)
  // 3 unread in 'notice' and 2 mentions in 'deploys' make 5. The mention in 'notice' is not added
  // on top.
  expect(screen.getByRole('button', { name: /채널/ }).textContent).toBe('5채널')
})
