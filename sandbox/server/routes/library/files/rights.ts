/*
 * Derives who sees which item and file from the messages, item settings and ownership, without
 * storing any answer. `rightsIn` gathers the live cards once and returns functions over them,
 * while items are read from the library at each call. `announcing` relies on this by asking for
 * the rights twice, around a change.
 */
import type { Message, Person } from '../../../../people/types'
import { Refusal } from '../../../refusal'
import { fieldsOf } from '../../../request-fields'
import { canSeeMessage, sentBy } from '../../../world/access'
import type { World } from '../../../world/world'
import type { Item, Library, VaultFile } from './records'

export type Rights = ReturnType<typeof rightsIn>

/** Who sees what, at this moment. Only a card that the owner posted shares anything: anybody can write one. */
export function rightsIn(world: World, library: Library) {
  // Cards are picked at the call: one posted or deleted later needs a new `rightsIn` to be
  // noticed.
  const cards = [...world.messages.values()].filter(({ cards, deletedAt }) => !deletedAt && (cards.inventory || cards.vault_file))
  const itemsOf = (file: VaultFile) => [...library.items.values()].filter((item) => item.vault_file_id === file.id)
  const itemCards = (item: Item) =>
    cards.filter((card) => fieldsOf(card.cards.inventory).item_id === item.id && sentBy(card, item.owner_user_tag))
  // A file is shared by its own cards and by those of the items that point at it.
  const fileCards = (file: VaultFile) => [
    ...cards.filter((card) => fieldsOf(card.cards.vault_file).file_id === file.id && sentBy(card, file.owner)),
    ...itemsOf(file).flatMap(itemCards),
  ]
  const reaches = (messages: Message[], person: Person) => messages.some((message) => canSeeMessage(world, message, person))

  const isSharedWith = (item: Item, person: Person) => item.users.includes(person.tag) || reaches(itemCards(item), person)
  const isInCompanyBox = (item: Item, person: Person) => item.visibility === 'org' && person.kind === 'internal'
  const seesItem = (item: Item, person: Person) =>
    item.owner_user_tag === person.tag || isInCompanyBox(item, person) || isSharedWith(item, person)

  // The trash closes a file to everybody but its owner, whatever cards or items still lead to it.
  function seesFile(file: VaultFile, person: Person): boolean {
    if (file.owner === person.tag) return true
    return !file.inTrash && (reaches(fileCards(file), person) || itemsOf(file).some((item) => seesItem(item, person)))
  }

  return { itemsOf, itemCards, fileCards, isSharedWith, isInCompanyBox, seesItem, seesFile }
}

/**
 * Direct messages have no channel and drop out; a channel with several cards counts once.
 */
export const channelsOf = (cards: Message[]): string[] => [...new Set(cards.flatMap(({ channel }) => channel ?? []))]

export function refuseOthersThan(owner: string, person: Person): void {
  if (owner !== person.tag) throw new Refusal(403, '소유자만 할 수 있습니다.')
}

/** Makes a change, and tells those who saw one of the items before it or see it now. */
export function announcing(world: World, library: Library, items: Item[], change: () => void): void {
  // Asks for the rights anew each time, as the change may have posted or withdrawn cards.
  const viewers = () => {
    const { seesItem } = rightsIn(world, library)
    return [...world.people.values()].filter((person) => items.some((item) => seesItem(item, person))).map(({ tag }) => tag)
  }
  // Must run before the change: afterwards, those who lost sight of an item could no longer be
  // found. If the change throws, nobody is told.
  const before = viewers()
  change()
  world.push(new Set([...before, ...viewers()]), { type: 'inventory.changed' })
}
