import { ArrowLeft } from 'lucide-react'
import { type ReactNode, use } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { DetailPlace } from '~/foundation/kit/page/ListDetail'
import { CardDetail } from './detail/CardDetail'
import { CardCropEditor } from './editor/CardCropEditor'
import { CardEmptyState } from './list/CardEmptyState'
import type { WaysToAdd } from './list/CardListPane'
import type { CardEditorState, CardSession } from './session/card-session'
import { autoCropCard, openCardEditor, runCardOcr, saveEditedCard } from './session/editing'
import { removeCard } from './session/removing'
import type { BusinessCard } from './storage/card'

/* What stands beside the list, each under its own header. */

export function OverviewContent({ total, add }: { total: number; add: WaysToAdd }) {
  return (
    <ContentFrame title="연락처 관리" note={`조직 공유 · ${total}개`}>
      <CardEmptyState hasCards={total > 0} add={add} />
    </ContentFrame>
  )
}

export function DetailContent({ session, card }: { session: CardSession; card: BusinessCard }) {
  const place = use(DetailPlace)
  const back = place?.coversList && (
    <IconButton label="목록으로" onClick={place.onClose}>
      <ArrowLeft />
    </IconButton>
  )
  const title = (
    <>
      {card.name ?? card.name_en ?? '연락처 상세'}
      {card.company && <span className="font-normal text-muted"> · {card.company}</span>}
    </>
  )
  return (
    <ContentFrame start={back} title={title}>
      <CardDetail
        key={card.id}
        context={session.context}
        card={card}
        onEdit={() => void openCardEditor(session, card)}
        onDelete={() => void removeCard(session, card)}
        onAutoCrop={() => autoCropCard(session, card)}
      />
    </ContentFrame>
  )
}

export function EditorContent({ session, editor, busy }: { session: CardSession; editor: CardEditorState; busy: boolean }) {
  const { img, existingId } = editor
  const cancel = (
    <Button variant="plain" size="small" disabled={busy} onClick={session.cancelEditor}>
      취소
    </Button>
  )
  const hint = <span className="@max-md:hidden">4 모서리 드래그로 영역 조정</span>
  return (
    <ContentFrame start={cancel} title={existingId === undefined ? '새 명함 등록' : '명함 편집'} note={hint}>
      <CardCropEditor
        editor={editor}
        busy={busy}
        onChange={(change) => session.changeEditor(img, change)}
        onRecognise={() => void runCardOcr(session)}
        onSave={() => void saveEditedCard(session)}
        onCancel={session.cancelEditor}
      />
    </ContentFrame>
  )
}

interface ContentFrameProps {
  start?: ReactNode
  title: ReactNode
  /** At the right end. */
  note?: ReactNode
  children: ReactNode
}

function ContentFrame({ start, title, note, children }: ContentFrameProps) {
  return (
    <div className="@container flex min-h-0 flex-1 flex-col">
      <div className="flex h-11 shrink-0 items-center gap-2 border-line border-b px-4">
        {start}
        <h2 className="min-w-0 flex-1 truncate font-semibold text-ink">{title}</h2>
        {note && <p className="shrink-0 text-muted text-small">{note}</p>}
      </div>
      <div className="min-h-0 flex-1">{children}</div>
    </div>
  )
}
