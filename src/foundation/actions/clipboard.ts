import { recallPress } from './recall-press'

/** Copies a text by the first way that works on this host. Never fails outwardly; false means that nothing was copied. */
export async function copyText(text: string): Promise<boolean> {
  if (await copyThroughHost(text)) return true
  await recallPress()
  return (await copyThroughBrowser(text)) || copyThroughSelection(text)
}

async function copyThroughHost(text: string): Promise<boolean> {
  try {
    const answer = await globalThis.api?.writeTextToClipboard?.(text)
    return answer?.ok === true
  } catch {
    return false
  }
}

async function copyThroughBrowser(text: string): Promise<boolean> {
  if (!globalThis.isSecureContext || !navigator.clipboard) return false
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    return false
  }
}

/** The old way, which also works on pages served without encryption. */
function copyThroughSelection(text: string): boolean {
  const focused = document.activeElement
  const field = document.createElement('textarea')
  field.value = text
  field.style.cssText = 'position:fixed;inset:0 auto auto 0;opacity:0'
  try {
    document.body.append(field)
    field.focus({ preventScroll: true })
    field.select()
    return document.execCommand('copy')
  } catch {
    return false
  } finally {
    field.remove()
    if (focused instanceof HTMLElement) focused.focus({ preventScroll: true })
  }
}
