/** For calls about a session that may be gone: its state says so in the window. */
export function quietly(call: () => Promise<unknown>): void {
  Promise.resolve()
    .then(call)
    .catch(() => undefined)
}
