/** ".docm" for " DOCM "; undefined for what is no single extension. */
export function normalizeExtension(typed: string): string | undefined {
  const text = typed.trim().toLowerCase()
  const extension = text.startsWith('.') ? text : `.${text}`
  return /^\.[a-z0-9]{1,12}$/.test(extension) ? extension : undefined
}
