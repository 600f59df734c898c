/*
 * Shows one stored card: its face with a floating toolbar, its fields beside or below it, and the
 * dialog for sharing it to a channel. The toolbar and the lower buttons call the same handlers, so
 * both places behave alike. Editing, deleting and cropping are passed up to the caller, while
 * copying, sharing and saving to the library are done from here. In a narrow pane the lower
 * buttons are hidden and the toolbar alone remains.
 */
import { Archive, Copy, Crop, Pencil, Share2, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { saveToLibrary } from '~/foundation/actions/save-to-library'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { ChannelPickerDialog } from '~/foundation/pickers/ChannelPickerDialog'
import type { PluginContext } from '~/foundation/plugins/context'
import { useMediaAddress } from '~/foundation/server/media-url'
import { keepClearOfCorner } from '~/foundation/toast/corner'
import { CardToolbarButton } from '../CardToolbarButton'
import type { BusinessCard } from '../storage/card'
import { CardFace } from './CardFace'
import { CardInfo } from './CardInfo'
import { cardImageFile, cardSummaryText, channelPostOf, copyCardSummary, libraryItemOf } from './card-sharing'

interface CardDetailProps {
  context: PluginContext
  card: BusinessCard
  onEdit(): void
  onDelete(): void
  /**
   * Returns its promise, unlike the others, so that the busy state can last until the crop has
   * settled.
   */
  onAutoCrop(): Promise<void>
}

export function CardDetail({ context, card, onEdit, onDelete, onAutoCrop }: CardDetailProps) {
  const addressOf = useMediaAddress()
  const [isSharing, setIsSharing] = useState(false)
  // One action serves both crop buttons, so starting it from either shows both as busy.
  const autoCrop = useAction(onAutoCrop)
  // An empty address marks a contact entered as text. It has nothing to crop and no picture to
  // preview in the share dialog.
  const hasImage = card.image_url !== ''
  const crop = () => void autoCrop.run()
  const share = () => setIsSharing(true)
  const copy = () => void copyCardSummary(context, card)

  async function shareCardToChannel(slug: string, body: string) {
    // Publishing is awaited before the dialog closes: if it rejects, the lines below do not run,
    // and the dialog stays open without a notice of success.
    await context.publish?.(slug, channelPostOf(card, body))
    setIsSharing(false)
    context.notify(`${slug} 채널에 공유됨`, 'success', {
      action: { label: '채널 보기', onClick: () => context.navigation.openChannel(slug) },
    })
  }

  // In a wide pane the face and the fields stand side by side, and the fields scroll on their own.
  // Below that width they stack, the face gets a fixed share of the height, and the whole pane
  // scrolls as one. The preview in the dialog uses the address made for display, while the post
  // itself is built from the card's stored one.
  return (
    <div className="flex h-full @max-2xl:flex-col @max-2xl:overflow-y-auto">
      <div className="relative flex min-w-0 flex-1 items-center justify-center bg-sunken p-5 pt-14 @max-2xl:h-[calc(40*var(--vh))] @max-2xl:flex-none">
        <CardFace card={card} />
        <div
          role="toolbar"
          aria-label="명함 도구"
          className="absolute top-3 right-3 flex items-center gap-0.5 rounded-8 bg-sheet p-0.5 shadow-2"
        >
          {hasImage && (
            <CardToolbarButton
              label="자동 크롭"
              icon={autoCrop.isBusy ? <Spinner /> : <Crop />}
              disabled={autoCrop.isBusy}
              onClick={crop}
            />
          )}
          <CardToolbarButton look="primary" label="편집" icon={<Pencil />} onClick={onEdit} />
          <CardToolbarButton label="공유" icon={<Share2 />} onClick={share} />
          <CardToolbarButton label="연락처 정보 복사" icon={<Copy />} onClick={copy} />
          <CardToolbarButton label="자료실에 저장" icon={<Archive />} onClick={() => void saveToLibrary(libraryItemOf(card))} />
          <span className="mx-0.5 h-4 w-px bg-line" />
          <CardToolbarButton look="danger" label="삭제" icon={<Trash2 />} onClick={onDelete} />
        </div>
      </div>
      <section aria-label="정보" className="flex shrink-0 flex-col border-line @2xl:w-90 @2xl:border-l">
        <div className="flex-1 p-4 @2xl:overflow-y-auto">
          <h3 className="mb-3 font-semibold text-ink">정보</h3>
          <CardInfo card={card} />
        </div>
        <div ref={keepClearOfCorner} className="grid grid-cols-2 gap-2 border-line border-t p-4 @max-2xl:hidden">
          {hasImage && (
            <Button title="이미지에서 명함 영역을 다시 자동 감지하여 크롭" icon={<Crop size={14} />} busy={autoCrop.isBusy} onClick={crop}>
              {autoCrop.isBusy ? '크롭 중…' : '자동 크롭'}
            </Button>
          )}
          <Button variant="primary" icon={<Pencil size={14} />} className={hasImage ? undefined : 'col-span-2'} onClick={onEdit}>
            편집
          </Button>
          <Button icon={<Share2 size={14} />} onClick={share}>
            공유
          </Button>
          <Button icon={<Copy size={14} />} onClick={copy}>
            복사
          </Button>
          <Button variant="plain-danger" icon={<Trash2 size={14} />} className="col-span-2" onClick={onDelete}>
            삭제
          </Button>
        </div>
      </section>
      <ChannelPickerDialog
        open={isSharing}
        title="연락처 공유"
        defaultBody={cardSummaryText(card)}
        attachmentPreview={hasImage ? { ...cardImageFile, src: addressOf(card.image_url) } : undefined}
        recentKey="business-card"
        onSend={shareCardToChannel}
        onCancel={() => setIsSharing(false)}
      />
    </div>
  )
}
