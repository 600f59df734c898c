/*
 * Collects the people and teams that a recipient field offers for a typed text. The directory and
 * the address books are asked at the same time, their answers become candidates of one shape, and
 * these are sorted into labelled groups. The groups are built one after another over a shared set
 * of seen addresses, so their order decides where an address appears. Empty groups are dropped at
 * the end.
 */
import { normalizeEmail } from '~/foundation/text/email-address'
import type { FoundUser } from '~/platform/bridge/core'
import { type ContactRecord, readContactSuggestions, type TeamSuggestion } from '~/platform/bridge/tool-records/contacts'
import { mailApi } from '../service'

const suggestionGroupLabels = {
  frequent: '자주 연락',
  personal: '개인 주소록',
  shared: '공용 주소록',
  directory: '직원',
  team: '팀',
  pending: '미승인(받은 메일에서 수집)',
  typed: '직접 입력',
}

export type SuggestionSource = keyof typeof suggestionGroupLabels

interface Candidate {
  /** Unique in the list. */
  key: string
  source: SuggestionSource
  name: string | null
  /** The second line. */
  sub: string | null
}

/**
 * A contact stands for one address, a team for all its members; check kind before reading email or
 * team.
 */
export type RecipientCandidate =
  (Candidate & { kind: 'contact'; email: string; user_tag?: string }) | (Candidate & { kind: 'team'; team: TeamSuggestion })

export interface SuggestionGroup {
  source: SuggestionSource
  label: string
  /** Never empty. */
  candidates: RecipientCandidate[]
}

const directoryLimit = 15
const contactLimit = 8
/**
 * Applied here after sorting, while the other two limits are passed along with the requests.
 */
const frequentLimit = 6

/**
 * A contact without an email gets an empty key, which isNew later turns away.
 */
function contactCandidate(contact: ContactRecord, source: SuggestionSource): RecipientCandidate {
  const email = contact.email ?? ''
  const sub = [contact.company, contact.department].filter(Boolean).join(' · ') || null
  return { key: email, kind: 'contact', source, email, name: contact.name, sub }
}

/**
 * Normalized so that the same person from an address book and from the directory counts as one
 * address.
 */
function directoryCandidate({ email, display_name, user_tag }: FoundUser): RecipientCandidate {
  const address = normalizeEmail(email ?? '')
  return { key: address, kind: 'contact', source: 'directory', email: address, name: display_name || user_tag, user_tag, sub: null }
}

/**
 * The prefix keeps a team's key apart from the contacts' keys, which are bare addresses.
 */
function teamCandidate(team: TeamSuggestion): RecipientCandidate {
  return { key: `team:${team.id}`, kind: 'team', source: 'team', name: team.name, sub: `구성원 ${team.member_count}명`, team }
}

/** Offers the address that was typed as it stands. */
export function typedAddressGroup(email: string): SuggestionGroup {
  const candidates: RecipientCandidate[] = [{ key: email, kind: 'contact', source: 'typed', email, name: null, sub: null }]
  return { source: 'typed', label: suggestionGroupLabels.typed, candidates }
}

/** Each address once, in the first group that offers it. When directory or contacts fail, the other's groups still come. */
export async function suggestRecipients(query: string, chosen: ReadonlySet<string>): Promise<SuggestionGroup[]> {
  const text = query.trim()
  const { contacts } = mailApi()
  // An empty text does not ask the directory, but the contacts are still asked, so the field has
  // something to offer before anybody types.
  const [users, answer] = await Promise.all([
    text ? api.searchUsers(text, directoryLimit).catch(() => []) : [],
    contacts.suggest(text, contactLimit).catch(() => undefined),
  ])
  const { personal, shared, teams } = readContactSuggestions(answer)
  const verified = personal.filter(({ status }) => status !== 'pending')
  // The filter makes a new array, so sorting it leaves the order of verified as it was.
  const frequent = verified.filter(({ use_count }) => use_count > 0).sort((a, b) => b.use_count - a.use_count)

  // A copy, because the team check needs the chosen addresses alone, without those that were
  // merely offered.
  const seen = new Set(chosen)
  // Changes seen as it answers, so it must run once for each candidate. A team is offered while at
  // least one member is not chosen yet, even if that member is already listed as a contact, and it
  // adds nothing to seen.
  const isNew = (candidate: RecipientCandidate) => {
    if (candidate.kind === 'team') return candidate.team.members.some(({ email }) => !chosen.has(email))
    if (!candidate.email || seen.has(candidate.email)) return false
    seen.add(candidate.email)
    return true
  }
  const group = (source: SuggestionSource, offered: RecipientCandidate[]) => ({
    source,
    label: suggestionGroupLabels[source],
    candidates: offered.filter(isNew),
  })
  const contactGroup = (source: SuggestionSource, records: ContactRecord[]) =>
    group(
      source,
      records.map((record) => contactCandidate(record, source)),
    )

  // The calls run from top to bottom, and an earlier group takes the address. With eight frequent
  // contacts, the first six go under frequent and the other two turn up under personal. Pending
  // comes last, so an address from a verified source is not shown as pending.
  return [
    contactGroup('frequent', frequent.slice(0, frequentLimit)),
    contactGroup('personal', verified),
    contactGroup('shared', shared),
    group('directory', users.map(directoryCandidate)),
    group('team', teams.map(teamCandidate)),
    contactGroup(
      'pending',
      personal.filter(({ status }) => status === 'pending'),
    ),
  ].filter(({ candidates }) => candidates.length > 0)
}
