import type { Person } from '../../../../../people/types'
import { contactsOf } from '../../../../company/contacts'
import { perWorld } from '../../../../world/per-world'
import type { Letter } from './letter'
import { mailPassword, tryLogin } from './logins'
import { createMailbox, type Mailbox } from './mailbox'
import type { Account, Desk, Login } from './records'

export type PostOffice = Awaited<ReturnType<typeof postOfficeOf>>

/** How the clients hear of a mail: with a notice, without one, or not before their next sync. */
export type Announcement = 'notice' | 'silent' | 'none'

/** The mail servers, and what the messenger server knows of them. Somebody's mail is seeded when it is first needed. */
export const postOfficeOf = perWorld(async (world) => {
  const [{ seedDesk }, contacts] = await Promise.all([import('../seed/desk'), contactsOf(world)])
  const desks = new Map<string, Desk>()
  const mailboxes = new Map<string, Mailbox>()
  /** By address, where it is not the usual one. */
  const passwords = new Map<string, string>()
  /** What went to addresses without a mailbox here. */
  const departed: { letter: Letter; recipients: string[] }[] = []

  function heldMailbox(address: string): Mailbox {
    const mailbox = mailboxes.get(address) ?? createMailbox(world.now)
    mailboxes.set(address, mailbox)
    return mailbox
  }

  function deskOf(person: Person): Desk {
    const desk = desks.get(person.tag) ?? seedDesk(person, { world, contacts: [...contacts.values()], mailboxAt: heldMailbox })
    desks.set(person.tag, desk)
    return desk
  }

  const employeeAt = (address: string) =>
    [...world.people.values()].find(({ email, kind, departed }) => email.toLowerCase() === address && kind === 'internal' && !departed)

  function mailboxAt(address: string): Mailbox {
    const employee = employeeAt(address)
    if (employee) deskOf(employee)
    return heldMailbox(address)
  }

  const verdictsOn = (login: Login) => tryLogin(login, passwords.get(login.email) ?? mailPassword)
  const isConnected = (account: Account) => verdictsOn(account.login).imap.ok

  /** Tells whoever has connected the mailbox that one of its folders has changed. */
  function announce(mailbox: Mailbox, folder: string, how: Announcement): void {
    const unseen = mailbox.list(folder).filter(({ seen }) => !seen).length
    for (const { owner, accounts } of desks.values()) {
      for (const account of accounts.filter((account) => account.mailbox === mailbox)) {
        if (how === 'none' || !isConnected(account)) account.unannounced.set(folder, (account.unannounced.get(folder) ?? 0) + 1)
        else world.push([owner], { type: 'mail.new', account_id: account.id, folder, new_count: 1, unseen, silent: how === 'silent' })
      }
    }
  }

  function deliver(letter: Letter, address: string, how: Announcement = 'notice', folder = 'INBOX') {
    const mailbox = mailboxAt(address)
    const mail = mailbox.file(folder, letter)
    announce(mailbox, folder, how)
    return mail
  }

  function dispatch(letter: Letter, recipients: string[]): void {
    const addresses = [...new Set(recipients.map((address) => address.toLowerCase()))]
    const outside = addresses.filter((address) => !mailboxes.has(address) && !employeeAt(address))
    for (const address of addresses) if (!outside.includes(address)) deliver(letter, address)
    if (outside.length > 0) departed.push({ letter, recipients: outside })
  }

  return { desks, passwords, departed, deskOf, mailboxAt, verdictsOn, isConnected, announce, deliver, dispatch }
})
