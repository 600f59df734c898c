/** Tells the host whether this window shares or shows a screen. */
export async function markScreenActive(isActive: boolean): Promise<void> {
  await api.screenShare.setActive(isActive).catch(() => undefined)
}
