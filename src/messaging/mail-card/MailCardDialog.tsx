/*
 * Loads a registered mail by the id of its card and shows its head, attachments and HTML body in a
 * dialog. `readRegisteredMail` first turns the answer into a record, and the parts of the dialog
 * read only that. Remote images start hidden; one button in the footer switches them on for the
 * whole mail, and their addresses are resolved through the mail host part.
 */
import { Download, Image, Mail, Paperclip } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Loading } from '~/foundation/kit/states/Loading'
import { MailHtmlFrame } from '~/mail/email/reader/MailHtmlFrame'
import { hostPart } from '~/platform/bridge/host-part'
import { type RegisteredMail, readRegisteredMail } from '~/platform/bridge/tool-records/mail'
import { formatMailCardDate } from './mail-card-date'
import { saveCardAttachment } from './save-card-attachment'

/** The whole mail, as the server keeps it for the channel. */
export function MailCardDialog({ cardId, onClose }: { cardId: string; onClose(): void }) {
  // The card's id is the key of the load and also the argument it is called with.
  const { data: mail, error, isLoading } = useLoad(cardId, async (id) => readRegisteredMail(await hostPart('mail').card.get(id)))
  // Never set back to false: the button goes away once pressed, and the images stay on until the
  // dialog is closed.
  const [showRemote, setShowRemote] = useState(false)
  return (
    <Modal
      open
      onClose={onClose}
      size="lg"
      icon={<Mail size={18} />}
      title={mail?.subject ?? '메일'}
      footer={
        mail &&
        !showRemote && (
          <Button onClick={() => setShowRemote(true)}>
            <Image size={14} />
            원격 이미지 표시
          </Button>
        )
      }
    >
      {isLoading && <Loading />}
      {error && (
        <p role="alert" className="text-rose-700">
          {error}
        </p>
      )}
      {mail && (
        <>
          <MailHead mail={mail} />
          <MailAttachments cardId={cardId} attachments={mail.attachments} />
          <div className="mt-3 border-line border-t pt-3">
            <MailHtmlFrame html={mail.html} showRemote={showRemote} resolveRemoteUrl={proxiedAddress} />
          </div>
        </>
      )}
    </Modal>
  )
}

/**
 * Gives null, not the original address, when the host part has no proxy function or that function
 * returns nothing.
 */
const proxiedAddress = async (address: string) => hostPart('mail').imageProxyUrl?.(address) ?? null

/**
 * A sender without a name is shown by the bare address, otherwise as name and address in angle
 * brackets. An empty list of recipients reads '(없음)'.
 */
function MailHead({ mail: { from, to, date } }: { mail: RegisteredMail }) {
  return (
    <div className="text-small text-soft">
      <p className="font-semibold text-base text-ink">{from.name ? `${from.name} <${from.addr}>` : from.addr}</p>
      <p>받는사람: {to.map(({ addr }) => addr).join(', ') || '(없음)'}</p>
      <p className="text-muted">{formatMailCardDate(date)}</p>
    </div>
  )
}

function MailAttachments({ cardId, attachments }: { cardId: string; attachments: RegisteredMail['attachments'] }) {
  // `busyKeys` marks the one button whose file is being saved, while `isBusy` disables all of
  // them, so downloads started here run one at a time.
  const {
    run: download,
    isBusy,
    busyKeys,
  } = useAction((position: number, filename: string) => saveCardAttachment(cardId, position, filename), {
    // The position is the key because two attachments may have the same file name.
    keyOf: (position) => String(position),
  })
  // The position is taken before the nameless ones are dropped, since the download is asked for by
  // it. If only the third of three has a name, it is offered with position 2, not 0.
  const named = attachments.flatMap(({ filename }, position) => (filename ? { filename, position } : []))
  if (named.length === 0) return null
  return (
    <div className="mt-3 flex flex-wrap items-center gap-2">
      <span className="font-medium text-small text-soft">첨부</span>
      {named.map(({ position, filename }) => (
        <Button
          key={position}
          size="small"
          icon={
            <>
              <Paperclip size={14} className="group-hover/attachment:hidden" />
              <Download size={14} className="hidden group-hover/attachment:block" />
            </>
          }
          busy={busyKeys.includes(String(position))}
          disabled={isBusy}
          onClick={() => download(position, filename)}
          {...tooltip(`${filename} 내려받기`)}
          className="group/attachment min-w-0 max-w-full"
        >
          <span className="truncate">{filename}</span>
        </Button>
      ))}
    </div>
  )
}
