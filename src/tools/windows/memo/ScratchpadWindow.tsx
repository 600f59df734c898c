/*
 * Shows one note in a text field and hands each change to a keeper, whose status drives the dot in
 * the header. The text is held in React state for the field and the counts, and is passed to the
 * keeper for storage, so an edit has to go through the one function that updates both. Losing
 * focus and the save shortcut ask the keeper to save now; hiding or leaving the page and logging
 * out ask it to keep the note. The font size takes a separate path and is stored on each click.
 */
import { Eraser, StickyNote } from 'lucide-react'
import { type KeyboardEvent, useEffect, useRef, useState } from 'react'
import { useSubscription } from '~/foundation/async/use-subscription'
import { Button } from '~/foundation/kit/buttons/Button'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { focusAtEnd } from '~/foundation/kit/fields/focus-at-end'
import { isComposing } from '~/foundation/kit/layers/keys'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import {
  countNote,
  createNoteKeeper,
  loadScratchpadFontPx,
  loadScratchpadNote,
  type NoteStatus,
  saveScratchpadFontPx,
  scratchpadLimits,
} from '~/tools/scratchpad/note'

/** One plain note, which stays on this device and is written down as it is typed. */
export function ScratchpadWindow() {
  // The loader is passed, not called, so React runs it for the first render only and later renders
  // do not read the stored note again.
  const [text, setText] = useState(loadScratchpadNote)
  const [status, setStatus] = useState<NoteStatus>('saved')
  const [fontPx, setFontPx] = useState(loadScratchpadFontPx)
  // Made once and held in state without a setter, so all renders talk to the same keeper. React's
  // setStatus stays the same function, so the keeper can hold on to it.
  const [keeper] = useState(() => createNoteKeeper(setStatus))
  const editor = useRef<HTMLTextAreaElement>(null)

  useEffect(() => {
    document.title = '메모장'
    focusAtEnd(editor.current)
    // The event comes when the page is shown as well as when it is hidden; only hiding matters
    // here.
    const keepWhenHidden = () => document.hidden && keeper.keep()
    // Handed over as a bare function, so it must not rely on this, and the cleanup has to name the
    // same function to remove it.
    window.addEventListener('pagehide', keeper.keep)
    document.addEventListener('visibilitychange', keepWhenHidden)
    return () => {
      window.removeEventListener('pagehide', keeper.keep)
      document.removeEventListener('visibilitychange', keepWhenHidden)
    }
  }, [keeper])
  useSubscription(api.onLoggedOut, () => {
    // The note is handed over before the window closes, as nothing here is sure to run afterwards.
    keeper.keep()
    window.close()
  })

  const change = (next: string) => {
    setText(next)
    keeper.change(next)
  }
  const clear = async () => {
    // A declined question leaves text and keeper untouched. A confirmed one goes through the same
    // path as typing, so the empty note is passed to the keeper as well, and the focus then
    // returns to the field.
    if (!(await askConfirmation({ title: '메모를 모두 지울까요? 되돌릴 수 없습니다.', confirmLabel: '비우기', variant: 'danger' }))) return
    change('')
    editor.current?.focus()
  }
  const onKeyDown = (event: KeyboardEvent<HTMLTextAreaElement>) => {
    // By its place on the keyboard, whatever the layout writes there.
    if (event.code === 'KeyS' && (event.ctrlKey || event.metaKey)) {
      // Keeps the browser from opening its own dialog for saving the page.
      event.preventDefault()
      keeper.saveNow()
    } else if (event.key === 'Tab' && !isComposing(event.nativeEvent)) {
      // Otherwise Tab would move the focus out of the field. The inserted tab raises an input
      // event, so it reaches state and keeper through onChange like typed text. While an input
      // method is composing, Tab is left to it.
      event.preventDefault()
      // The one way of writing into a field that undo takes back.
      document.execCommand('insertText', false, '\t')
    }
  }
  const { characters, words, lines } = countNote(text)

  return (
    <main className="flex h-full flex-col bg-sheet">
      <header className="flex h-9 shrink-0 items-center gap-2 border-line border-b bg-frame pr-1.5 pl-3 [-webkit-app-region:drag]">
        <StickyNote size={16} className="text-accent" />
        <h1 className="font-semibold text-ink">메모장</h1>
        <p role="status" className="flex items-center gap-1.5 text-muted text-small">
          <StatusDot tone={status === 'saved' ? 'emerald' : 'amber'} />
          {status === 'saved' ? '저장됨' : '저장 중…'}
        </p>
        <div className="ml-auto flex items-center [-webkit-app-region:no-drag]">
          <Button
            variant="plain"
            size="small"
            {...tooltip('글자 작게')}
            disabled={fontPx <= scratchpadLimits.minFontPx}
            onClick={() => setFontPx(saveScratchpadFontPx(fontPx - 1))}
          >
            A−
          </Button>
          <span className="w-6 text-center text-small text-soft">{fontPx}</span>
          <Button
            variant="plain"
            size="small"
            {...tooltip('글자 크게')}
            disabled={fontPx >= scratchpadLimits.maxFontPx}
            onClick={() => setFontPx(saveScratchpadFontPx(fontPx + 1))}
          >
            A+
          </Button>
          <Button variant="plain" size="small" icon={<Eraser size={14} />} {...tooltip('메모 비우기')} disabled={!text} onClick={clear}>
            비우기
          </Button>
        </div>
      </header>
      <textarea
        ref={editor}
        aria-label="메모"
        spellCheck={false}
        placeholder="여기에 임시 메모를 적으세요. 입력하는 즉시 자동 저장됩니다."
        value={text}
        onChange={(event) => change(event.target.value)}
        onKeyDown={onKeyDown}
        onBlur={keeper.saveNow}
        className="min-h-0 flex-1 resize-none bg-sheet px-4 py-3 text-body outline-none [tab-size:4] placeholder:text-muted"
        style={{ fontSize: fontPx, lineHeight: 1.65 }}
      />
      <footer className="flex h-6 shrink-0 items-center justify-end gap-3 border-line border-t px-3 text-caption text-muted">
        <span>글자 {characters.toLocaleString('ko-KR')}</span>
        <span>단어 {words.toLocaleString('ko-KR')}</span>
        <span>줄 {lines.toLocaleString('ko-KR')}</span>
      </footer>
    </main>
  )
}
