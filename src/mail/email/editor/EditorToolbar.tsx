/*
 * Draws the formatting bar above the mail body and turns each press into a chain of editor
 * commands. Plain tools are data: a `Tool` says what to run and what shows it as pressed, and
 * `ToolButton` does the rest. Colours, font size, links, indenting and pictures need more than one
 * fixed command and are wired by hand in `EditorToolbar`. What the bar shows is read from the
 * editor through `useEditorState`, so no pressed state or font size is stored here.
 */
import type { ChainedCommands, Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import {
  AlignCenter,
  AlignJustify,
  AlignLeft,
  AlignRight,
  Baseline,
  Bold,
  Highlighter,
  ImagePlus,
  IndentDecrease,
  IndentIncrease,
  Italic,
  Link,
  List,
  ListOrdered,
  type LucideIcon,
  Minus,
  Quote,
  Redo2,
  RemoveFormatting,
  Strikethrough,
  Underline,
  Undo2,
  Unlink,
} from 'lucide-react'
import { chooseFiles } from '~/foundation/files/choose-files'
import { optionsOf } from '~/foundation/kit/fields/options'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { Notify } from '../notify'
import { ColorSwatchPicker } from './ColorSwatchPicker'
import { EditorButton, ToolSeparator } from './EditorButton'
import { indentOrNestList } from './indent'
import { askForLink } from './links'

/** Written as no size at all. */
const usualFontSize = '14px'
const editorFontSizes = [
  { label: '작게', size: '12px' },
  { label: '보통', size: usualFontSize },
  { label: '크게', size: '18px' },
  { label: '아주 크게', size: '24px' },
]

/**
 * Each value is also the React key and the label of its swatch, so no list may hold the same
 * colour twice. With five swatches to a row, the text colours fill two rows.
 */
const editorTextColors = {
  text: ['#111827', '#dc2626', '#ea580c', '#ca8a04', '#16a34a', '#0891b2', '#2563eb', '#7c3aed', '#db2777', '#6b7280'],
  highlight: ['#fef08a', '#bbf7d0', '#bfdbfe', '#fbcfe8', '#e9d5ff', '#fed7aa', '#e5e7eb'],
}

interface Tool {
  /**
   * Also the React key within a group, so the tools of one group need different labels.
   */
  label: string
  icon: LucideIcon
  /**
   * Adds steps to the chain without running it. The same function therefore serves the click and
   * the trial run in `toolState`.
   */
  run(chain: ChainedCommands): ChainedCommands
  /** The mark, block or attribute that draws it pressed. */
  activeOn?: string | { textAlign: string }
  /** It is disabled while it would do nothing. */
  restsWhenIdle?: boolean
}

/**
 * One value sets the alignment and recognises it again, so the two cannot drift apart.
 */
const alignment = (label: string, icon: LucideIcon, textAlign: string): Tool => ({
  label,
  icon,
  run: (chain) => chain.setTextAlign(textAlign),
  activeOn: { textAlign },
})

const historyTools: Tool[] = [
  { label: '실행 취소 (⌘Z)', icon: Undo2, run: (chain) => chain.undo(), restsWhenIdle: true },
  { label: '다시 실행 (⇧⌘Z)', icon: Redo2, run: (chain) => chain.redo(), restsWhenIdle: true },
]
const markTools: Tool[] = [
  { label: '굵게 (⌘B)', icon: Bold, run: (chain) => chain.toggleBold(), activeOn: 'bold' },
  { label: '기울임 (⌘I)', icon: Italic, run: (chain) => chain.toggleItalic(), activeOn: 'italic' },
  { label: '밑줄 (⌘U)', icon: Underline, run: (chain) => chain.toggleUnderline(), activeOn: 'underline' },
  { label: '취소선', icon: Strikethrough, run: (chain) => chain.toggleStrike(), activeOn: 'strike' },
]
const alignmentTools = [
  alignment('왼쪽 정렬', AlignLeft, 'left'),
  alignment('가운데 정렬', AlignCenter, 'center'),
  alignment('오른쪽 정렬', AlignRight, 'right'),
  alignment('양쪽 정렬', AlignJustify, 'justify'),
]
const listTools: Tool[] = [
  { label: '글머리 기호', icon: List, run: (chain) => chain.toggleBulletList(), activeOn: 'bulletList' },
  { label: '번호 매기기', icon: ListOrdered, run: (chain) => chain.toggleOrderedList(), activeOn: 'orderedList' },
]
const quote: Tool = { label: '인용', icon: Quote, run: (chain) => chain.toggleBlockquote(), activeOn: 'blockquote' }
const unlink: Tool = { label: '링크 제거', icon: Unlink, run: (chain) => chain.unsetLink() }
const rule: Tool = { label: '수평선', icon: Minus, run: (chain) => chain.setHorizontalRule() }
const clearFormat: Tool = {
  label: '서식 지우기',
  icon: RemoveFormatting,
  // Clears three layers: marks such as bold and colour, then the lists and quotes around the text,
  // then the alignment and indent that are kept as attributes of the paragraph.
  run: (chain) => chain.unsetAllMarks().clearNodes().resetAttributes('paragraph', ['textAlign', 'indent']),
}

interface EditorToolbarProps {
  editor: Editor
  notify: Notify
  isUploading: boolean
  onPictures(files: File[]): unknown
}

export function EditorToolbar({ editor, notify, isUploading, onPictures }: EditorToolbarProps) {
  // Decides two things: whether the link button is pressed, and whether the button that removes
  // the link is there at all.
  const isInLink = useEditorState({ editor, selector: () => editor.isActive('link') })
  const buttons = (...tools: Tool[]) => tools.map((tool) => <ToolButton key={tool.label} editor={editor} tool={tool} />)
  // Null comes from the picker's clear button. `focus()` leads the chain because the keyboard may
  // have moved the focus into the panel.
  const setColor = (color: string | null) => (color ? editor.chain().focus().setColor(color) : editor.chain().focus().unsetColor()).run()
  // Works on the background colour of the text style, not on a highlight mark, so both colours are
  // attributes of the same mark.
  const setHighlight = (color: string | null) =>
    (color ? editor.chain().focus().setBackgroundColor(color) : editor.chain().focus().unsetBackgroundColor()).run()
  // Uploading and placing are left to `onPictures`; `isUploading` comes back as a prop and
  // disables the button meanwhile.
  const choosePictures = async () => onPictures(await chooseFiles({ accept: 'image/*', multiple: true }))
  return (
    <div
      role="toolbar"
      aria-label="서식"
      className="flex shrink-0 flex-wrap items-center gap-0.5 border-line border-b px-3 py-1.5 narrow:gap-0 narrow:px-1 narrow:py-0.5"
    >
      {buttons(...historyTools)}
      <ToolSeparator />
      <FontSizeSelect editor={editor} />
      <ToolSeparator />
      {buttons(...markTools)}
      <ColorSwatchPicker label="글자색" icon={<Baseline />} colors={editorTextColors.text} onPick={setColor} />
      <ColorSwatchPicker label="배경색" icon={<Highlighter />} colors={editorTextColors.highlight} onPick={setHighlight} />
      <ToolSeparator />
      {buttons(...alignmentTools)}
      <ToolSeparator />
      {buttons(...listTools)}
      <EditorButton label="내어쓰기 (⇧Tab)" onClick={() => indentOrNestList(editor, -1)}>
        <IndentDecrease />
      </EditorButton>
      <EditorButton label="들여쓰기 (Tab)" onClick={() => indentOrNestList(editor, 1)}>
        <IndentIncrease />
      </EditorButton>
      {buttons(quote)}
      <ToolSeparator />
      <EditorButton label="링크 (⌘K)" active={isInLink} onClick={() => askForLink(editor, notify)}>
        <Link />
      </EditorButton>
      {isInLink && buttons(unlink)}
      <EditorButton label="이미지 넣기" disabled={isUploading} onClick={choosePictures}>
        {isUploading ? <Spinner /> : <ImagePlus />}
      </EditorButton>
      {buttons(rule)}
      <ToolSeparator />
      {buttons(clearFormat)}
    </div>
  )
}

function toolState(editor: Editor, { run, activeOn, restsWhenIdle }: Tool) {
  // `can().chain()` tries the steps without changing the document: with an empty history `undo()`
  // answers false, and the button is disabled. Tools without `restsWhenIdle` skip the trial.
  const disabled = restsWhenIdle && !run(editor.can().chain()).run()
  // A tool like the horizontal rule has no pressed state, which is not the same as one that is
  // off, so `active` is left out.
  if (activeOn === undefined) return { disabled }
  return { disabled, active: typeof activeOn === 'string' ? editor.isActive(activeOn) : editor.isActive(activeOn) }
}

function ToolButton({ editor, tool }: { editor: Editor; tool: Tool }) {
  // The selector runs again as the editor changes, also when only the caret moves. Its result is
  // compared by content, so a new object with the same values does not draw the button again.
  const state = useEditorState({ editor, selector: () => toolState(editor, tool) })
  return (
    <EditorButton label={tool.label} {...state} onClick={() => tool.run(editor.chain().focus()).run()}>
      <tool.icon />
    </EditorButton>
  )
}

/**
 * The select is controlled, so its value needs a matching option. For pasted text of 13px, an
 * extra option "13px" is added and goes away once the caret is in text of a listed size.
 */
function FontSizeSelect({ editor }: { editor: Editor }) {
  const current = useEditorState({ editor, selector: (): string => editor.getAttributes('textStyle').fontSize || usualFontSize })
  // Choosing 18px sets that size on the selection. Choosing 14px removes the size instead, after
  // which `current` falls back to 14px and the select still shows the right entry.
  const choose = (size: string) =>
    (size === usualFontSize ? editor.chain().focus().unsetFontSize() : editor.chain().focus().setFontSize(size)).run()
  return (
    <select
      aria-label="글자 크기"
      value={current}
      onChange={(event) => choose(event.target.value)}
      className="h-6 cursor-pointer rounded-6 px-1 text-small text-soft hover:bg-hover narrow:h-9"
    >
      {optionsOf(editorFontSizes.map(({ label, size }) => [size, label]))}
      {/* Pasted text can have any size. */}
      {!editorFontSizes.some(({ size }) => size === current) && <option>{current}</option>}
    </select>
  )
}
