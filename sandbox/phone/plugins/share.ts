/*
 * Passes text and files from the share dialog to the app. A share goes to the app's listeners at
 * once, or waits in `pending` until `getPendingShare` hands it out, which it does once. A newer
 * share replaces one that still waits.
 */
import type { PhonePlugins } from '~/platform/bridge/phone-shell'
import { showApp } from '../app-life'
import { element, onPress } from '../page-elements'
import { pluginEvents } from '../plugin-events'

const mostFiles = 6
const largestFile = 600 * 1024 ** 2

const events = pluginEvents('ParloraShare')
const sheet = element('share-sheet', HTMLDialogElement)
const text = element('share-text', HTMLTextAreaElement)
const picker = element('share-files', HTMLInputElement)
let pending: object | undefined

/** The page loads a file from its object URL, which therefore serves as the path. */
function contentOf(picked: File[]): object {
  // Size is checked before number, so large files use up no places: of nine picked files with two
  // too large, seven remain, six are passed on, and the skipped counts are 2 and 1.
  const small = picked.filter((file) => file.size <= largestFile)
  const files = small.slice(0, mostFiles)
  return {
    text: text.value || undefined,
    files: files.map((file) => ({ path: URL.createObjectURL(file), name: file.name, mime: file.type, size: file.size })),
    skipped_oversize: picked.length - small.length,
    skipped_overcount: small.length - files.length,
  }
}

export const ParloraShare: PhonePlugins['ParloraShare'] = {
  async getPendingShare() {
    const share = pending
    pending = undefined
    return { share }
  },
  addListener: events.addListener,
}

onPress('share-button', () => sheet.showModal())
sheet.addEventListener('close', () => {
  if (sheet.returnValue !== 'share') return
  const share = contentOf([...(picker.files ?? [])])
  if (!events.emit('shareReceived', share)) pending = share
  sheet.querySelector('form')?.reset()
  showApp()
})
