/** For a sandbox with a process of its own: it ends with the one that started it, and tidies up even when a signal ends it. */
export function endWithStarter(): void {
  for (const ending of ['disconnect', 'SIGINT', 'SIGTERM']) process.once(ending, () => process.exit())
}
