import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleChannel } from '~/foundation/store/testing/sample-channel'
import { MobileTabs } from './MobileTabs'

it('counts what is unread in the channels, without archived ones, which no list shows', () => {
  useAppStore.setState({
    channels: [sampleChannel('notice'), sampleChannel('old', { archived: true })],
    unreadByChannel: { notice: 3, old: 90 },
  })
  render(<MobileTabs onShowList={() => {}} />)
  expect(screen.getByRole('button', { name: /채널/ }).textContent).toBe('3채널')
})
