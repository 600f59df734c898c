import type { ScannerSession } from '../session/scanner-session'
import { findDevice, storeNote } from '../store/database'
import { type DeviceRow, hasWithdrawn } from '../store/records'
import { keepUnsentNote, showStored } from './mirror'
import { push, takeOver } from './push'
import { readSharedDevice, type SharedDevice, sharedKeyOf } from './shared-devices'

/** The user's new note, and the one that it was written in place of. */
interface NoteEdit {
  note: string
  seen: string
}

/** What a colleague has written instead; nothing once the note is saved. */
type Theirs = string | undefined

async function storeOwnNote(session: ScannerSession, ip: string, note: string): Promise<void> {
  await storeNote(ip, note)
  await showStored(session, ip)
}

/** Puts the note into a colleague's newer version, unless that has a new note as well. */
async function shareOnTopOf(session: ScannerSession, latest: SharedDevice, edit: NoteEdit): Promise<Theirs> {
  const { ip, note: theirs } = latest.value
  await takeOver(session, latest)
  if (theirs !== edit.seen && theirs !== edit.note) return theirs
  await storeOwnNote(session, ip, edit.note)
  return share(session, ip, edit)
}

async function share(session: ScannerSession, ip: string, edit: NoteEdit): Promise<Theirs> {
  const outcome = await push(session, ip)
  return outcome.kind === 'overtaken' ? shareOnTopOf(session, outcome.latest, edit) : undefined
}

/** Whoever was never a subscriber becomes one with it. Their row may hold a note that colleagues have never seen. */
async function shareFirstNote(session: ScannerSession, { ip, note: before }: DeviceRow, edit: NoteEdit): Promise<Theirs> {
  try {
    const latest = readSharedDevice(await session.context.storage.shared?.get(sharedKeyOf(ip)))
    return await (latest ? shareOnTopOf(session, latest, edit) : share(session, ip, edit))
  } catch (failure) {
    // Only a subscriber's note is sent at the next opening.
    await storeOwnNote(session, ip, before)
    throw failure
  }
}

/**
 * Saves the note, for all colleagues where the device is shared and the user has not withdrawn it. When one of them has
 * changed it since the user saw it, nothing is saved, and the answer is their text.
 */
export async function saveDeviceNote(session: ScannerSession, ip: string, note: string, seen: string): Promise<Theirs> {
  const { context, inTurn } = session
  const theirs = await inTurn.run(ip, async () => {
    const device = await findDevice(ip)
    if (device && device.note !== seen) return device.note
    await storeOwnNote(session, ip, note)
    if (hasWithdrawn(device)) return void keepUnsentNote(ip, note)
    if (!device?.shared_updated_at || !context.storage.shared) return undefined
    if (device.am_i_subscribed) {
      return share(session, ip, { note, seen }).catch((failure) => {
        context.log.warn('auto-sync failed', failure)
        keepUnsentNote(ip, note)
        return undefined
      })
    }
    return shareFirstNote(session, device, { note, seen })
  })
  session.flush()
  return theirs
}
