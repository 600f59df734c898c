import type { SshHostRecord } from './host-table'

export type SshAddress = Pick<SshHostRecord, 'host' | 'port' | 'user'>

/** "deploy@build", with the port when it is not the usual one. */
export const addressLabel = ({ user, host, port }: SshAddress): string => `${user}@${host}${port === 22 ? '' : `:${port}`}`

export const isSameAddress = (one: SshAddress, other: SshAddress): boolean =>
  one.host === other.host && one.port === other.port && one.user === other.user

export function matchesHost({ name, host, user }: Pick<SshHostRecord, 'name' | 'host' | 'user'>, query: string): boolean {
  const wanted = query.trim().toLowerCase()
  return [name, host, user].some((text) => text.toLowerCase().includes(wanted))
}

/** As somebody typed it; 22 for what is none. */
export const portOf = (typed: string): number => Number.parseInt(typed, 10) || 22
