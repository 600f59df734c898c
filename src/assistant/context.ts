import { notYetBuilt } from '~/foundation/on-demand/not-yet-built'

/** What the user is looking at, as the assistant knows it. */
export interface AiContext {
  kind: 'channel'
  channel: { slug: string; name: string }
}

/** Tells the assistant what is on screen; never fails. */
export async function setAiContext(_context: AiContext): Promise<void> {
  notYetBuilt()
}
