/*
 * Offers the buttons above the signature's text: bold, link, picture and clear. Each works on the
 * area it is given and then reports through onEdit, except for pictures, whose action does that
 * itself after the upload. The area's commands act on the remembered selection, so it is
 * remembered before anything runs or a dialog opens.
 */
import { Bold, ImagePlus, Link, Trash2 } from 'lucide-react'
import type { Action } from '~/foundation/async/use-action'
import { chooseFiles } from '~/foundation/files/choose-files'
import { askConfirmation, askText } from '~/foundation/kit/dialogs/prompts'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { EditorButton, ToolSeparator } from '../editor/EditorButton'
import type { Notify } from '../notify'
import type { EditableArea } from './editable-area'

interface SignatureToolsProps {
  area: EditableArea
  clearQuestion: string
  notify: Notify
  pictures: Action<[File[]]>
  onEdit(): void
}

export function SignatureTools({ area, clearQuestion, notify, pictures, onEdit }: SignatureToolsProps) {
  function toggleBold() {
    // Without this the command would go to the range remembered last, not to the one selected now.
    area.rememberSelection()
    area.toggleBold()
    onEdit()
  }

  async function addLink() {
    area.rememberSelection()
    const address = await askText({ title: '링크 URL', initialValue: 'https://', allowEmpty: true })
    // Stands before the checks, so that the caret returns to the text even if the question was
    // cancelled.
    area.restoreSelection()
    if (!address) return
    // Other schemes, mailto: among them, are refused, and the text stays as it was.
    if (!/^https?:\/\//i.test(address)) return notify('http(s) URL 만 넣을 수 있습니다', 'warn')
    area.link(address)
    onEdit()
  }

  async function choosePicture() {
    area.rememberSelection()
    await pictures.run(await chooseFiles({ accept: 'image/*' }))
  }

  async function clear() {
    if (!(await askConfirmation({ title: clearQuestion, variant: 'danger' }))) return
    area.clear()
    // Emptying the element from code fires no input event, so the draft would keep the old text.
    onEdit()
  }

  return (
    <div className="flex items-center gap-0.5 border-line border-b px-1.5 py-1">
      <EditorButton label="굵게" onClick={toggleBold}>
        <Bold />
      </EditorButton>
      <EditorButton label="링크" onClick={addLink}>
        <Link />
      </EditorButton>
      <EditorButton label="이미지 넣기" disabled={pictures.isBusy} onClick={choosePicture}>
        {pictures.isBusy ? <Spinner /> : <ImagePlus />}
      </EditorButton>
      <ToolSeparator />
      <EditorButton label="모두 지우기" onClick={clear}>
        <Trash2 />
      </EditorButton>
    </div>
  )
}
