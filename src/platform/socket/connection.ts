import type { ConnectionState } from '~/platform/bridge/records'

/** Starts or resumes this window's share in the one connection of the browser profile. */
export async function startSharedWs(): Promise<void> {}

export function stopWs(): void {}

/** Connects anew at once, without the wait that earlier failures left. */
export function reconnectWs(): void {}

export const getWsState = (): ConnectionState => 'disconnected'

export function subscribePresenceTags(_tags: string[]): void {}
export function unsubscribePresenceTags(_tags: string[]): void {}
export function queryPresenceTags(_tags: string[]): void {}
