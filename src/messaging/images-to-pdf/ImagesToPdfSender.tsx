/*
 * Shows a dialog that binds a message's pictures into one PDF and posts it to a channel. The outer
 * component counts openings and uses the count as a key, so the inner dialog, which holds the
 * choices, is mounted anew for each opening. Posting goes through `postPicturesAsPdf`, whose
 * status texts appear on the primary button. Success brings a toast, ends the draft and closes the
 * dialog, in that order; a failure skips all three and its text is shown above the footer.
 */
import { FileOutput, SquarePen } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { openOtherConversation } from '~/foundation/conversations/message-navigation'
import { useDraft } from '~/foundation/drafts/use-draft'
import { pdfLayouts, pdfQualityPresets } from '~/foundation/images-to-pdf/pdf-rules'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { sendableChannels } from '~/foundation/pickers/channel-offer'
import { openPluginWith } from '~/foundation/plugins/open-plugin'
import { useAppStore } from '~/foundation/store/app-store'
import { tellChannelsApart, withKey } from '~/foundation/text/tell-apart'
import { toast } from '~/foundation/toast/toast'
import type { AttachmentRecord } from '~/platform/bridge/records'
import { PictureStrip } from './PictureStrip'
import { pictureDocumentName } from './pdf-name'
import { type PostedPdf, postPicturesAsPdf } from './post-pictures'

interface ImagesToPdfSenderProps {
  open: boolean
  /** In the order of the pages. */
  pictures: AttachmentRecord[]
  /** The slug of the conversation that the pictures are from, if it is a channel. */
  defaultChannel: string | null
  /**
   * Called after a successful post too, not only on cancelling or moving to the editor.
   */
  onClose(): void
}

/** Makes one document of a message's pictures and posts it to a channel. Each opening starts afresh. */
export function ImagesToPdfSender(props: ImagesToPdfSenderProps) {
  const [opening, setOpening] = useState({ open: props.open, count: 0 })
  // Setting state while rendering makes React render again at once with the new value, and by then
  // the condition is false, so this does not loop. The count rises only on opening: closed to open
  // takes it from 0 to 1, and closing leaves it at 1, so the dialog is not remounted while it goes
  // away.
  if (props.open !== opening.open) setOpening({ open: props.open, count: opening.count + (props.open ? 1 : 0) })
  // The default channel is part of the key because the inner dialog reads it only when it mounts.
  return <SenderDialog key={`${opening.count} ${props.defaultChannel}`} {...props} />
}

