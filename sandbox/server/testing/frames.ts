import { expect, vi } from 'vitest'
import { WebSocket } from 'ws'

export type Frame = { type: string; [field: string]: unknown }

/** The frames that reach one more device of somebody, from the greeting on. */
export async function framesOf(address: string, { token }: { token: string }): Promise<Frame[]> {
  const frames: Frame[] = []
  const socket = new WebSocket(`${address.replace('http', 'ws')}/api/v1/ws`)
  socket.onopen = () => socket.send(JSON.stringify({ type: 'hello', token }))
  socket.onmessage = ({ data }) => frames.push(JSON.parse(String(data)))
  await vi.waitFor(() => expect(frames).toMatchObject([{ type: 'welcome' }]))
  return frames
}
