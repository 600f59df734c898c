import { NotYetBuilt } from '~/foundation/not-yet-built'

/** The card of the person in the store's `userCard`, beside what was clicked. */
export function UserCard() {
  return <NotYetBuilt />
}
