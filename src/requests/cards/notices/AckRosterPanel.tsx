/*
 * Shows in a modal how far the signing of a notice has come, with the people split into lists by
 * where they stand. The lists are drawn from the `detail` that the caller hands in, and the panel
 * keeps no copy. Those who may manage the request also get a footer whose actions call the server:
 * remind, close, and save the ledger as PDF or CSV. After a close the caller is told first, and
 * then the panel shuts.
 */
import { BellRing, Download, ListChecks, Lock } from 'lucide-react'
import { Children, type ReactNode } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { saveBytesFile, saveTextFile } from '~/foundation/files/save-file'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { ScriptGoneError } from '~/foundation/on-demand/prefetch-chunks'
import { toast } from '~/foundation/toast/toast'
import type { AckRequestDetail } from '~/platform/bridge/tool-records/request-cards'
import { exclusionText } from '../labels'
import { getAckRequest } from '../service'
import { AckRosterRow, NotAskedRow } from './AckRosterRow'
import { splitRoster } from './signatures'

interface AckRosterPanelProps {
  requestId: string
  detail: AckRequestDetail
  onClose(): void
  /** The request was closed. */
  onChange(): void
}

/** Who has signed a notice and who has not. */
export function AckRosterPanel(props: AckRosterPanelProps) {
  const { detail, onClose } = props
  // The split goes by valid signatures before anything else. Whoever signed the present text and
  // then left stays under `signed`, and whoever signed an older text and is still here is
  // `unsigned`.
  const { signed, unsigned, released } = splitRoster(detail.roster)
  // For others than managers the list is emptied here, which also removes its section below.
  const excluded = detail.can_manage ? detail.excluded : []
  return (
    <Modal
      open
      size={480}
      onClose={onClose}
      icon={<ListChecks size={18} />}
      title={`확인 현황 — ${detail.title}`}
      bodyClassName="flex flex-col"
      footer={detail.can_manage && <ManagerActions {...props} canRemind={unsigned.length > 0} />}
    >
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: nothing in the lists takes the focus, and the keyboard is to scroll them */}
      <section aria-label="서명 명단" tabIndex={0} className="flex max-h-vh-60 flex-col gap-4 overflow-y-auto -outline-offset-2">
        <PeopleList title="서명" tone="text-emerald-700">
          {signed.map(({ tag, acked_at }) => (
            <AckRosterRow key={tag} tag={tag} signed signedAt={acked_at} />
          ))}
        </PeopleList>
        {unsigned.length > 0 && (
          <PeopleList title="미서명" tone="text-amber-700">
            {unsigned.map(({ tag }) => (
              <AckRosterRow key={tag} tag={tag} signed={false} signedAt={null} />
            ))}
          </PeopleList>
        )}
        {released.length > 0 && (
          <PeopleList title="대상 해제(퇴사)">
            {released.map(({ tag, name }) => (
              <NotAskedRow key={tag} tag={tag} name={name} reason="퇴사" />
            ))}
          </PeopleList>
        )}
        {excluded.length > 0 && (
          <PeopleList title="대상 제외">
            {excluded.map((person) => (
              <NotAskedRow key={person.user_tag} tag={person.user_tag} name={person.user_name} reason={exclusionText(person)} />
            ))}
          </PeopleList>
        )}
      </section>
    </Modal>
  )
}

/**
 * The number beside the title is counted from the rows themselves, so three rows show 3 and can't
 * differ from the list. The signed list is drawn even when it is empty, and then shows 0.
 */
function PeopleList({ title, tone = 'text-muted', children }: { title: string; tone?: string; children: ReactNode }) {
  return (
    <div>
      <h3 className={`mb-1 font-semibold text-small ${tone}`}>
        {title} {Children.count(children)}
      </h3>
      <ul aria-label={title}>{children}</ul>
    </div>
  )
}

/** The ledger is evidence under the time of its issue, so it is drawn from what the server knows now. */
async function saveLedgerPdf(requestId: string): Promise<void> {
  // The fetch and the loading of the drawing code run side by side, and if either fails no file is
  // saved. The import stands here so that the code is loaded when somebody wants a PDF, not with
  // the panel.
  const [detail, { buildSignLedgerPdf }] = await Promise.all([getAckRequest(requestId), import('../ledger/sign-ledger-pdf')])
  saveBytesFile(`서명대장-${detail.title}.pdf`, await buildSignLedgerPdf(detail), 'application/pdf')
}

/**
 * Each action has its own busy state. Reminding and closing disable one another, since a reminder
 * makes little sense for a request that is just being closed, while the two exports can run beside
 * them. `canRemind` is false when nobody is left to sign.
 */
function ManagerActions({ requestId, detail, canRemind, onClose, onChange }: AckRosterPanelProps & { canRemind: boolean }) {
  const remind = useAction(
    async () => {
      // The count comes from the server's answer, as the list on the screen may be older than the
      // reminder.
      const { reminded } = await api.ackRequests.remind(requestId)
      toast(`미서명 ${reminded}명에게 재확인을 요청했습니다`, 'success')
    },
    { errorText: () => '재촉에 실패했습니다' },
  )
  const closeRequest = useAction(
    async () => {
      await api.ackRequests.close(requestId)
      // Reached once the server has closed the request. On a failure neither callback runs, so the
      // panel stays open and the button can be pressed again.
      onChange()
      onClose()
    },
    { errorText: () => '마감에 실패했습니다' },
  )
  // Saving can fail because the script loaded by `saveLedgerPdf` is gone. That error brings its
  // own message for the user, and other failures get the general one.
  const savePdf = useAction(() => saveLedgerPdf(requestId), {
    errorText: (failure) => (failure instanceof ScriptGoneError ? failure.message : 'PDF 생성에 실패했습니다'),
  })
  // The export is awaited before `saveTextFile` is called, so a failed export leaves no empty file
  // behind.
  const saveCsv = useAction(async () => saveTextFile(`서명대장-${detail.title}.csv`, await api.ackRequests.exportCsv(requestId)), {
    errorText: () => '내보내기에 실패했습니다',
  })

  return (
    <div className="flex flex-1 flex-wrap gap-2 narrow:*:grow">
      <Button {...tooltip('서명대장 PDF(증빙)')} icon={<Download size={14} />} busy={savePdf.isBusy} onClick={() => void savePdf.run()}>
        PDF
      </Button>
      <Button {...tooltip('서명대장 CSV(데이터)')} icon={<Download size={14} />} busy={saveCsv.isBusy} onClick={() => void saveCsv.run()}>
        CSV
      </Button>
      {detail.status === 'open' && (
        <Button
          variant="warning"
          icon={<Lock size={14} />}
          busy={closeRequest.isBusy}
          disabled={remind.isBusy}
          onClick={() => void closeRequest.run()}
        >
          마감
        </Button>
      )}
      <Button
        variant="primary"
        className="ml-auto"
        icon={<BellRing size={14} />}
        busy={remind.isBusy}
        disabled={!canRemind || closeRequest.isBusy}
        onClick={() => void remind.run()}
      >
        미서명자 재촉
      </Button>
    </div>
  )
}
