/**
 * Safari lets a page open a tab or copy only upon a press, and forgets the press while code waits for the server. In a
 * timer it knows it again.
 */
export const recallPress = (): Promise<void> => new Promise((resolve) => setTimeout(resolve))
