import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { Button } from '~/foundation/kit/buttons/Button'
import { CopyButton } from '~/foundation/kit/buttons/CopyButton'
import { useTypedEarlier } from '~/foundation/kit/layers/typed-text'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { textsOf } from './hand-back'
import type { LeftDraft } from './use-draft'
import type { RecordDraft } from './use-record-draft'

interface DraftNoticeProps {
  /** The fourth value of `useDraft`, or the draft of a record, in which others can overtake a single field. */
  draft: LeftDraft & Partial<Pick<RecordDraft<object>, 'overruled' | 'endOverruled'>>
  className?: string
}

/** At the top of a form: says that it holds changes from before, and gives back what somebody else has overtaken. */
export function DraftNotice({ draft, className }: DraftNoticeProps) {
  const texts = useKitTexts()
  useTypedEarlier(draft.isRestored)
  const overtaken = textsOf(draft.overruled ?? {})
  return (
    <>
      {draft.isRestored && (
        <NoticeStrip
          className={className}
          action={
            <Button size="small" variant="plain" onClick={() => draft.end()}>
              {texts.dropChanges}
            </Button>
          }
        >
          {texts.unsavedChanges}
        </NoticeStrip>
      )}
      {overtaken && (
        <NoticeStrip
          level="warn"
          className={className}
          title={texts.overtaken}
          action={
            <>
              <CopyButton text={overtaken} variant="plain" />
              <Button size="small" variant="plain" onClick={draft.endOverruled}>
                {texts.close}
              </Button>
            </>
          }
        >
          <p className="line-clamp-3 whitespace-pre-wrap break-words">
            {texts.typedText}: {overtaken}
          </p>
        </NoticeStrip>
      )}
    </>
  )
}
