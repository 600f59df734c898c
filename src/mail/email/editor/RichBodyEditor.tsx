import type { Editor } from '@tiptap/core'
import { type CSSProperties, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import type { Notify } from '../notify'
import { addPictures, createBodyEditor } from './body-editor'
import { EditorToolbar } from './EditorToolbar'
import type { Picture } from './upload-picture'
import './mail-body.css'

interface RichBodyEditorProps {
  /** Read once; from then on the document is the editor's own. Uploaded pictures come and go as "/uploads/…". */
  value: string
  /** Rests while an input method composes. */
  onChange(html: string): void
  onCompositionChange?(composing: boolean): void
  /** A picture is on its way into the body, or the last one has arrived. */
  onUploadingChange?(uploading: boolean): void
  placeholder: string
  notify: Notify
  /** Starts with the caret at the end. */
  autoFocus?: boolean
}

/** Whoever went to another field of the window while the editor was still loading stays there. */
const isTypingBeside = (host: HTMLElement) => Boolean(host.closest('[role="dialog"]')?.querySelector('input:focus, textarea:focus'))

/** The body of a mail. It brings a large library, so it is only ever loaded on demand. */
export function RichBodyEditor({
  value,
  onChange,
  onCompositionChange,
  onUploadingChange,
  placeholder,
  notify,
  autoFocus = false,
}: RichBodyEditorProps) {
  const host = useRef<HTMLDivElement>(null)
  const [editor, setEditor] = useState<Editor>()
  const pictures = useAction((taken: Picture[]) => editor && addPictures(editor, taken, notify), { overlapping: true })
  useEffect(() => onUploadingChange?.(pictures.isBusy), [onUploadingChange, pictures.isBusy])

  const change = useEffectEvent(onChange)
  const compose = useEffectEvent((composing: boolean) => onCompositionChange?.(composing))
  const takePictures = useEffectEvent((taken: Picture[]) => void pictures.run(taken))
  const firstOptions = useEffectEvent(() => ({ value, autoFocus, notify }))
  // Before the first paint, which therefore shows the finished editor.
  useLayoutEffect(() => {
    if (!host.current) return
    const options = firstOptions()
    const created = createBodyEditor(host.current, {
      ...options,
      autoFocus: options.autoFocus && !isTypingBeside(host.current),
      onChange: change,
      onCompositionChange: compose,
      onPictures: takePictures,
    })
    setEditor(created)
    return () => created.destroy()
  }, [])

  const style: CSSProperties & { '--placeholder': string } = { '--placeholder': JSON.stringify(placeholder) }
  return (
    <div className="flex h-full flex-col">
      {editor && <EditorToolbar editor={editor} notify={notify} isUploading={pictures.isBusy} onPictures={pictures.run} />}
      <div ref={host} className="min-h-0 flex-1 overflow-y-auto" style={style} />
    </div>
  )
}
