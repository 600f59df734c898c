import { Bold, ImagePlus, Link, Trash2 } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { chooseFiles } from '~/foundation/files/choose-files'
import { askConfirmation, askText } from '~/foundation/kit/dialogs/prompts'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { EditorButton, ToolSeparator } from '../editor/EditorButton'
import { uploadPicture } from '../editor/upload-picture'
import type { Notify } from '../notify'
import type { EditableArea } from './editable-area'

interface SignatureToolsProps {
  area: EditableArea
  clearQuestion: string
  notify: Notify
  onEdit(): void
}

export function SignatureTools({ area, clearQuestion, notify, onEdit }: SignatureToolsProps) {
  const insertPicture = useAction(async (file: File) => {
    const source = await uploadPicture(file, notify)
    if (!source) return
    area.rememberSelection()
    area.insertImage(source, file.name)
    onEdit()
  })

  function toggleBold() {
    area.rememberSelection()
    area.toggleBold()
    onEdit()
  }

  async function addLink() {
    area.rememberSelection()
    const address = await askText({ title: '링크 URL', initialValue: 'https://', allowEmpty: true })
    if (!address) return
    if (!/^https?:\/\//i.test(address)) return notify('http(s) URL 만 넣을 수 있습니다', 'warn')
    area.link(address)
    onEdit()
  }

  async function choosePicture() {
    area.rememberSelection()
    const [file] = await chooseFiles({ accept: 'image/*' })
    if (file) await insertPicture.run(file)
  }

  async function clear() {
    if (!(await askConfirmation({ title: clearQuestion, variant: 'danger' }))) return
    area.clear()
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
      <EditorButton label="이미지 넣기" disabled={insertPicture.isBusy} onClick={choosePicture}>
        {insertPicture.isBusy ? <Spinner /> : <ImagePlus />}
      </EditorButton>
      <ToolSeparator />
      <EditorButton label="모두 지우기" onClick={clear}>
        <Trash2 />
      </EditorButton>
    </div>
  )
}
