/*
 * Builds the editor for a mail body and puts uploaded pictures into it. HTML comes in with upload
 * addresses made absolute, and each change goes out with them made relative again and without
 * pictures that still wait for their upload. Pasted or dropped pictures leave through
 * `onPictures`; the caller is expected to hand them to `addPictures`, which uploads them and fills
 * their places or inserts them at the caret. The pictures of a pasted text pass from
 * `transformPastedHTML` to the paste handler in a shared variable, which relies on the editor
 * running them in that order.
 */
import { type Command, Editor, isNodeSelection } from '@tiptap/core'
import { TextAlign } from '@tiptap/extension-text-align'
import { TextStyleKit } from '@tiptap/extension-text-style'
import { Placeholder } from '@tiptap/extensions'
import { StarterKit } from '@tiptap/starter-kit'
import { pointOf, rectOf } from '~/foundation/geometry/measure'
import type { Notify } from '../notify'
import { absolutizeUploadImages, relativizeUploadImages } from '../outgoing/upload-images'
import { indentBlock } from './indent'
import { mailLink } from './links'
import { tablesToLines, textToSlice } from './paste'
import { mailPicture } from './picture'
import { bringsText, isPicture, type Picture, uploadPicture } from './upload-picture'
import { liftWrittenPictures, settleWrittenPicture, withoutWaitingPictures, writtenPictures } from './written-pictures'

interface BodyEditorOptions {
  value: string
  autoFocus: boolean
  notify: Notify
  onChange(html: string): void
  onCompositionChange(composing: boolean): void
  /** Pictures were pasted or dropped. */
  onPictures(pictures: Picture[]): void
}

/**
 * The starter kit's own link is off because `mailLink` takes its place.
 */
const extensions = (notify: Notify) => [
  StarterKit.configure({ heading: false, link: false }),
  TextStyleKit.configure({ fontFamily: false, lineHeight: false }),
  TextAlign.configure({ types: ['paragraph'] }),
  mailPicture,
  Placeholder,
  indentBlock,
  mailLink(notify),
  writtenPictures,
]

/** The editor would use these up: Escape closes the window around it, and Ctrl+Enter sends the mail as it is. */
const isKeyOfWindow = ({ key, ctrlKey, metaKey }: KeyboardEvent) => key === 'Escape' || (key === 'Enter' && (ctrlKey || metaKey))

function isBelowContent(surface: Element, click: MouseEvent): boolean {
  // A click on a paragraph has that paragraph as its target, so only the bare surface gets this
  // far.
  return click.target === surface && surface.lastElementChild !== null && pointOf(click).y > rectOf(surface.lastElementChild).bottom
}

export function createBodyEditor(element: HTMLElement, options: BodyEditorOptions): Editor {
  let isComposing = false
  /** Of the text that is being pasted or dropped. */
  let written: Picture[] = []
  const tellChange = () => options.onChange(relativizeUploadImages(withoutWaitingPictures(editor.getHTML())))
  const setComposing = (composing: boolean) => {
    isComposing = composing
    options.onCompositionChange(composing)
    // Changes made while composing were held back, so the result is told here.
    if (!composing) tellChange()
  }
  /** Answers whether picture files are what is pasted or dropped, and not a text, which may have pictures written out in it. */
  const takePictures = (files: File[]) => {
    const pictures = files.filter(isPicture)
    // If files are taken, the text is not inserted and its pictures are left over; they are
    // settled without a source, as nobody will upload them. Otherwise the text's pictures are
    // taken and nothing is left.
    const [taken, left] = pictures.length > 0 ? [pictures, written] : [written, []]
    written = []
    for (const picture of left) settleWrittenPicture(editor, picture, undefined)
    if (taken.length > 0) options.onPictures(taken)
    // True keeps the editor from inserting anything itself. False lets the text in, even when its
    // pictures have just been handed on.
    return pictures.length > 0
  }
  const editor: Editor = new Editor({
    element,
    extensions: extensions(options.notify),
    content: absolutizeUploadImages(options.value),
    autofocus: options.autoFocus && 'end',
    onUpdate: ({ transaction }) => {
      // The command's own transaction does not carry the paste mark, so this does not run in a
      // loop.
      if (transaction.getMeta('paste')) editor.commands.command(leaveSelectedPicture)
      if (!isComposing) tellChange()
    },
    editorProps: {
      attributes: {
        class: 'parlora-mail-body',
        role: 'textbox',
        'aria-multiline': 'true',
        'aria-label': '본문',
        'aria-keyshortcuts': 'Control+K Meta+K',
      },
      transformPastedHTML: (pasted) => {
        const { html, pictures } = liftWrittenPictures(pasted)
        written = pictures
        return tablesToLines(absolutizeUploadImages(html))
      },
      clipboardTextParser: textToSlice,
      // A clipboard with text counts as having no files, but the call is still needed to pass on
      // the pictures written out in that text.
      handlePaste: (_view, { clipboardData }) => takePictures(!clipboardData || bringsText(clipboardData) ? [] : [...clipboardData.files]),
      handleDrop: (_view, { dataTransfer }) => takePictures([...(dataTransfer?.files ?? [])]),
      handleClick: (view, _position, event) => isBelowContent(view.dom, event) && editor.commands.focus('end'),
      handleDOMEvents: {
        // True makes the editor skip the key without cancelling the event, which goes on to the
        // window.
        keydown: (_view, event) => isKeyOfWindow(event),
        compositionstart: () => setComposing(true),
        compositionend: () => setComposing(false),
      },
    },
  })
  return editor
}

/** A picture that was just put in is selected, and the next picture or letter would replace it. */
const leaveSelectedPicture: Command = ({ tr, commands }) => {
  // With a text block after the picture, `to + 1` is the first position inside it: a picture that
  // ends at 5 puts the caret at 6. At the end of the body, or before another picture, a new
  // paragraph is inserted.
  if (!isNodeSelection(tr.selection)) return true
  const { to, $to } = tr.selection
  return $to.nodeAfter?.isTextblock ? commands.setTextSelection(to + 1) : commands.insertContentAt(to, { type: 'paragraph' })
}

/**
 * One chain is one transaction, so a single undo takes back the picture and the step past it.
 */
export function insertUploadedImage(editor: Editor, src: string, fileName: string): void {
  editor
    .chain()
    .focus()
    .setImage({ src, alt: fileName || 'image' })
    .command(leaveSelectedPicture)
    .run()
}

/** One after the other, so that they appear in their order. Those that came with a text have their places there. */
export async function addPictures(editor: Editor, pictures: Picture[], notify: Notify): Promise<void> {
  for (const picture of pictures) {
    const source = await uploadPicture(picture, notify)
    // The window may have closed during the upload.
    if (editor.isDestroyed) return
    // Runs for a failed upload too, so that the waiting place is settled. Only an uploaded picture
    // without such a place goes in at the caret.
    if (!settleWrittenPicture(editor, picture, source) && source) insertUploadedImage(editor, source, (await picture).name)
  }
}
