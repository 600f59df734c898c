/** Identifies this installation to the server. */
export function getDeviceKey(): string {
  return 'web-ephemeral'
}
