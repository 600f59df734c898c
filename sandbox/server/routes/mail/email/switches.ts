import type { Context } from '../../../context'
import { defineSwitch } from '../../../trouble/switch'
import { receiveLetter, writeLetter } from './post/letter'
import { type Announcement, postOfficeOf } from './post/post-office'

interface Delivery {
  /** The mailbox's address. */
  to: string
  /** The whole mail, with its header. */
  raw: string
  /** "base64" for bytes that are no UTF-8. */
  encoding?: 'utf8' | 'base64'
  folder?: string
  announce?: Announcement
}

/** Puts the given bytes into a mailbox, as if they had come from outside. */
export const deliverMail = defineSwitch<Delivery, { uid: number }>('mail/deliver')

/** The mail that left the company, oldest first, with the outside addresses that it went to. */
export const readDepartedMail = defineSwitch<void, { recipients: string[]; base64: string }[]>('mail/departed')

/** Changes a password at the mail server: the login of an account that has the former one fails from then on. */
export const changeMailPassword = defineSwitch<{ address: string; password: string }>('mail/password')

/** Adds so many short, read mails to an inbox, all older than a year. */
const fillInbox = defineSwitch<{ address: string; count: number }>('mail/fill')

const hourMs = 3_600_000
const yearMs = 366 * 24 * hourMs

export function answerSwitches({ world, onSwitch, onGrowth }: Context): void {
  onSwitch(deliverMail, async ({ to, raw, encoding, folder, announce }) => {
    const letter = await receiveLetter(Buffer.from(raw, encoding))
    return { uid: (await postOfficeOf(world)).deliver(letter, to, announce, folder).uid }
  })

  onSwitch(readDepartedMail, async () => {
    const { departed } = await postOfficeOf(world)
    return Promise.all(departed.map(async ({ letter, recipients }) => ({ recipients, base64: (await letter.bytes()).toString('base64') })))
  })

  onSwitch(changeMailPassword, async ({ address, password }) => void (await postOfficeOf(world)).passwords.set(address, password))

  async function fill({ address, count }: { address: string; count: number }): Promise<void> {
    const mailbox = (await postOfficeOf(world)).mailboxAt(address)
    const from = { name: '화면 관제', addr: 'watch@screens.example' }
    for (let number = count; number > 0; number -= 1) {
      const date = world.now() - yearMs - number * hourMs
      const writing = { from, to: [{ name: '', addr: address }], date, subject: `점검 보고 ${number}`, text: '모든 화면이 정상입니다.' }
      mailbox.file('INBOX', writeLetter(writing), { seen: true })
    }
  }
  onSwitch(fillInbox, fill)
  onGrowth(() => fill({ address: 'jiwoo.han@brevant.example', count: 200 }))
}
