import { notYetBuilt } from '~/foundation/on-demand/not-yet-built'

/** Where the list of world clocks is kept; without both values it neither loads nor saves. */
export function configureWorldClockServer(_serverAddress: string, _clientToken: string): void {
  notYetBuilt()
}

/** Switches to the clocks of this user; none empties the list. */
export function setWorldClockUser(_userTag: string | null): void {
  notYetBuilt()
}
