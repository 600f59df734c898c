import type { FoundUser } from '~/platform/bridge/core'

/** Enough for everybody with a common surname in a company of hundreds. A list of so many may go on. */
export const mostColleagues = 100

/** Asks the server for colleagues by name, tag or address. */
export const searchColleagues = (query: string): Promise<FoundUser[]> => api.searchUsers(query, mostColleagues)
