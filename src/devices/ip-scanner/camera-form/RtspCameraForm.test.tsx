import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { RtspCameraForm } from './RtspCameraForm'

test('a login in the address is there again after an interruption, never lies on the device, and goes with the closed form', () => {
  const form = <RtspCameraForm ip="10.0.0.9" suggestedName="현관" onClose={() => undefined} onDone={() => undefined} />
  const address = () => screen.getByRole<HTMLInputElement>('textbox', { name: 'RTSP URL' })
  const view = render(form)
  fireEvent.change(address(), { target: { value: 'rtsp://viewer:geheim@10.0.0.9/live' } })
  view.unmount()
  render(form)
  expect(address().value).toBe('rtsp://viewer:geheim@10.0.0.9/live')
  expect(JSON.stringify({ ...localStorage })).toContain('10.0.0.9/live')
  expect(JSON.stringify({ ...localStorage })).not.toContain('geheim')
  fireEvent.click(screen.getByRole('button', { name: '닫기' }))
  expect(address().value).toBe('')
})
