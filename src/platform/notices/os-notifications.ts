/** The system notifications on screen, by the message each announces, oldest first. */
const shown = new Map<string, Notification>()
/** Older ones are forgotten and stay until the user clears them. */
const maxRemembered = 50

export function registerOsNotification(messageId: string, notification: Notification): void {
  if (!messageId) return
  const earlier = shown.get(messageId)
  if (earlier !== notification) earlier?.close()
  shown.delete(messageId)
  shown.set(messageId, notification)

  const forget = () => {
    if (shown.get(messageId) === notification) shown.delete(messageId)
  }
  notification.addEventListener('close', forget)
  notification.addEventListener('click', forget)
  for (const oldest of [...shown.keys()].slice(0, -maxRemembered)) shown.delete(oldest)
}

export function closeOsNotifications(messageIds: readonly string[]): void {
  for (const id of messageIds) {
    shown.get(id)?.close()
    shown.delete(id)
  }
}

export function closeAllOsNotifications(): void {
  closeOsNotifications([...shown.keys()])
}
