import { Download, Image, Mail, Paperclip } from 'lucide-react'
import { useEffect, useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Loading } from '~/foundation/kit/states/Loading'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { MailHtmlFrame } from '~/mail/email/reader/MailHtmlFrame'
import { errorMessage } from '~/platform/bridge/errors'
import { formatMailCardDate } from './mail-card-date'
import { type RegisteredMail, readRegisteredMail } from './registered-mail'
import { saveCardAttachment } from './save-card-attachment'

type Loaded = { kind: 'loading' } | { kind: 'failed'; text: string } | { kind: 'ready'; mail: RegisteredMail }

/** The whole mail, as the server keeps it for the channel. */
export function MailCardDialog({ cardId, onClose }: { cardId: string; onClose(): void }) {
  const loaded = useRegisteredMail(cardId)
  const [showRemote, setShowRemote] = useState(false)
  const mail = loaded.kind === 'ready' ? loaded.mail : undefined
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
      {loaded.kind === 'loading' && <Loading />}
      {loaded.kind === 'failed' && (
        <p role="alert" className="text-rose-700">
          {loaded.text}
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

const proxiedAddress = async (address: string) => api.mail.imageProxyUrl?.(address) ?? null

function useRegisteredMail(cardId: string): Loaded {
  const [loaded, setLoaded] = useState<Loaded>({ kind: 'loading' })
  useEffect(() => {
    let current = true
    const settle = (result: Loaded) => current && setLoaded(result)
    api.mail.card.get(cardId).then(
      (mail) => settle({ kind: 'ready', mail: readRegisteredMail(mail) }),
      (failure) => settle({ kind: 'failed', text: errorMessage(failure) }),
    )
    return () => {
      current = false
    }
  }, [cardId])
  return loaded
}

function MailHead({ mail: { from, to, date } }: { mail: RegisteredMail }) {
  return (
    <div className="text-small text-soft">
      <p className="font-semibold text-base text-ink">{from.name ? `${from.name} <${from.addr}>` : from.addr}</p>
      <p>받는사람: {to.join(', ') || '(없음)'}</p>
      <p className="text-muted">{formatMailCardDate(date)}</p>
    </div>
  )
}

function MailAttachments({ cardId, attachments }: { cardId: string; attachments: RegisteredMail['attachments'] }) {
  /** The position of the one being downloaded. */
  const [running, setRunning] = useState<number | null>(null)
  if (attachments.length === 0) return null
  const download = async (position: number, filename: string) => {
    setRunning(position)
    await saveCardAttachment(cardId, position, filename)
    setRunning(null)
  }
  return (
    <div className="mt-3 flex flex-wrap items-center gap-2">
      <span className="font-medium text-small text-soft">첨부</span>
      {attachments.map(({ position, filename }) => (
        <Button
          key={position}
          size="small"
          busy={running !== null}
          onClick={() => download(position, filename)}
          {...tooltip(`${filename} 내려받기`)}
          className="group/attachment min-w-0 max-w-full"
        >
          {running === position ? (
            <Spinner />
          ) : (
            <>
              <Paperclip size={14} className="group-hover/attachment:hidden" />
              <Download size={14} className="hidden group-hover/attachment:block" />
            </>
          )}
          <span className="truncate">{filename}</span>
        </Button>
      ))}
    </div>
  )
}
