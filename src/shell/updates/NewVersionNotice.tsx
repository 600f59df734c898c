/*
 * Shows a card for a new version until the user acknowledges it, and starts the installation from
 * there. Host events pass through `nextNewVersion`, which merges them with the card on screen and
 * the acknowledged version in local storage. The install button appears once the version is
 * downloaded; it goes through `requestInstall`, which may open the password dialog, and otherwise
 * falls back to the download page.
 */
import { ChevronDown, ChevronUp, Sparkles, X } from 'lucide-react'
import { useId, useState } from 'react'
import { useSubscription } from '~/foundation/async/use-subscription'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { Overlay } from '~/foundation/kit/layers/Overlay'
import { inCorner } from '~/foundation/toast/corner'
import { ReleaseNoteText } from '~/shell/release-notes/ReleaseNoteText'
import { findReleaseNote } from '~/shell/release-notes/release-notes'
import { requestInstall } from './install-request'
import { findManualDownload, openReleasePage } from './manual-download'
import { acknowledgeVersion, type NewVersion, nextNewVersion, readAckedVersion } from './new-version'

/** Announces each new version of the desktop application once, in the corner of the window. */
export function NewVersionNotice() {
  const [news, setNews] = useState<NewVersion | null>(null)
  // The updater form merges each event with the latest card, not the one from the render that
  // subscribed. The acknowledged version is read anew per event, so a version just read stays
  // hidden. For example, "available" 0.2.0 shows the card, "progress" leaves it as it is, and
  // "downloaded" 0.2.0 adds the install button.
  useSubscription(api.update?.onEvent, (state) => setNews((shown) => nextNewVersion(shown, state, readAckedVersion())))
  if (!news) return null
  const acknowledge = () => {
    // Storing the version comes with hiding the card: without it, the next event for the same
    // version would show the card again.
    acknowledgeVersion(news.version)
    setNews(null)
  }
  return (
    <Overlay>
      <NoticeCard news={news} onAcknowledge={acknowledge} />
    </Overlay>
  )
}

function NoticeCard({ news, onAcknowledge }: { news: NewVersion; onAcknowledge(): void }) {
  const [isInstalling, setIsInstalling] = useState(false)
  const install = async () => {
    setIsInstalling(true)
    // A rejected request counts as not restarting, so the button becomes usable again.
    const isRestarting = await installOrOpenPage().catch(() => false)
    // On success the button stays busy until the application quits, which prevents a second
    // request. When a password is asked for it is released, because the dialog takes over.
    if (!isRestarting) setIsInstalling(false)
  }
  // `inCorner.version` is attached as the ref of the fixed outer element, while the animation
  // class sits on the inner one.
  return (
    <div ref={inCorner.version} role="alertdialog" aria-label="새 버전 알림" className="fixed right-4 z-toast w-80 max-w-[calc(100%-32px)]">
      <div className="animate-toast-in rounded-12 bg-sheet p-4 shadow-3 ring-2 ring-accent-line">
        <div className="flex items-start gap-3">
          <span className="grid size-9 shrink-0 place-items-center rounded-full bg-indigo-50 text-indigo-600">
            <Sparkles size={18} />
          </span>
          <div className="min-w-0 flex-1">
            <p className="font-semibold text-ink">새 버전이 배포되었어요</p>
            <p className="font-mono text-muted text-small">v{news.version}</p>
          </div>
          <IconButton label="닫기" size="small" onClick={onAcknowledge}>
            <X />
          </IconButton>
        </div>
        <p className="mt-2 text-soft">
          {news.isDownloaded
            ? '업데이트가 준비되었습니다. 지금 설치하거나, 편한 때 직접 업데이트하세요.'
            : '최신 버전으로 업데이트하면 새 기능과 개선사항을 사용할 수 있어요. 업데이트는 직접 진행해 주세요.'}
        </p>
        <Preview news={news} />
        <div className="mt-3 flex flex-wrap justify-end gap-2">
          <Button size="small" variant="plain" onClick={async () => openReleasePage(await findManualDownload())}>
            다운로드 페이지
          </Button>
          <Button size="small" variant={news.isDownloaded ? 'secondary' : 'primary'} onClick={onAcknowledge}>
            확인
          </Button>
          {news.isDownloaded && (
            <Button size="small" variant="primary" busy={isInstalling} onClick={() => void install()}>
              {isInstalling ? '설치 중…' : '지금 설치'}
            </Button>
          )}
        </div>
      </div>
    </div>
  )
}

function Preview({ news }: { news: NewVersion }) {
  const boxId = useId()
  const [isOpen, setIsOpen] = useState(false)
  // The application's own note for this version is used when the host sent no notes; with neither,
  // there is nothing to unfold and the toggle is left out.
  const note = findReleaseNote(news.version)
  if (!news.notes && !note) return null
  const Chevron = isOpen ? ChevronUp : ChevronDown
  // The box stays in the document while folded, so the id in `aria-controls` still points to an
  // element.
  return (
    <div className="mt-2">
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={boxId}
        className="flex items-center gap-1 font-semibold text-accent-ink text-small hover:underline"
        onClick={() => setIsOpen(!isOpen)}
      >
        변경내역 {isOpen ? '접기' : '미리 보기'}
        <Chevron size={14} />
      </button>
      <div id={boxId} hidden={!isOpen} className="mt-2 max-h-50 overflow-y-auto rounded-8 bg-sunken p-3 text-small">
        {news.notes ? <div className="whitespace-pre-wrap">{news.notes}</div> : note && <ReleaseNoteText note={note} />}
      </div>
    </div>
  )
}

/** Answers whether the application is about to restart. Where the host can't install, the download page opens. */
async function installOrOpenPage(): Promise<boolean> {
  const { ok, asksPassword } = await requestInstall()
  // The page is opened only when neither the install nor the password dialog went ahead; opening
  // it beside the dialog would offer two ways at once. A failed lookup gives undefined, and
  // `openReleasePage` then uses the default page.
  if (!ok && !asksPassword) openReleasePage(await findManualDownload())
  return ok
}
