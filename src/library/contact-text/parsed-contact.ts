const contactFieldNames = [
  'name',
  'name_en',
  'title',
  'company',
  'department',
  'phone',
  'mobile',
  'email',
  'url',
  'address',
  'notes',
] as const

export type ContactField = (typeof contactFieldNames)[number]

/** What was found in a text; a field is absent when nothing was. `phone` is any number that is no mobile one. */
export type ParsedContact = Partial<Record<ContactField, string>>

/** A record with every field. */
export const contactRecordOf = <Value>(value: (field: ContactField) => Value): Record<ContactField, Value> => ({
  name: value('name'),
  name_en: value('name_en'),
  title: value('title'),
  company: value('company'),
  department: value('department'),
  phone: value('phone'),
  mobile: value('mobile'),
  email: value('email'),
  url: value('url'),
  address: value('address'),
  notes: value('notes'),
})

/** The fields for which `value` gives a text that is not empty. */
export function contactOf(value: (field: ContactField) => string | null | undefined): ParsedContact {
  const contact: ParsedContact = {}
  for (const field of contactFieldNames) {
    const text = value(field)
    if (text) contact[field] = text
  }
  return contact
}

/** Whether there is enough to tell somebody by; a title or an address alone is not. */
export const hasContactFields = ({ name, name_en, mobile, phone, email, company }: ParsedContact): boolean =>
  Boolean(name || name_en || mobile || phone || email || company)
