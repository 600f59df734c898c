import { copyText } from '~/foundation/actions/clipboard'

export const clipboardClearSeconds = 30

/** Never fails outwardly; false means that nothing was copied. */
export const copyVaultText = (text: string): Promise<boolean> => copyText(text)

/**
 * Empties the clipboard after a while, when it still holds the text. A page may read it only while it has the focus, which it
 * lost if the text was pasted elsewhere: then it tries again each time the focus returns.
 */
export function clearClipboardLater(text: string): void {
  setTimeout(() => {
    void clearClipboard(text).then((isDone) => {
      if (!isDone) clearOnReturn(text)
    })
  }, clipboardClearSeconds * 1000)
}

function clearOnReturn(text: string): void {
  const tryAgain = async () => {
    if (await clearClipboard(text)) window.removeEventListener('focus', tryAgain)
  }
  window.addEventListener('focus', tryAgain)
}

/** Whether it was allowed to look, and to empty what it was to empty. */
async function clearClipboard(text: string): Promise<boolean> {
  try {
    if ((await navigator.clipboard.readText()) === text) await navigator.clipboard.writeText('')
    return true
  } catch {
    return false
  }
}
