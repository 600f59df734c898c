import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { ReviewSection } from './ReviewSection'

interface ReviewTextSectionProps {
  title: string
  /** What the server holds. The text being written begins as this, and is its own from then on. */
  stored: string | null
  canEdit: boolean
  /** Whether the server takes written reviews at all. */
  enabled: boolean
  isSaving: boolean
  onSave(text: string): void
}

export function ReviewTextSection({ title, stored, canEdit, enabled, isSaving, onSave }: ReviewTextSectionProps) {
  const [text, setText] = useState(stored ?? '')
  if (!canEdit || !enabled) {
    return (
      <ReviewSection title={title}>
        {stored ? (
          <p className="whitespace-pre-wrap text-body">{stored}</p>
        ) : (
          <p className="text-muted">{enabled ? '작성된 내용이 없습니다.' : '텍스트 평가 비활성(서버 키 미설정).'}</p>
        )}
      </ReviewSection>
    )
  }
  return (
    <ReviewSection
      title={title}
      actions={
        <Button size="small" busy={isSaving} onClick={() => onSave(text)}>
          저장
        </Button>
      }
    >
      <TextArea aria-label={title} placeholder={`${title}을 입력…`} value={text} onChange={(event) => setText(event.target.value)} />
    </ReviewSection>
  )
}
