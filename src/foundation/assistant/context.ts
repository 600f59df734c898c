import { onUserChange } from '~/foundation/store/user-change'

/** What the user is looking at, as the assistant knows it. */
export type AiContext =
  { kind: 'channel'; channel: AiChannel } | { kind: 'mail'; mail: AiMail } | { kind: 'calendar'; calendar: AiCalendar }

interface AiChannel {
  slug: string
  name: string
}

export interface AiMail {
  accountId: string
  folder: string
  uid: number
  subject: string
  fromName: string | null
  fromAddr: string | null
  date: string | null
}

export interface AiCalendar {
  /** Of the shown period. */
  title: string
  view: 'month' | 'week' | 'day' | 'timeline' | 'agenda'
  /** An ISO time within the period. */
  cursor: string
}

/** Tells the assistant what is on screen; never fails. */
export async function setAiContext(context: AiContext | null): Promise<void> {
  try {
    await api.ai?.context.set(context)
  } catch {
    // The assistant answers without it.
  }
}

onUserChange(() => void setAiContext(null))
