/*
 * Shows a hint while no contact is on display. If there are cards it asks the user to choose one,
 * and otherwise it explains how to add the first and offers buttons that call the handlers in
 * `add`.
 */
import { ClipboardPaste, IdCard, ImagePlus, Type } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { WaysToAdd } from './CardListPane'

export function CardEmptyState({ hasCards, add }: { hasCards: boolean; add: WaysToAdd }) {
  const icon = <IdCard size={20} />
  if (hasCards)
    return <EmptyState icon={icon} title="좌측에서 연락처를 선택하세요" description="이름/회사를 클릭하면 우측에 상세 정보가 표시됩니다." />
  // Of the ways to add, `fromPhone` has no button here. The last line also promises pasting by key
  // and dropping files, which this component does not handle itself, so that text has to change
  // together with the view's behaviour.
  return (
    <EmptyState
      icon={icon}
      title="연락처를 등록해보세요"
      description="“에이닷 전화 연락처 공유” 같은 텍스트를 그대로 붙여넣으면 이름·전화·이메일·회사를 자동으로 인식해 등록합니다. 명함 이미지도 OCR 로 인식할 수 있어요. 저장된 연락처는 조직 동료들과 자동 공유됩니다."
      action={
        <>
          <div className="flex flex-wrap justify-center gap-2">
            <Button variant="primary" icon={<Type size={14} />} onClick={add.fromText}>
              텍스트로 추가
            </Button>
            <Button icon={<ImagePlus size={14} />} onClick={add.fromFiles}>
              명함 이미지
            </Button>
            <Button icon={<ClipboardPaste size={14} />} onClick={add.fromClipboard}>
              이미지 붙여넣기
            </Button>
          </div>
          <p className="text-muted text-small">또는 텍스트·이미지를 ⌘V 로 붙여넣기 · 파일을 화면에 드래그 앤 드롭</p>
        </>
      }
    />
  )
}
