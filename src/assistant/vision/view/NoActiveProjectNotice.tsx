import { Plus } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { keepClearOfCorner } from '~/foundation/toast/corner'

/** In the corner, while there is no project to work on, or only archived ones. */
export function NoActiveProjectNotice({ onNewProject }: { onNewProject(): void }) {
  return (
    <div
      ref={keepClearOfCorner}
      role="status"
      className="absolute right-5 bottom-5 z-panel flex items-center gap-3 rounded-12 bg-sheet py-2.5 pr-2.5 pl-4 shadow-3"
    >
      활성 프로젝트가 없습니다.
      <Button icon={<Plus size={14} />} onClick={onNewProject}>
        새로 만들기
      </Button>
    </div>
  )
}
