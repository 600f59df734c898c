import { type Editor, Extension } from '@tiptap/core'
import { Plugin, PluginKey } from '@tiptap/pm/state'
import { findAttribute, replaceOpeningTags } from '../outgoing/tags'
import { rewriteImageSources } from '../outgoing/upload-images'
import { writtenPicture } from './upload-picture'

/*
 * Pasted text can bring pictures that are written out in it. Each stands in the document as this page shows it, until its upload
 * has an address.
 */

/** The address from which the page shows a picture meanwhile. */
const shownFrom = new WeakMap<File, string>()

export function liftWrittenPictures(pastedHtml: string): { html: string; files: File[] } {
  const files: File[] = []
  const html = rewriteImageSources(pastedHtml, (source) => {
    const file = writtenPicture(source)
    if (!file) return undefined
    const address = URL.createObjectURL(file)
    shownFrom.set(file, address)
    files.push(file)
    return address
  })
  return { html, files }
}

/** For HTML that is stored or sent. */
export const withoutWaitingPictures = (html: string): string =>
  replaceOpeningTags(html, 'img', (_attributes, tag) => (findAttribute(tag, 'src')?.value.startsWith('blob:') ? '' : tag))

/** What became of the pictures, by the address that showed them: the one of their upload, or none. */
const outcomes = new PluginKey<ReadonlyMap<string, string | undefined>>('writtenPictures')

/** Answers false for a picture that was not written out in a text. Without an address it is taken out. */
export function settleWrittenPicture({ view, state }: Editor, file: File, address: string | undefined): boolean {
  const shown = shownFrom.get(file)
  if (!shown) return false
  URL.revokeObjectURL(shown)
  view.dispatch(state.tr.setMeta(outcomes, [shown, address]).setMeta('addToHistory', false))
  return true
}

/** Settles them also where "undo" or "redo" brings one back later. */
const settling = () =>
  new Plugin<ReadonlyMap<string, string | undefined>>({
    key: outcomes,
    state: {
      init: () => new Map(),
      apply: (transaction, known) => {
        const outcome = transaction.getMeta(outcomes)
        return outcome ? new Map([...known, outcome]) : known
      },
    },
    appendTransaction: (_transactions, _before, state) => {
      const known = outcomes.getState(state)
      if (!known?.size) return null
      const { tr } = state
      state.doc.descendants(({ attrs, nodeSize }, position) => {
        if (!known.has(attrs.src)) return
        const address = known.get(attrs.src)
        const place = tr.mapping.map(position)
        if (address) tr.setNodeAttribute(place, 'src', address)
        else tr.delete(place, place + nodeSize)
      })
      return tr.docChanged ? tr : null
    },
  })

export const writtenPictures = Extension.create({ name: 'writtenPictures', addProseMirrorPlugins: () => [settling()] })