function SenderDialog({ open, pictures, defaultChannel, onClose }: ImagesToPdfSenderProps) {
  const channels = useChannelChoices()
  const slugOfNamesake = tellChannelsApart(channels)
  // A default that is null or not among the choices becomes '', which shows the empty option and
  // disables posting. Later changes of the channel list do not touch the selection.
  const [channel, setChannel] = useState(() => channels.find(({ slug }) => slug === defaultChannel)?.slug ?? '')
  const [layout, setLayout] = useState<(typeof pdfLayouts)[number]['key']>('fit')
  const [quality, setQuality] = useState<(typeof pdfQualityPresets)[number]['key']>('mid')
  // Keyed by the addresses of the pictures in their order, so another set of pictures, or the same
  // set in another order, has a note of its own.
  const [note, setNote, endNote] = useDraft(`picture-document:${pictures.map(({ url }) => url).join(' ')}`, '')
  /** What is being done while the document is made and posted. */
  const [status, setStatus] = useState('')

  const {
    run: post,
    isBusy: working,
    error,
  } = useAction(
    async () => {
      setStatus('처리 중…')
      // The tabs keep only the key of a preset; the values for the PDF builder are looked up from
      // it here.
      const preset = pdfQualityPresets.find(({ key }) => key === quality)
      const posted = await postPicturesAsPdf(
        { pictures, channel, note, layout, quality: preset?.quality, maxEdge: preset?.maxEdge },
        setStatus,
      )
      // Reached only if posting did not throw, so after a failure the note and the choices are
      // still there for another try.
      notifyPosted(channel, posted)
      endNote(note)
      onClose()
    },
    { inline: true },
  )
  // Serves the cancel button, the way to the editor and the dialog's own closing. All three are
  // blocked while a post is running.
  const close = () => {
    endNote()
    onClose()
  }
  // Hands over just the address, name and type of each picture. The channel, note, layout and
  // quality chosen here do not go along.
  const openEditor = () => {
    openPluginWith('image-to-pdf', { preselected: pictures.map(({ url, name, mime }) => ({ url, name, mime })) })
    close()
  }

  return (
    <Modal
      open={open}
      onClose={() => !working && close()}
      showCloseButton={!working}
      title="이미지 → PDF"
      description={`${pictures.length}장을 PDF 로 묶어 채널에 등록합니다`}
      bodyClassName="flex flex-col gap-4"
      footer={
        <>
          <Button variant="plain" className="mr-auto" disabled={working} onClick={openEditor}>
            <SquarePen size={14} />
            편집기에서 열기
          </Button>
          <Button disabled={working} onClick={close}>
            취소
          </Button>
          <Button
            variant="primary"
            icon={<FileOutput size={14} />}
            busy={working}
            disabled={!channel}
            onClick={post}
            className="min-w-0 shrink"
          >
            <span className="truncate">{working ? status : '채널에 등록'}</span>
          </Button>
        </>
      }
    >
      <PictureStrip pictures={pictures} />
      <div className="flex flex-wrap gap-x-6 gap-y-3">
        <Choice label="레이아웃" items={pdfLayouts} selected={layout} onSelect={(key) => setLayout(key)} />
        <Choice label="품질" items={pdfQualityPresets} selected={quality} onSelect={(key) => setQuality(key)} />
      </div>
      <SelectField label="전송 채널" value={channel} onChange={(event) => setChannel(event.target.value)}>
        {!channel && <option value="">{channels.length === 0 ? '구독 채널 없음' : '채널을 선택하세요'}</option>}
        {optionsOf(channels.map((one) => [one.slug, withKey(one.name, slugOfNamesake(one))]))}
      </SelectField>
      <TextField
        label="메모 (선택)"
        value={note}
        placeholder={pictureDocumentName(pictures)}
        onChange={(event) => setNote(event.target.value)}
      />
      {error && (
        <p role="alert" className="text-rose-700 text-small">
          {error}
        </p>
      )}
    </Modal>
  )
}

/**
 * Project conversations are taken out after `sendableChannels` has made its list, so a project
 * slug can never be preselected either.
 */
function useChannelChoices() {
  const channels = useAppStore((state) => state.channels)
  const subscriptions = useAppStore((state) => state.subscriptions)
  const subscribed = new Set(subscriptions.map(({ channel_slug }) => channel_slug))
  return sendableChannels(channels, { subscribed, recent: [], query: '' }).filter(({ kind }) => kind !== 'project')
}

/**
 * One page made of three pictures gives two toasts: a success that names 1 page and a warning that
 * 2 pictures are missing.
 */
function notifyPosted(channel: string, { pageCount, leftOut }: PostedPdf): void {
  const action = { label: '채널 보기', onClick: () => openOtherConversation(channel) }
  toast(`${channel} 채널에 PDF 등록됨 · ${pageCount}페이지`, 'success', { action })
  if (leftOut > 0) toast(`${leftOut}장을 불러오지 못했습니다`, 'warn')
}

/**
 * `Key` ties the items, the selection and the callback together, so a layout key cannot end up in
 * the state of the quality.
 */
interface ChoiceProps<Key extends string> {
  label: string
  items: readonly { key: Key; label: string }[]
  selected: Key
  onSelect(key: Key): void
}

function Choice<Key extends string>({ label, items, selected, onSelect }: ChoiceProps<Key>) {
  return (
    <div>
      <span className="mb-1 block font-medium text-small text-soft">{label}</span>
      <SegmentedTabs label={label} size="md" items={items} selected={selected} onSelect={onSelect} />
    </div>
  )
}
