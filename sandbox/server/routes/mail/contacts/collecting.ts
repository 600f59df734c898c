/*
 * Counts how often people write to the contacts they use, and adds unknown outside addresses to
 * the writer's own book as pending. Deleting feeds a set of forgotten addresses, which noteMail
 * consults before it collects.
 */
import type { Person } from '../../../../people/types'
import { addressesOf, announceContactChange, type Contact, newContact } from '../../../company/contacts'
import { perWorld } from '../../../world/per-world'
import { preferencesOf } from '../../platform/preferences'

/** Keeps the outside addresses that people write to, unless they switched that off or once deleted the address. */
export const collectorOf = perWorld((world) => {
  const forgotten = new Set<string>()
  // The tag is part of the key, so one person's deletion does not stop collecting for others.
  const keyOf = ({ tag }: Person, email: string) => `${tag} ${email}`
  const isColleague = (address: string) => [...world.people.values()].some(({ email }) => email === address)

  return {
    forget(person: Person, contact: Contact): void {
      for (const email of addressesOf(contact)) forgotten.add(keyOf(person, email))
    },

    noteMail(contacts: Map<string, Contact>, person: Person, addresses: string[]): void {
      // Anything but an explicit false counts as switched on.
      const isCollecting = preferencesOf(world).get(person.tag)?.['contacts.autoCollect'] !== false
      const seen = [...contacts.values()].filter(({ owner }) => owner === person.tag || (owner === null && person.kind === 'internal'))
      // An address that one mail names twice, even in different case, counts once.
      for (const email of new Set(addresses.map((address) => address.toLowerCase()))) {
        const known = seen.filter((contact) => addressesOf(contact).includes(email))
        // Comes before the checks below, so known contacts are counted even with collecting
        // switched off.
        for (const contact of known) contact.use_count += 1
        if (known.length > 0 || !isCollecting || isColleague(email) || forgotten.has(keyOf(person, email))) continue
        const collected: Contact = { ...newContact(person.tag, 'auto'), status: 'pending', email, use_count: 1 }
        contacts.set(collected.id, collected)
      }
      announceContactChange(world, { owner: person.tag })
    },
  }
})
