const openedSchemes = new Set(['http:', 'https:', 'mailto:'])

/** Opens an address that came with a message outside this window. Other schemes could reach into the host and do nothing. */
export function openLink(address: string): void {
  if (URL.canParse(address) && openedSchemes.has(new URL(address).protocol)) api.openExternal(address)
}
