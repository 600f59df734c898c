/*
 * Turns contact records into what the screens show: names, initials, avatar colours, organisation
 * lines and the labels of phone types, sources and scopes. Everything is a pure function or a
 * constant, so list, detail and editor agree on how a contact looks. The initials build on the
 * display name, and so does the tint when there is no email.
 */
import type { ContactScope } from '~/platform/bridge/namespaces/mail'
import type { ContactPhone, ContactRecord } from '~/platform/bridge/tool-records/contacts'

/**
 * The four fields that can serve as a name, so callers need not have a whole record.
 */
type Named = Pick<ContactRecord, 'name' | 'name_en' | 'email' | 'phone'>

const noName = '(이름 없음)'

export const phoneTypes: readonly { value: ContactPhone['label']; label: string }[] = [
  { value: 'mobile', label: '휴대전화' },
  { value: 'work', label: '직장' },
  { value: 'home', label: '집' },
  { value: 'fax', label: '팩스' },
  { value: 'other', label: '기타' },
]

/**
 * An unknown type gets the same label as 'other'.
 */
export const phoneTypeLabel = (type: string) => phoneTypes.find(({ value }) => value === type)?.label ?? '기타'

export const contactSourceLabels: Record<ContactRecord['source'], string> = { manual: '', auto: '자동수집', import: '가져옴', card: '명함' }

export const scopeChoices: readonly { key: ContactScope; label: string }[] = [
  { key: 'personal', label: '개인 주소록' },
  { key: 'shared', label: '공용 주소록' },
]

/**
 * Uses ||, so an empty string falls through to the next field just as null does.
 */
export const contactDisplayName = ({ name, name_en, email, phone }: Named) => name || name_en || email?.split('@')[0] || phone || noName

/**
 * Destructuring takes a whole code point, so a character outside the basic plane is not cut in
 * half. An empty string gives an empty string.
 */
export const firstCharacter = ([first = '']: string) => first

export function contactInitials(contact: Named): string {
  const name = contactDisplayName(contact).trim()
  // Without this the placeholder would be split like a name and yield '(없'.
  if (!name || name === noName) return '?'
  // A name that starts with a Hangul syllable is shown by that syllable alone.
  if (/^[가-힣]/.test(name)) return firstCharacter(name)
  // The limit of 2 drops further words: 'alpha beta gamma' gives 'AB'.
  return name.split(/\s+/, 2).map(firstCharacter).join('').toUpperCase()
}

/** The order decides who gets which tint, so it stays. */
const avatarTints = [
  'bg-rose-100 text-rose-700',
  'bg-orange-100 text-orange-800',
  'bg-amber-100 text-amber-800',
  'bg-emerald-100 text-emerald-700',
  'bg-teal-100 text-teal-800',
  'bg-sky-100 text-sky-700',
  'bg-indigo-100 text-indigo-700',
  'bg-violet-100 text-violet-700',
] as const

export function contactAvatarTint(contact: Named): string {
  // With an email present, renaming a contact leaves its colour unchanged.
  const key = contact.email ?? contactDisplayName(contact)
  let hash = 0
  // The | 0 keeps the hash a 32-bit integer, which may be negative. 'ab' gives 97, then 97 * 31 +
  // 98 = 3105.
  for (let place = 0; place < key.length; place += 1) hash = (hash * 31 + key.charCodeAt(place)) | 0
  // Math.abs keeps the index from going negative. 3105 % 8 is 1, the orange tint.
  return avatarTints[Math.abs(hash) % avatarTints.length] ?? avatarTints[0]
}

/**
 * Drops null and empty pieces first, so no separator is left dangling.
 */
export const dottedLine = (...pieces: (string | null)[]) => pieces.filter(Boolean).join(' · ')

export const contactOrgLine = ({ company, department, title }: Pick<ContactRecord, 'company' | 'department' | 'title'>) =>
  dottedLine(company, department, title)
