/*
 * Shows a QR code and a link for the user's phone, the time left, and the files that have arrived.
 * A dialog keeps one pickup, which holds the session and polls the server; the component mirrors
 * its state and decides through effects when it opens, closes or stops. Files reach the caller
 * through onFile as the pickup finds them, while the list in the dialog only displays them.
 */
import { File, Image, RotateCw, Smartphone } from 'lucide-react'
import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react'
import { useCopied } from '~/foundation/actions/use-copied'
import { useClockTick } from '~/foundation/clocks/clock-tick'
import { formatUploadSize } from '~/foundation/format/bytes'
import { formatMediaClock } from '~/foundation/format/time'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { CopiedMark } from '~/foundation/kit/marks/CopiedMark'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { createPhonePickup, type PhoneFile, type PickupRequest, type PickupSession } from './phone-pickup'

interface PhoneUploadDialogProps extends Partial<PickupRequest> {
  open: boolean
  onClose(): void
  /** Called once for each file that arrives. */
  onFile(file: PhoneFile): void
  title?: string
  description?: string
  /** Files go on arriving after it was closed, and its next opening shows the same code while that is valid. */
  collectsWhileClosed?: boolean
}

/**
 * Used by mode where the caller gives no title or description of its own.
 */
const texts = {
  image: { title: '모바일에서 사진 업로드', description: '휴대폰으로 QR 코드를 스캔하여 사진을 업로드하세요' },
  any: { title: '모바일에서 파일 첨부', description: '휴대폰으로 QR 코드를 스캔하여 사진·파일을 업로드하세요' },
}

/** Shows a QR code with which the user's phone uploads pictures and files. */
export function PhoneUploadDialog({
  open,
  onClose,
  onFile,
  mode = 'image',
  label,
  title,
  description,
  collectsWhileClosed,
}: PhoneUploadDialogProps) {
  // React gets the function itself and calls it for the first render only. The pickup thus
  // outlives renders and, with collectsWhileClosed, the closed dialog.
  const [phone] = useState(createPhonePickup)
  const pickup = useSyncExternalStore(phone.subscribe, phone.getState)
  // Calls the onFile of the latest render. A parent that passes a new function each time therefore
  // does not restart the session, as it would if onFile were a dependency of the effect.
  const handOver = useEffectEvent(onFile)
  useEffect(() => {
    if (!open) return
    // A session that went on collecting while closed is kept together with its code. Once it has
    // expired, isCollecting is false and opening the dialog makes a new one.
    if (!phone.isCollecting()) void phone.open({ mode, label, onFile: (file) => handOver(file) })
    // As the cleanup, close runs when the dialog closes, when mode or label changes, and on
    // unmount. It still fetches what came since the last poll.
    if (!collectsWhileClosed) return phone.close
  }, [open, phone, mode, label, collectsWhileClosed])
  // Ends a session that was left collecting when the dialog leaves the page. It stands after the
  // effect above because cleanups run in that order: close needs the session that stop wipes.
  useEffect(() => phone.stop, [phone])
  // After an expiry both error and session are set, so the strip appears above the old code. The
  // loading text needs both to be absent.
  return (
    <Modal
      open={open}
      onClose={onClose}
      icon={<Smartphone size={18} />}
      title={title ?? texts[mode].title}
      description={description ?? texts[mode].description}
      footer={
        <Button variant="primary" onClick={onClose}>
          완료
        </Button>
      }
    >
      <div className="grid grid-cols-1 gap-4">
        {pickup.error && <ErrorStrip text={pickup.error} onRetry={phone.renew} />}
        {pickup.session && <Code session={pickup.session} onRenew={phone.renew} />}
        {!pickup.session && !pickup.error && (
          <div className="h-65">
            <Loading text="세션 생성 중…" />
          </div>
        )}
        {pickup.files.length > 0 && <Arrived files={pickup.files} />}
      </div>
    </Modal>
  )
}

function Code({ session, onRenew }: { session: PickupSession; onRenew(): void }) {
  const { copied, copy } = useCopied()
  const { mobileUrl, qrCode, expiresAt } = session
  return (
    <div className="flex flex-col items-center gap-3">
      <img src={qrCode} alt="QR" width={260} height={260} className="rounded-8 border border-line" />
      <div className="flex items-center gap-2 text-muted">
        만료까지
        <Countdown until={expiresAt} />
        <Button size="small" onClick={onRenew}>
          <RotateCw size={14} />새 QR
        </Button>
      </div>
      <div className="max-w-full text-center text-muted text-small">
        또는 모바일 브라우저로 직접 열기:
        <a
          href={mobileUrl}
          className="flex items-center justify-center gap-1.5 text-accent-ink hover:underline"
          onClick={(event) => {
            // A click copies the address instead of opening the upload page on this computer.
            event.preventDefault()
            void copy(mobileUrl)
          }}
        >
          <span className="min-w-0 break-all">{mobileUrl}</span>
          <CopiedMark copied={copied} />
        </a>
      </div>
    </div>
  )
}

function Countdown({ until }: { until: number }) {
  // With 90,400 ms left this gives 90; once the time has passed, it stays at 0 instead of going
  // negative.
  const seconds = Math.max(0, Math.round((until - useClockTick()) / 1000))
  return <span className="font-semibold text-ink">{formatMediaClock(seconds)}</span>
}

function Arrived({ files }: { files: readonly PhoneFile[] }) {
  return (
    <div>
      <p role="status" className="mb-1 font-semibold text-ink">
        {files.length}개 도착
      </p>
      <ul className="divide-y divide-well">
        {files.map(({ url, name, mime, size }) => {
          // The url can serve as the key because the pickup lists no url twice.
          const Icon = mime.startsWith('image/') ? Image : File
          return (
            <li key={url} className="flex h-9 items-center gap-2">
              <Icon size={16} className="text-soft" />
              <span className="min-w-0 flex-1 truncate">{name}</span>
              <span className="shrink-0 text-muted text-small">{formatUploadSize(size)}</span>
            </li>
          )
        })}
      </ul>
    </div>
  )
}
