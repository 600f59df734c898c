import { notYetBuilt } from '~/foundation/on-demand/not-yet-built'

/** What the user is looking at, as the assistant knows it. */
export type AiContext = { kind: 'channel'; channel: { slug: string; name: string } } | { kind: 'mail'; mail: AiMail }

export interface AiMail {
  accountId: string
  folder: string
  uid: number
  subject: string
  fromName: string | null
  fromAddr: string | null
  date: string | null
}

/** Tells the assistant what is on screen; never fails. */
export async function setAiContext(_context: AiContext): Promise<void> {
  notYetBuilt()
}
