/*
 * Shows one of two hints: without a project it asks the user to choose or create one, and with a
 * project it asks for an item and says where the agent API is found.
 */
import { Telescope } from 'lucide-react'
import { InlineCode } from '~/foundation/kit/marks/InlineCode'
import { EmptyState } from '~/foundation/kit/states/EmptyState'

/** Stands in for the detail until an item is open. */
export function NothingSelected({ hasProject }: { hasProject: boolean }) {
  if (!hasProject) return <EmptyState icon={<Telescope size={20} />} title="먼저 프로젝트를 선택하거나 생성하세요." />
  return (
    <EmptyState
      icon={<Telescope size={20} />}
      title="항목을 선택하세요"
      description={
        <>
          좌측 목록에서 항목을 클릭하면 상세가 표시됩니다.
          <br />
          Agent API 가 <InlineCode>__visionAgent</InlineCode> 에 설치되어 있습니다.
        </>
      }
    />
  )
}
