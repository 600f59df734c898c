import {
  booleanOf,
  idOf,
  listOf,
  oneOf,
  optional,
  orElse,
  type Read,
  recordOf,
  recordOrDefaults,
  textOf,
  textOrNull,
  timeOrNull,
} from '../json-fields'
import { readAttachment } from '../readers/messages'

const requestStatusOf = oneOf(['open', 'closed'])
const reviewStatusOf = oneOf(['pending', 'accepted', 'rejected'])

/** `total` is the number of assignees. */
const readDocCounts = recordOrDefaults({ total: 0, submitted: 0, accepted: 0, rejected: 0, pending: 0 })

const readSubmission = recordOf({
  submitter_name: textOrNull,
  attachments: listOf(readAttachment),
  /** The submitter's memo. */
  note: '',
  updated_at: timeOrNull,
  review_status: orElse(reviewStatusOf, 'pending'),
  review_note: '',
})

const readDocRosterEntry = recordOf({
  tag: textOf,
  status: 'pending',
  submitted: false,
  late: false,
  /** Only the requester and the submitter get it. */
  submission: orElse(readSubmission, null),
})

function allowedKindsOf(value: unknown): string[] | null {
  const kinds = listOf(textOf)(value)
  return kinds.length > 0 ? kinds : null
}

/** A request for documents with its roster and submissions. */
export const readDocRequestDetail = recordOf({
  title: '',
  description: '',
  /** "open": anybody in the conversation may submit. */
  mode: orElse(oneOf(['assigned', 'open']), 'assigned'),
  status: requestStatusOf,
  due_at: timeOrNull,
  channel_slug: textOrNull,
  allow_multiple: true,
  max_files: 10,
  /** In lower case with their dot, as ".pdf"; null allows any kind. */
  allowed_exts: allowedKindsOf,
  counts: readDocCounts,
  roster: listOf(readDocRosterEntry),
  my_submission: orElse(readSubmission, null),
})

/** The few fields that the request's card shows. */
export const readDocRequestStatus = recordOf({
  status: requestStatusOf,
  counts: readDocCounts,
  is_requester: optional(booleanOf),
  /** The user may submit. */
  is_assignee: optional(booleanOf),
  submitted_by_me: false,
  my_review_status: orElse(reviewStatusOf, null),
})

const readAckRosterEntry = recordOf({
  tag: textOf,
  name: textOrNull,
  acked: false,
  acked_at: timeOrNull,
  /** The signature was given to the text as it stands now. */
  content_valid: false,
  /** Has left the company. */
  waived: false,
  signature_mode: textOrNull,
})

const readAckExclusion = recordOf({ user_tag: textOf, user_name: textOrNull, reason: '', note: '' })

/** A notice to read and sign, with its roster. */
export const readAckRequestDetail = recordOf({
  id: idOf,
  title: '',
  body: '',
  status: requestStatusOf,
  /** One of `signatureModes`; a notice with any other cannot be signed. */
  signature_mode: '',
  requester_tag: '',
  requester_name: textOrNull,
  created_at: timeOrNull,
  deadline: timeOrNull,
  /** The SHA-256 digest that signatures are sealed to. */
  content_hash: '',
  counts: recordOrDefaults({ total: 0, signed: 0, waived: 0 }),
  is_required: false,
  /** The user may remind, close and export. */
  can_manage: false,
  my_ack: orElse(recordOf({ content_valid: false }), null),
  roster: listOf(readAckRosterEntry),
  excluded: listOf(readAckExclusion),
})

/** Somebody of a conversation, and whether a request can be made of them. */
export const readRosterCandidate = recordOf({ user_tag: textOf, display_name: textOrNull, eligible: false, reason: optional(textOf) })

/** A notice that the user has yet to sign. */
export const readPendingSignNotice = recordOf({
  id: idOf,
  title: '',
  requester_name: textOrNull,
  requester_tag: '',
  channel_slug: textOrNull,
  deadline: timeOrNull,
})

export const signatureModes = ['pin', 'name', 'simple'] as const

export type DocRequestDetail = Read<typeof readDocRequestDetail>
export type DocRequestStatus = Read<typeof readDocRequestStatus>
export type DocRosterEntry = Read<typeof readDocRosterEntry>
export type DocSubmission = Read<typeof readSubmission>
export type DocRequestMode = DocRequestDetail['mode']
export type ReviewDecision = Exclude<DocSubmission['review_status'], 'pending'>
export type AckRequestDetail = Read<typeof readAckRequestDetail>
export type AckRosterEntry = Read<typeof readAckRosterEntry>
export type AckExclusion = Read<typeof readAckExclusion>
export type RosterCandidate = Read<typeof readRosterCandidate>
export type PendingSignNotice = Read<typeof readPendingSignNotice>
export type SignatureMode = (typeof signatureModes)[number]

/** What the notice's mode asks for: a PIN, a name, or nothing. */
export interface Signature {
  pin?: string
  name?: string
}
