/** Whether the system lets this application record the screen; "denied" and "restricted" mean that it does not. */
export async function checkScreenPermission(): Promise<string> {
  return (await api.capture.permission()).status
}

export async function openScreenPermissionSettings(): Promise<void> {
  await api.capture.openSystemPreferences()
}
