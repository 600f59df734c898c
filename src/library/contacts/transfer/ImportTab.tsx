/*
 * Brings contacts into an address book, either from a vCard or CSV file or from scanned business
 * cards. A file takes two steps: picking it reads its text and sends it as a dry run, whose counts
 * are shown as a preview, and the button in that preview sends the same text again for real. The
 * cards have no preview and are copied at once. Both ways end in the same finishing step, and
 * while one action is busy the file picker and the action buttons are disabled.
 */
import { FileUp, IdCard } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { chooseFiles } from '~/foundation/files/choose-files'
import { Button } from '~/foundation/kit/buttons/Button'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import type { ContactScope } from '~/platform/bridge/namespaces/mail'
import type { ContactImport } from '~/platform/bridge/tool-records/contacts'
import { scopeChoices } from '../display'
import { failsWith, type Notify } from '../notices'
import { importBusinessCardContacts, importContactFile } from '../service'
import { readText } from './read-text'

/**
 * Goes through two stages: first only the name, which labels the button while the file is being
 * analysed, then also `read`, which makes the preview appear.
 */
interface PickedFile {
  name: string
  /** Once the server has looked at it. */
  read?: { text: string; preview: ContactImport }
}

const changeCounts = ({ created, updated }: ContactImport) => `신규 ${created} · 갱신 ${updated}`
/**
 * Used for the preview and the final strip, while the brief notices leave out the skipped ones.
 * With 3 created, 1 updated and 2 skipped it gives "신규 3 · 갱신 1 · 건너뜀 2".
 */
const allCounts = (result: ContactImport) => `${changeCounts(result)} · 건너뜀 ${result.skipped}`

export function ImportTab({ onChanged, notify }: { onChanged(): void; notify: Notify }) {
  const [scope, setScope] = useState<ContactScope>('personal')
  const [picked, setPicked] = useState<PickedFile | null>(null)
  const [done, setDone] = useState<ContactImport | null>(null)

  // Shared end of both real imports. `onChanged` tells the owner that the book has new contents,
  // so a dry run must not come through here.
  function finish(result: ContactImport, notice: string) {
    setDone(result)
    onChanged()
    notify(notice, 'success')
  }
  const dryRun = useAction(
    async (file: File) => {
      // The result of an earlier import goes first, or it would stand beside the preview of a new
      // file as if it belonged to it.
      setDone(null)
      // Setting the name without `read` also removes the preview of a file picked before, so its
      // text can't be imported while this one is analysed.
      setPicked({ name: file.name })
      const text = await readText(file)
      // The decoded text is kept with its preview, so the real run needs neither the file nor a
      // second decoding.
      setPicked({ name: file.name, read: { text, preview: await importContactFile(text, scope, { dryRun: true }) } })
    },
    failsWith(notify, '파일 분석 실패: '),
  )
  const realRun = useAction(
    async (text: string) => {
      // An empty file ends here, before any request is made.
      if (!text) return
      const result = await importContactFile(text, scope, { dryRun: false })
      // Takes the preview away together with its button, so the same text isn't imported twice. A
      // failed import never gets here and keeps the preview for another try.
      setPicked(null)
      finish(result, `가져오기 완료 — ${changeCounts(result)}`)
    },
    failsWith(notify, '가져오기 실패: '),
  )
  const copyCards = useAction(
    async () => {
      // A falsy result means there were no cards to copy. It is told as information and leaves
      // `done` and the book's owner alone.
      const result = await importBusinessCardContacts(scope)
      if (result) finish(result, `명함 ${result.parsed}건 — ${changeCounts(result)}`)
      else notify('가져올 명함 데이터가 없습니다', 'info')
    },
    failsWith(notify, '명함 가져오기 실패: '),
  )
  async function pick() {
    // With nothing chosen the list is empty and `file` is undefined, so whatever was picked before
    // stays.
    const [file] = await chooseFiles({ accept: '.vcf,.csv,text/vcard,text/csv' })
    // When `run` doesn't report success the name is cleared again, since without a preview it
    // would look like a file ready to import.
    if (file && !(await dryRun.run(file))) setPicked(null)
  }

  const isBusy = dryRun.isBusy || realRun.isBusy || copyCards.isBusy
  const read = picked?.read
  return (
    <div className="flex flex-col gap-3">
      <FieldGroup label="가져올 위치">
        <SegmentedTabs label="가져올 위치" items={scopeChoices} selected={scope} onSelect={setScope} />
      </FieldGroup>
      <button
        type="button"
        disabled={isBusy}
        onClick={pick}
        className="flex flex-col items-center gap-1 rounded-8 border border-line-strong border-dashed px-4 py-6 enabled:hover:bg-hover"
      >
        <FileUp size={20} className="mb-1 text-accent" />
        <span className="max-w-full truncate font-medium text-ink">{picked?.name ?? 'vCard(.vcf) 또는 CSV 파일 선택'}</span>
        <span className="text-muted text-small">Google 주소록 · Outlook · 스마트폰 연락처 내보내기 파일 지원</span>
      </button>
      {isBusy && (
        <p role="status" className="flex items-center gap-2 text-muted">
          <Spinner /> 처리 중…
        </p>
      )}
      {read && (
        <NoticeStrip
          title={`미리보기 — ${read.preview.format === 'vcard' ? 'vCard' : 'CSV'} · ${read.preview.parsed}건 인식`}
          action={
            <Button variant="primary" size="small" disabled={isBusy} onClick={() => realRun.run(read.text)}>
              가져오기 실행
            </Button>
          }
        >
          {allCounts(read.preview)}
        </NoticeStrip>
      )}
      {done && <NoticeStrip level="success">완료 — {allCounts(done)}</NoticeStrip>}
      <div className="border-line border-t pt-3">
        <Button variant="secondary" icon={<IdCard size={14} />} disabled={isBusy} onClick={() => copyCards.run()}>
          명함 스캔 데이터 가져오기
        </Button>
        <p className="mt-1.5 text-muted text-small">'명함 스캔' 플러그인으로 등록한 연락처를 주소록으로 복사합니다</p>
      </div>
    </div>
  )
}
