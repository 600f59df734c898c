/*
 * Sets, changes or removes a link through a dialog on Ctrl-K or Cmd-K, and reduces the link mark
 * to its address. The dialog checks what was typed by a pattern of its own, while `isAllowedUri`
 * gives the editor's link mark its rule from `schemes`.
 */
import type { Editor } from '@tiptap/core'
import { Link } from '@tiptap/extension-link'
import { askText } from '~/foundation/kit/dialogs/prompts'
import { linkAddress, webSchemes } from '~/foundation/text/links'
import type { Notify } from '../notify'

const schemes = [...webSchemes, 'mailto']

export async function askForLink(editor: Editor, notify: Notify): Promise<void> {
  const href = await askText({ title: '링크 URL', initialValue: editor.getAttributes('link').href ?? 'https://', allowEmpty: true })
  // Null changes nothing, unlike an empty answer, which removes the link. The editor may also have
  // gone while the dialog was open.
  if (href === null || editor.isDestroyed) return
  if (!href) editor.chain().focus().unsetLink().run()
  else if (/^(https?:\/\/|mailto:)/i.test(href)) editor.chain().focus().extendMarkRange('link').setLink({ href }).run()
  else notify('http(s) 또는 mailto 링크만 넣을 수 있습니다', 'warn')
}

/** Of a pasted link only the address is kept, so that every link leaves with the same `rel` and `target`. */
export function mailLink(notify: Notify) {
  return Link.extend({
    addAttributes: () => ({ href: { default: null, parseHTML: (element) => element.getAttribute('href') } }),
    addKeyboardShortcuts() {
      const ask = () => {
        // A shortcut must answer at once, so the dialog is not awaited.
        void askForLink(this.editor, notify)
        return true
      }
      return { 'Ctrl-k': ask, 'Meta-k': ask }
    },
  }).configure({
    openOnClick: false,
    HTMLAttributes: { rel: 'noopener noreferrer nofollow', target: '_blank' },
    isAllowedUri: (address) => linkAddress(address ?? '', { schemes }) !== undefined,
  })
}
