import { Users } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { ConfirmPopover } from '~/foundation/kit/popups/ConfirmPopover'
import { shortUserTag } from '~/foundation/people/user-tag'

interface ShareBoxProps {
  isShared: boolean
  /** The user is one of those who share it. Only what is theirs can be withdrawn. */
  isMine: boolean
  hasWithdrawn: boolean
  subscribers: string[]
  onShare(): Promise<void>
  onUnshare(): Promise<void>
}

/** What happens when the user leaves the others, or was the last. */
function farewell(count: number) {
  if (count === 1) {
    return {
      title: '내 공유 해제 (마지막 구독자 — 인벤토리 제거)',
      description: '마지막 구독자라 인벤토리에서 사라집니다. 다른 사용자도 더 이상 못 봅니다.',
    }
  }
  return { title: '내 공유 해제', description: `내 구독만 제거합니다. 다른 ${count - 1}명 사용자는 그대로 봅니다.` }
}

/** Whether colleagues know of the device. */
export function ShareBox({ isShared, isMine, hasWithdrawn, subscribers, onShare, onUnshare }: ShareBoxProps) {
  const share = useAction(onShare)
  if (!isShared) {
    return (
      <Button className="w-full" icon={<Users size={14} />} busy={share.isBusy} onClick={() => void share.run()}>
        {share.isBusy ? '공유 중…' : '조직 공유 인벤토리에 등록'}
      </Button>
    )
  }
  return (
    <section aria-label="조직 공유" className="rounded-8 bg-emerald-50 p-3">
      <div className="flex items-start gap-2 text-emerald-700">
        <Users size={16} className="mt-0.5 shrink-0" />
        <div className="min-w-0 flex-1">
          <p className="font-semibold">조직 공유 중 · {subscribers.length}명 구독</p>
          <p className="text-small">
            {hasWithdrawn ? '내 공유 해제됨 · 새 메모는 나만 봅니다' : '메모/모니터링 변경이 자동으로 동기화됩니다'}
          </p>
        </div>
        {isMine && (
          <ConfirmPopover {...farewell(subscribers.length)} placement="top-end" onConfirm={onUnshare}>
            <Button variant="plain" size="small">
              내 공유 해제
            </Button>
          </ConfirmPopover>
        )}
        {hasWithdrawn && (
          <Button variant="plain" size="small" busy={share.isBusy} onClick={() => void share.run()}>
            다시 공유
          </Button>
        )}
      </div>
      {subscribers.length > 1 && (
        <ul aria-label="구독자" className="mt-2 flex flex-wrap gap-1 pl-6">
          {subscribers.map((tag) => (
            <li key={tag} className="rounded-4 bg-sheet px-1.5 text-small text-soft">
              {shortUserTag(tag)}
            </li>
          ))}
        </ul>
      )}
    </section>
  )
}
