/*
 * Holds the shape of a notice and derives from it what clients are shown. A seal keeps a hash of
 * the signed text instead of a flag, so validity is worked out at each reading and a changed text
 * needs no pass over the seals. rosterOf turns targets and seals into rows, and noticeRecord
 * counts those rows and fits the result to the viewer.
 */
import { createHash } from 'node:crypto'
import type { AckExclusion, AckRequestDetail, AckRosterEntry, SignatureMode } from '~/platform/bridge/tool-records/request-cards'
import { isoTime } from '../../../world/iso-time'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import { type CardRequest, requesterOf } from './card-request'

interface Seal {
  at: number
  /** Of the notice as it stood when it was signed. */
  hash: string
  /** As typed, in the mode that asks for it. */
  typedName?: string
}

export interface Notice extends CardRequest {
  body: string
  mode: SignatureMode
  excluded: AckExclusion[]
  /** By the signer's tag. */
  seals: Map<string, Seal>
}

/**
 * A change to the title or the body gives another hash. It takes just these two fields, so a text
 * can be hashed without a whole notice.
 */
export const contentHashOf = ({ title, body }: Pick<Notice, 'title' | 'body'>): string =>
  createHash('sha256').update(`${title}\n${body}`).digest('hex')

/**
 * Without a seal the left side is undefined, which equals no hash.
 */
export const hasSigned = (notice: Notice, tag: string): boolean => notice.seals.get(tag)?.hash === contentHashOf(notice)

export function rosterOf(world: World, notice: Notice): AckRosterEntry[] {
  // Computed once for the whole roster, since each row is compared with the same text.
  const hash = contentHashOf(notice)
  return notice.targets.map((tag) => {
    const seal = notice.seals.get(tag)
    return {
      tag,
      name: nameOf(world, tag),
      acked: seal !== undefined,
      acked_at: isoTime(seal?.at),
      content_valid: seal?.hash === hash,
      waived: world.people.get(tag)?.departed ?? false,
      signature_mode: seal ? notice.mode : null,
    }
  })
}

/** The fields by which a notice is listed. */
export function noticeHeadOf(world: World, notice: Notice) {
  const requester = requesterOf(notice)
  return {
    id: notice.id,
    title: notice.title,
    requester_tag: requester,
    requester_name: nameOf(world, requester),
    deadline: isoTime(notice.dueAt),
  }
}

/**
 * Of four targets, two validly signed, one of whom has left, one outdated and one departed without
 * signing, the counts are total 4, signed 2 and waived 1. The exclusions, with their notes, go to
 * the requester alone; others get an empty list.
 */
export function noticeRecord(world: World, notice: Notice, viewer: string): AckRequestDetail {
  const roster = rosterOf(world, notice)
  const mine = roster.find(({ tag }) => tag === viewer)
  const canManage = requesterOf(notice) === viewer
  return {
    ...noticeHeadOf(world, notice),
    body: notice.body,
    status: notice.status,
    signature_mode: notice.mode,
    created_at: isoTime(notice.card.createdAt),
    content_hash: contentHashOf(notice),
    counts: {
      total: roster.length,
      signed: roster.filter(({ content_valid }) => content_valid).length,
      // Who signed and then left still counts as having signed.
      waived: roster.filter(({ waived, content_valid }) => waived && !content_valid).length,
    },
    is_required: mine !== undefined,
    can_manage: canManage,
    my_ack: mine?.acked ? { content_valid: mine.content_valid } : null,
    roster,
    excluded: canManage ? notice.excluded : [],
  }
}
