/*
 * Shows a folded strip with the number of notices waiting for a signature, and unfolds it into a
 * list. A press on a row reads that notice afresh through noticeToSign and hands the detail up to
 * the outer component, which then shows the signing dialog. The list isn't edited here after a
 * signature: the dialog sends noticeChanged, usePendingSignNotices loads again, and the strip goes
 * once the list is empty.
 */
import { ChevronDown, FilePen, PenLine } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { classes } from '~/foundation/kit/classes'
import { useEscape } from '~/foundation/kit/layers/keys'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { AckRequestDetail, PendingSignNotice } from '~/platform/bridge/tool-records/request-cards'
import { noticeOriginText, noticeToSign, usePendingSignNotices } from './pending-notices'

const SignNoticeDialog = onDemand(async () => (await import('./SignNoticeDialog')).SignNoticeDialog, 'dialog')

/** Floats over the main window for as long as the user has notices to sign. */
export function PendingSignNoticesBanner() {
  // Until the first load has answered there is no data, and the empty default keeps the strip from
  // showing.
  const { data: notices = [] } = usePendingSignNotices()
  // Held here and not in Banner, which unmounts as soon as the list is empty. A poll that drops
  // the last notice would otherwise take an open dialog down with it.
  const [signing, setSigning] = useState<AckRequestDetail | null>(null)
  const close = () => setSigning(null)
  return (
    <>
      {notices.length > 0 && <Banner notices={notices} onOpen={setSigning} />}
      {signing && <SignNoticeDialog detail={signing} onClose={close} onSigned={close} />}
    </>
  )
}

/** The narrow layout has no title bar to float over, and its header must stay in reach: it moves down. */
function reserveRoom(): () => void {
  // A plain flag on the root element, not a count: the returned cleanup clears it whoever else may
  // have set it. That works as long as one Banner is mounted at a time.
  document.documentElement.toggleAttribute('data-top-banner', true)
  return () => document.documentElement.removeAttribute('data-top-banner')
}

function Banner({ notices, onOpen }: { notices: PendingSignNotice[]; onOpen(detail: AckRequestDetail): void }) {
  const [isUnfolded, setUnfolded] = useState(false)
  const fold = () => setUnfolded(false)
  // Escape is tied to the unfolded state, and does the same as a click on the backdrop.
  useEscape(isUnfolded, fold)
  useEffect(reserveRoom, [])
  const open = useAction(async (id: string) => {
    const detail = await noticeToSign(id)
    // A notice that couldn't be read comes back as null. The list then stays unfolded and no
    // dialog opens, so another row can be pressed right away.
    if (!detail) return
    // Folds only once there is something to open, so that the backdrop and the list don't remain
    // under the dialog.
    fold()
    onOpen(detail)
  })

  return (
    <>
      {isUnfolded && <div aria-hidden="true" className="fixed inset-0 z-panel animate-fade-in bg-press" onClick={fold} />}
      <section
        aria-label="서명이 필요한 공지"
        className="fixed inset-x-0 top-[env(safe-area-inset-top,0px)] z-panel mt-0.5 mx-auto w-[min(460px,92%)] animate-fade-in rounded-12 bg-sheet shadow-3 [-webkit-app-region:no-drag] narrow:mt-1"
      >
        <button
          type="button"
          aria-expanded={isUnfolded}
          onClick={() => setUnfolded(!isUnfolded)}
          className={classes(
            'flex h-8 w-full items-center gap-2.5 bg-accent px-3.5 text-white transition-colors hover:bg-accent-hover narrow:h-11',
            isUnfolded ? 'rounded-t-12' : 'rounded-12',
          )}
        >
          <span className="relative shrink-0">
            <FilePen size={16} />
            <span className="absolute -top-0.5 -right-1 size-1.5 animate-pulse rounded-full bg-amber-200" />
          </span>
          <span className="min-w-0 flex-1 truncate text-left">
            확인·서명이 필요한 공지 <b>{notices.length}</b>건
          </span>
          <span className="flex shrink-0 items-center gap-1 font-semibold text-small">
            확인하기 <ChevronDown size={14} className={classes('transition-transform', isUnfolded && 'rotate-180')} />
          </span>
        </button>
        {isUnfolded && (
          <ul className="max-h-vh-50 overflow-y-auto py-1.5">
            {notices.map((notice) => (
              <li key={notice.id}>
                <ListRow
                  twoLines
                  startElement={<FilePen size={16} className="shrink-0 text-faint" />}
                  title={<span className="font-semibold text-ink">{notice.title}</span>}
                  metaElements={[noticeOriginText(notice)]}
                  endElement={
                    <span className="flex shrink-0 items-center gap-1.5 font-semibold text-accent-ink text-small">
                      <PenLine size={14} /> 서명
                    </span>
                  }
                  onClick={() => void open.run(notice.id)}
                />
              </li>
            ))}
          </ul>
        )}
      </section>
    </>
  )
}
