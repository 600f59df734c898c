import { numberOf, numberOrNull, type Read, recordOf, recordOrDefaults, textOrNull } from '~/platform/bridge/json-fields'
import type { AttachmentRecord } from '~/platform/bridge/records'
import { contactRecordOf, type ParsedContact } from '../../contact-text/parsed-contact'

/** The server reads these names too, when it copies cards into the address book. */
const recordShape = {
  shared_key: textOrNull,
  /** As the upload gave it, without a token; empty for a contact that was entered as text. */
  image_url: '',
  image_width: numberOrNull,
  image_height: numberOrNull,
  /** The photo that the card's image was cut from. */
  original_image_url: textOrNull,
  name: textOrNull,
  name_en: textOrNull,
  title: textOrNull,
  company: textOrNull,
  department: textOrNull,
  phone: textOrNull,
  mobile: textOrNull,
  email: textOrNull,
  url: textOrNull,
  address: textOrNull,
  raw_ocr_text: textOrNull,
  notes: textOrNull,
  created_by: textOrNull,
}

/** Gives every field, null where there is no usable value. */
export const readCardRecord = recordOrDefaults(recordShape)

/** What is written: into a row, and as the value of a shared entry. */
export type CardRecord = Read<typeof readCardRecord>

export const readCard = recordOf({ id: numberOf, ...recordShape, created_at: 0, updated_at: 0 })

/** A row. Its `id` is this device's; colleagues know the card by `shared_key`. */
export type BusinessCard = Read<typeof readCard>

const keyPrefix = 'card:'
const newCardKey = (): string => keyPrefix + crypto.randomUUID()
export const isCardKey = (key: unknown): boolean => typeof key === 'string' && key.startsWith(keyPrefix)

/** The record of a card that is saved here; one without a key is a new card. */
export const cardRecordOf = (fields: Partial<CardRecord>): CardRecord =>
  readCardRecord({ ...fields, shared_key: fields.shared_key ?? newCardKey() })

export type UploadedPhoto = Pick<AttachmentRecord, 'url' | 'width' | 'height'>

/** A photo that is kept as it is, to be cut and read later. */
export const unrecognisedCardOf = ({ url, width, height }: UploadedPhoto): CardRecord =>
  cardRecordOf({ image_url: url, original_image_url: url, image_width: width, image_height: height })

/** The card with these contact fields and no others. */
export const withContactFields = (card: CardRecord, fields: ParsedContact): CardRecord =>
  readCardRecord({ ...card, ...contactRecordOf((field) => fields[field] || null) })

/** Of what is changed of the card's fields. */
export const cardDraftKey = ({ id, shared_key }: Pick<BusinessCard, 'id' | 'shared_key'>): string =>
  `business-${shared_key ?? `card:${id}`}`

/** What a notice or a title calls the card; empty when it has neither name nor company. */
export const nameOrCompany = ({ name, company }: Partial<Pick<CardRecord, 'name' | 'company'>>): string => name || company || ''

export const initialOf = (card: CardRecord): string | undefined => [...nameOrCompany(card).trim()][0]
