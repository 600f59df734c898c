/*
 * Lays out the buttons below the message field and reports what was pressed; which dialog, bar or
 * panel is open is held by the caller. Width decides the set: a narrow window gets a photo picker,
 * a wide one gets phone upload and the writing tools. The callbacks and flags add or disable
 * further buttons. Chosen files go through a hidden file input, which remembers who asked for
 * them.
 */
import { CircleQuestionMark, FileInput, FilePen, Image, KeyRound, Paperclip, Smartphone, Smile, Type } from 'lucide-react'
import { type ReactNode, useRef } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { useIsNarrow } from '~/foundation/window/viewport'

/** What stands open beside the field. */
export type ComposerDialog = 'phone-upload' | 'doc-request' | 'ack-request'

interface ComposerToolbarProps {
  /** No more files can be added. */
  isFull: boolean
  /**
   * Gets the files of one pick together, as the inputs allow several. It is called without a check
   * of how many still fit.
   */
  onFiles(files: File[]): void
  /**
   * Leaving this out removes the password button altogether. The button is not tied to isFull.
   */
  onAttachSecret?(): void
  /** A conversation is there to ask for documents and signatures. */
  canRequest: boolean
  onOpenDialog(dialog: ComposerDialog): void
  isFormatBarOpen: boolean
  onToggleFormatBar(): void
  isHelpOpen: boolean
  onToggleHelp(): void
}

export function ComposerToolbar(props: ComposerToolbarProps) {
  const { isFull, onFiles, onAttachSecret, canRequest, onOpenDialog } = props
  const isNarrow = useIsNarrow()
  return (
    <div className="flex min-w-0 items-center gap-0.5 narrow:gap-0">
      {isNarrow && (
        <FilePickerButton title="사진·앨범" accept="image/*,video/*" disabled={isFull} onFiles={onFiles}>
          <Image />
        </FilePickerButton>
      )}
      <FilePickerButton title="파일 첨부" disabled={isFull} onFiles={onFiles}>
        <Paperclip />
      </FilePickerButton>
      {!isNarrow && (
        <ComposerToolButton
          icon={<Smartphone />}
          title="모바일에서 업로드"
          disabled={isFull}
          onClick={() => onOpenDialog('phone-upload')}
        />
      )}
      {onAttachSecret && <ComposerToolButton icon={<KeyRound />} title="비밀번호 첨부" onClick={onAttachSecret} />}
      {canRequest && (
        <>
          <ComposerToolButton icon={<FileInput />} title="문서 제출 요청" onClick={() => onOpenDialog('doc-request')} />
          <ComposerToolButton icon={<FilePen />} title="필독 확인·서명 요청" onClick={() => onOpenDialog('ack-request')} />
        </>
      )}
      {!isNarrow && <WritingTools {...props} />}
    </div>
  )
}

/**
 * Takes the toolbar's whole props, since the open flags and their toggles come from the caller.
 * Narrow windows don't render it, so neither the format bar nor the help can be toggled from
 * there.
 */
function WritingTools({ isFormatBarOpen, onToggleFormatBar, isHelpOpen, onToggleHelp }: ComposerToolbarProps) {
  return (
    <>
      <span className="mx-1.5 h-4 w-px shrink-0 bg-line" />
      <ComposerToolButton
        icon={<Type />}
        title={isFormatBarOpen ? '서식 닫기' : '서식'}
        active={isFormatBarOpen}
        onClick={onToggleFormatBar}
      />
      <ComposerToolButton icon={<Smile />} title="이모지 (준비 중)" disabled />
      <ComposerToolButton icon={<CircleQuestionMark />} title="입력창 도움말 — 명령어·단축키" active={isHelpOpen} onClick={onToggleHelp} />
    </>
  )
}

interface ComposerToolButtonProps {
  icon: ReactNode
  title: string
  onClick?(): void
  disabled?: boolean
  active?: boolean
}

/**
 * The title becomes the button's label, which is its name for screen readers as the content is
 * just an icon. The remaining props pass through unchanged.
 */
function ComposerToolButton({ icon, title, ...button }: ComposerToolButtonProps) {
  return (
    <IconButton label={title} size="composer" {...button}>
      {icon}
    </IconButton>
  )
}

interface FilePickerButtonProps {
  title: string
  accept?: string
  disabled: boolean
  onFiles(files: File[]): void
  children: ReactNode
}

function FilePickerButton({ title, accept, disabled, onFiles, children }: FilePickerButtonProps) {
  const picker = useRef<HTMLInputElement>(null)
  /** A notice can open another conversation behind the picker. */
  const askedBy = useRef<typeof onFiles>(null)
  // Notes the receiver at the click, not when the files arrive. If the picker was opened in
  // conversation A and B is showing by the time files are chosen, they still go to A's onFiles. A
  // cancelled picker leaves the note behind, but the next click overwrites it.
  const pick = () => {
    askedBy.current = onFiles
    picker.current?.click()
  }
  return (
    <>
      <ComposerToolButton icon={children} title={title} disabled={disabled} onClick={pick} />
      <input
        ref={picker}
        type="file"
        multiple
        hidden
        accept={accept}
        onChange={({ target }) => {
          // Copied into an array first, because clearing the input's value below also empties its
          // file list.
          const files = [...(target.files ?? [])]
          // So that the same file can be picked again.
          target.value = ''
          // The note is used once and then dropped; the current onFiles steps in if there is none.
          const receive = askedBy.current ?? onFiles
          askedBy.current = null
          receive(files)
        }}
      />
    </>
  )
}
