/*
 * Builds the mail that a person starts with. The post office's deskOf calls seedDesk when it has
 * no desk for the person yet, and stores the result. Letters are written into the mailbox of an
 * address first; connecting an account then points it at that same Mailbox object, which is how
 * the seeded mail shows up in it.
 */
import { randomUUID } from 'node:crypto'
import { dayMs } from '~/foundation/dates/durations'
import type { Person } from '../../../../../people/types'
import type { Contact } from '../../../../company/contacts'
import type { World } from '../../../../world/world'
import { paragraphsHtml } from '../post/html'
import { mailPassword } from '../post/logins'
import type { Mailbox } from '../post/mailbox'
import { type Account, type Desk, type Login, noTextBlock, type Registration, type ShareLink } from '../post/records'
import { companyFile } from './files'
import { pastOf } from './mails'

interface Surroundings {
  world: World
  contacts: Contact[]
  /**
   * Must not seed the address's owner: the desk is stored only after seedDesk returns, so asking
   * for it here would start the seeding again without end.
   */
  mailboxAt(address: string): Mailbox
}

/** Has mail waiting, but has not connected the mailbox. */
const withoutAccount = 'donghyun.seo'
/** Also has a POP3 account, and one whose password is no longer right. */
const withThreeAccounts = 'yujin.jung'

/**
 * Chosen to pass tryLogin: the hosts end in .example, 993 and 465 are among the open ports, and
 * the user name is the full address.
 */
function usualLogin(email: string): Login {
  return {
    email,
    username: email,
    password: mailPassword,
    protocol: 'imap',
    imap: { host: 'mailbox.ecount.example', port: 993, secure: true },
    smtp: { host: 'smtp.ecount.example', port: 465, secure: 'ssl' },
  }
}

function sentLinks(now: number): ShareLink[] {
  const video = companyFile('entrance-loop.webm', '입구 영상 최종본.webm', 'video/webm')
  const quote = companyFile('quote.pdf', '설치 도면 묶음.pdf', 'application/pdf')
  // One link ran out two days ago; the other is good for five more days, needs a password and has
  // been used twice.
  return [
    { token: randomUUID(), file: quote, expiresAt: now - 2 * dayMs, password: undefined, once: true, downloads: 0 },
    {
      token: randomUUID(),
      file: video,
      expiresAt: now + 5 * dayMs,
      password: mailPassword,
      once: false,
      downloads: 2,
      lastDownloadAt: now - dayMs,
    },
  ]
}

function registrationAt(place: number, { channels }: World, tag: string): Registration {
  const channel = [...channels.values()].find(({ members, kind }) => members.has(tag) && kind)
  // Without a channel every sending is exempt; otherwise places 5, 21, 37 and so on are, so that
  // both kinds occur.
  if (!channel || place % 16 === 5) return { kind: 'exempt', reason_code: 'vendor', reason_text: '일정 확인 회신' }
  const { slug, name, kind } = channel
  return { kind: 'linked', targets: [{ slug, name, kind }], link_status: 'posted', link_error: null }
}

/** Fills an employee's mailbox and connects it. Guests have no mail here. */
export function seedDesk(person: Person, { world, contacts, mailboxAt }: Surroundings): Desk {
  const desk: Desk = { owner: person.tag, accounts: [], removedAccounts: [], links: [], sendings: [] }
  if (person.kind !== 'internal') return desk

  // The mailbox is found by address, so the account connected later has to use the same spelling.
  const pastAt = (addr: string) => pastOf(mailboxAt(addr), { name: person.name, addr }, contacts, world.now())
  function connect(displayName: string, login: Login, signature = noTextBlock): void {
    // The id counts the accounts connected so far, so the order of the connect calls decides who
    // gets -1, -2 and -3.
    const account: Account = {
      id: `mail-${person.tag}-${desk.accounts.length + 1}`,
      displayName,
      login,
      signature,
      header: noTextBlock,
      mailbox: mailboxAt(login.email),
      unannounced: new Map(),
    }
    desk.accounts.push(account)
  }

  // Mail is dispatched to lower-case addresses, so the mailbox has to be held under one too.
  const address = person.email.toLowerCase()
  const past = pastAt(address)
  // The mail lies in the mailbox, yet the desk has no account to show it.
  if (person.tag === withoutAccount) {
    past.writeLatest()
    return desk
  }
  past.writeThreads(62)
  past.writeJunk()
  past.writeLatest()
  past.writeDrafts()
  const signature = paragraphsHtml([`${person.name} | ${person.role}\n${address}`])
  connect(person.name, usualLogin(address), { ...noTextBlock, enabled: true, html: signature })
  desk.links = sentLinks(world.now())
  // Read only after the threads and the other mails have been written. The place in this list
  // picks the registration.
  desk.sendings = past.sent.map(({ letter, to }, place) => ({
    sendId: letter.id,
    letter,
    recipients: [to.addr],
    registration: registrationAt(place, world, person.tag),
  }))

  if (person.tag === withThreeAccounts) {
    const [enquiries, former] = [usualLogin('sales@brevant.example'), usualLogin('yujin@post.example')]
    for (const { email } of [enquiries, former]) pastAt(email).writeThreads(6, ['INBOX'])
    // The port has to change with the protocol: tryLogin accepts 995 or 110 for POP3 and would
    // refuse 993.
    connect('영업 문의', { ...enquiries, protocol: 'pop3', imap: { ...enquiries.imap, port: 995 } })
    connect('예전 메일', { ...former, password: '' })
  }
  return desk
}
