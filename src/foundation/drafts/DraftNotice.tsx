import { Button } from '~/foundation/kit/buttons/Button'
import { CopyButton } from '~/foundation/kit/buttons/CopyButton'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { textsOf } from './hand-back'
import type { RecordDraft } from './use-record-draft'

type Overruled = Pick<RecordDraft<object>, 'overruled' | 'endOverruled'>

interface DraftNoticeProps {
  /** The draft of a record, or what stands for one where nobody can overtake a single field. */
  draft: Pick<RecordDraft<object>, 'isRestored' | 'end'> & Partial<Overruled>
  className?: string
}

/** At the top of a record's form: says that it holds changes from before, and gives back what somebody else has overtaken. */
export function DraftNotice({ draft, className }: DraftNoticeProps) {
  const overtaken = textsOf(draft.overruled ?? {})
  return (
    <>
      {draft.isRestored && (
        <NoticeStrip
          className={className}
          action={
            <Button size="small" variant="plain" onClick={() => draft.end()}>
              변경 버리기
            </Button>
          }
        >
          저장하지 않은 변경이 있습니다
        </NoticeStrip>
      )}
      {overtaken && (
        <NoticeStrip
          level="warn"
          className={className}
          title="그사이 다른 사람이 같은 항목을 바꿨습니다"
          action={
            <>
              <CopyButton text={overtaken} variant="plain" />
              <Button size="small" variant="plain" onClick={draft.endOverruled}>
                닫기
              </Button>
            </>
          }
        >
          <p className="line-clamp-3 whitespace-pre-wrap break-words">입력하던 내용: {overtaken}</p>
        </NoticeStrip>
      )}
    </>
  )
}
