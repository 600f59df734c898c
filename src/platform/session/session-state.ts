/** Who is signed in, as the identity provider and then the messenger server name them. */
export interface SessionIdentity {
  user_tag: string
  display_name: string
  email?: string
  avatar_url?: string
  user_sub?: string
}

export const getClientToken = (): string | null => null
export const hasClientToken = (): boolean => getClientToken() !== null
export const getIdentity = (): SessionIdentity | null => null
