/*
 * Serves the archive of a person's mail, which goes on showing letters after they were deleted or
 * their account was removed. Nothing is stored for it: `archiveOf` rebuilds the entries from the
 * mailbox histories on each request, and the list, the statistics and the single-entry routes work
 * on that result. An entry stands for one letter and gathers the mails that hold it, so a letter
 * filed in two folders shows up once.
 */
import type { FastifyRequest } from 'fastify'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { limitOf, textOf, timeOf } from '../../../request-fields'
import { isoTime } from '../../../world/iso-time'
import { sendScreened } from './attachments/policy'
import { sendDownload } from './post/files'
import { deskAsked } from './post/finding'
import { type Letter, mentions, openLetter } from './post/letter'
import type { Mail } from './post/mailbox'
import type { Desk } from './post/records'

interface Entry {
  letter: Letter
  time: number
  /** Where it lies or lay. */
  places: Set<Mail>
}

/** Every letter but drafts that was ever seen in one of the accounts, once, and newest first. */
function archiveOf({ accounts, removedAccounts }: Desk): Entry[] {
  // Keyed by the letter object itself, so mails count as the same letter only if they share that
  // object.
  const entries = new Map<Letter, Entry>()
  // An account still in use needs no `archivedUpTo`: slicing up to undefined takes the whole
  // history.
  for (const mail of [...removedAccounts, ...accounts].flatMap(({ mailbox, archivedUpTo }) => mailbox.history.slice(0, archivedUpTo))) {
    if (mail.draft) continue
    // The first mail met sets the entry's time; later ones only add a place.
    const entry = entries.get(mail.letter) ?? { letter: mail.letter, time: mail.time, places: new Set<Mail>() }
    entry.places.add(mail)
    entries.set(mail.letter, entry)
  }
  return [...entries.values()].sort((a, b) => b.time - a.time)
}

/**
 * One remaining copy is enough to keep the letter from counting as deleted at its origin.
 */
const isGone = ({ places }: Entry) => [...places].every(({ deleted }) => deleted)

function entryRecord(entry: Entry) {
  const { id, subject, from, attachmentCount } = entry.letter
  return { id, subject, from, date: isoTime(entry.time), has_attach: attachmentCount > 0, origin_deleted: isGone(entry) }
}

export function archiveRoutes(context: Context): void {
  const { app } = context

  async function entryAsked(request: FastifyRequest) {
    const { desk, fields } = await deskAsked(context, request)
    // Searches only the asker's own desk, so the id of somebody else's letter ends in the same 404
    // as an unknown one.
    const entry = archiveOf(desk).find(({ letter }) => letter.id === fields.id)
    if (!entry) throw new Refusal(404, '보관된 메일을 찾을 수 없습니다.')
    return { entry, fields }
  }

  app.get('/api/v1/mail/vault', async (request) => {
    const { desk, fields } = await deskAsked(context, request)
    const before = timeOf(fields.before) ?? Number.POSITIVE_INFINITY
    // The state filter drops the opposite kind: `live` removes the deleted, `deleted` removes the
    // living, and any other value lets both through.
    const entries = archiveOf(desk)
      .filter(({ letter, time }) => time < before && mentions(letter, '', textOf(fields.q) ?? ''))
      .filter((entry) => fields.state !== (isGone(entry) ? 'live' : 'deleted'))
    return { entries: entries.slice(0, limitOf(fields.limit, 50)).map(entryRecord) }
  })

  app.get('/api/v1/mail/vault/stats', async (request) => {
    const entries = archiveOf((await deskAsked(context, request)).desk)
    const bytes = entries.reduce((sum, { letter }) => sum + letter.size, 0)
    // The entries are sorted newest first, so the last is the oldest; an empty archive has none.
    return { count: entries.length, bytes, oldest: isoTime(entries.at(-1)?.time), deleted: entries.filter(isGone).length }
  })

  app.get('/api/v1/mail/vault/:id', async (request) => {
    const { entry } = await entryAsked(request)
    const { html, hasRemoteImages, parts } = await openLetter(entry.letter)
    return {
      entry: {
        ...entryRecord(entry),
        folders: [...entry.places].map(({ folder, uid, deleted }) => ({ folder, uid, deleted })),
        attachments: parts.map(({ filename, bytes }, index) => ({ index, filename, size: bytes.length })),
        html,
        has_remote_images: hasRemoteImages,
      },
    }
  })

  app.get('/api/v1/mail/vault/:id/raw', async (request, reply) => {
    const { letter } = (await entryAsked(request)).entry
    // Replaces characters that file names may not hold on common systems: `a/b: c?` becomes `a_b_
    // c_`.
    const name = letter.subject.replace(/[\\/:*?"<>|]/g, '_') || 'message'
    return sendDownload(reply, { filename: `${name}.eml`, mime: 'message/rfc822', bytes: await letter.bytes() })
  })

  app.get('/api/v1/mail/vault/:id/attachment', async (request, reply) => {
    const { entry, fields } = await entryAsked(request)
    // A missing or wrong index finds no part, which `sendScreened` answers with 404.
    return sendScreened(context, reply, (await openLetter(entry.letter)).parts[Number(fields.index)], '보관함 다운로드')
  })
}
