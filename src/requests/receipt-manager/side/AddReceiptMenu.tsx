/*
 * Offers three ways to add a receipt and passes the result to the parent, which decides what
 * becomes of it. A chosen file and a pasted image both end in `onImage`, while the phone upload
 * only calls `onPhone`. Nothing is uploaded or stored here.
 */
import { ChevronDown, ClipboardPaste, ImagePlus, Plus, Smartphone } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { chooseFiles } from '~/foundation/files/choose-files'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { Menu } from '~/foundation/kit/popups/Menu'
import type { PluginContext } from '~/foundation/plugins/context'
import { readClipboardImage } from '../review/image-sources'

interface AddReceiptMenuProps {
  ctx: PluginContext
  /** Whether the server reads the images; unknown until it has said so. */
  recognises: boolean | undefined
  onImage(image: File): void
  onPhone(): void
}

export function AddReceiptMenu({ ctx, recognises, onImage, onPhone }: AddReceiptMenuProps) {
  // The clicked button is both the open state and the place the menu hangs from. `null` means
  // closed, so a second click on the button closes it.
  const [anchor, setAnchor] = useState<Element | null>(null)

  async function choose() {
    // Only the first file is used. With an empty choice `file` is undefined and nothing happens.
    const [file] = await chooseFiles({ accept: 'image/*' })
    if (file) onImage(file)
  }
  // A clipboard that cannot be read is a failure and gets the error text. One that holds no image
  // is an ordinary outcome and gets only a warning.
  const paste = useAction(
    async () => {
      const image = await readClipboardImage()
      if (image) onImage(image)
      else ctx.notify('클립보드에 이미지가 없습니다', 'warn')
    },
    { errorText: '붙여넣기 실패: ', errorTitle: ctx.manifest.name },
  )

  // Until `recognises` is known, the hint is `invisible` rather than absent: it keeps its space,
  // and the text for manual entry does not flash up before the answer.
  return (
    <div className="grid gap-1.5">
      <Button
        variant="primary"
        icon={<Plus size={14} />}
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        onClick={(event) => setAnchor(anchor ? null : event.currentTarget)}
      >
        영수증 추가
        <ChevronDown size={14} className={classes('transition-transform', anchor && 'rotate-180')} />
      </Button>
      <p className={classes('text-muted text-small', recognises === undefined && 'invisible')}>
        {recognises ? '파일·붙여넣기·모바일 → AI 자동 인식' : 'AI 인식 비활성 — 수동 입력'}
      </p>
      {anchor && (
        <Menu
          anchor={anchor}
          label="영수증 추가"
          onClose={() => setAnchor(null)}
          items={[
            { label: '파일 선택', icon: <ImagePlus size={16} />, onSelect: choose },
            { label: '이미지 붙여넣기', icon: <ClipboardPaste size={16} />, onSelect: paste.run },
            { label: '모바일 업로드', icon: <Smartphone size={16} />, onSelect: onPhone },
          ]}
        />
      )}
    </div>
  )
}
