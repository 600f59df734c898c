/** Somebody who is to get a card. */
export interface Recipient {
  user_tag: string
  display_name?: string | null
}

export const recipientName = ({ display_name, user_tag }: Recipient): string => display_name || user_tag

/** Those of the people who can be added: neither the sender nor anybody twice. */
export function newRecipients<Person extends Recipient>(
  people: readonly Person[],
  recipients: readonly Recipient[],
  me: string | null | undefined,
): Person[] {
  const taken = new Set([me, '', ...recipients.map(({ user_tag }) => user_tag)])
  return people.filter(({ user_tag }) => {
    const isNew = !taken.has(user_tag)
    taken.add(user_tag)
    return isNew
  })
}
