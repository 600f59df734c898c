import { type Editor, Extension } from '@tiptap/core'
import { Plugin, PluginKey } from '@tiptap/pm/state'
import { findAttribute, replaceOpeningTags } from '../outgoing/tags'
import { rewriteImageSources } from '../outgoing/upload-images'
import { type Picture, writtenPicture } from './upload-picture'

/*
 * Pasted text can bring pictures that are written out in it. Each stands in the document as this page shows it, until its upload
 * has an address.
 */

/** The address from which the page shows a picture meanwhile. */
const shownFrom = new WeakMap<Picture, string>()
/** All such addresses. A text that is copied before the upload has ended brings them again. */
const shown = new Set<string>()

export function liftWrittenPictures(pastedHtml: string): { html: string; pictures: Picture[] } {
  const pictures: Picture[] = []
  const html = rewriteImageSources(pastedHtml, (source, tag) => {
    const picture = shown.has(source) || findAttribute(tag, 'data-ext-src') ? undefined : writtenPicture(source)
    if (!picture) return undefined
    const address = picture instanceof File ? URL.createObjectURL(picture) : source
    shownFrom.set(picture, address)
    shown.add(address)
    pictures.push(picture)
    return address
  })
  return { html, pictures }
}

/** For HTML that is stored or sent. */
export const withoutWaitingPictures = (html: string): string =>
  replaceOpeningTags(html, 'img', (_attributes, tag) => (findAttribute(tag, 'src')?.value.startsWith('blob:') ? '' : tag))

/** What became of the pictures, by the address that showed them: the one of their upload, or none. */
const outcomes = new PluginKey<ReadonlyMap<string, string | undefined>>('writtenPictures')

/** Answers false for a picture that was not written out in a text. Without an address it is taken out. */
export function settleWrittenPicture({ view, state }: Editor, picture: Picture, address: string | undefined): boolean {
  const source = shownFrom.get(picture)
  if (!source) return false
  if (picture instanceof File) URL.revokeObjectURL(source)
  view.dispatch(state.tr.setMeta(outcomes, [source, address]).setMeta('addToHistory', false))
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
