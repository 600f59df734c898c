import { copyText } from '~/foundation/actions/clipboard'
import { handOverAtEnd } from './handover'

export const clipboardClearSeconds = 30

/** Never fails outwardly; false means that nothing was copied. */
export const copyVaultText = (text: string): Promise<boolean> => copyText(text)

/** Empties the clipboard after a while, when it still holds the text. If this window closes before, the main window does it. */
export function clearClipboardLater(text: string): void {
  const clearAt = Date.now() + clipboardClearSeconds * 1000
  const keepToOneself = handOverAtEnd(text, clearAt)
  clearClipboardAt(clearAt, (held) => held === text, keepToOneself)
}

type IsCopied = (held: string) => boolean | Promise<boolean>

/**
 * A page may read the clipboard only while it has the focus, which it lost if the text was pasted elsewhere: then it tries
 * again each time the focus returns.
 */
export function clearClipboardAt(clearAt: number, isCopied: IsCopied, onDone?: () => void): void {
  const clear = async () => {
    if (!(await clearClipboard(isCopied))) return
    window.removeEventListener('focus', clear)
    onDone?.()
  }
  setTimeout(
    () => {
      window.addEventListener('focus', clear)
      void clear()
    },
    Math.max(0, clearAt - Date.now()),
  )
}

/** Whether it was allowed to look, and to empty what it was to empty. */
async function clearClipboard(isCopied: IsCopied): Promise<boolean> {
  try {
    if (await isCopied(await navigator.clipboard.readText())) await navigator.clipboard.writeText('')
    return true
  } catch {
    return false
  }
}
