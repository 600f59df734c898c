/*
 * Draws the bar on top of a thread: its title, the number of replies and the buttons. The task key
 * and the summary appear when their prop is given; summing up and closing are left to the caller.
 * MuteSwitch reads the app store instead, so the header takes no prop for it.
 */
import { Bell, BellOff, KeyRound, Sparkles, X } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { useAppStore } from '~/foundation/store/app-store'
import { copyThreadTaskKey } from '~/messaging/thread-ai/thread-ai'
import { muteThread } from './mute-thread'

interface ThreadHeaderProps {
  parentId: string
  /**
   * At 0 no number is shown.
   */
  replyCount: number
  /** Where a task key for the thread can be had; null where it cannot. */
  taskKeyChannel: string | null
  /** Left out while there is too little to sum up. */
  onSummarize?(): void
  /**
   * Disables the summary button and turns its icon into a spinner, so that no second run starts
   * from here meanwhile.
   */
  isSummarizing: boolean
  onClose(): void
}

export function ThreadHeader({ parentId, replyCount, taskKeyChannel, onSummarize, isSummarizing, onClose }: ThreadHeaderProps) {
  return (
    <header className="flex h-11 shrink-0 items-center gap-2 border-line border-b pr-3 pl-4 narrow:h-12 narrow:pr-2">
      <h2 className="text-ink text-title">스레드</h2>
      {replyCount > 0 && <span className="text-muted">{replyCount}</span>}
      <div className="ml-auto flex items-center gap-0.5">
        {taskKeyChannel && (
          <IconButton
            label="Claude 작업키 복사"
            {...tooltip('Claude 작업키 복사 (10분 만료) — 처리 결과를 이 스레드에 등록')}
            onClick={() => copyThreadTaskKey(taskKeyChannel, parentId)}
          >
            <KeyRound />
          </IconButton>
        )}
        {onSummarize && (
          <IconButton label="AI 요약" {...tooltip('이 스레드를 AI 로 요약')} disabled={isSummarizing} onClick={onSummarize}>
            {isSummarizing ? <Spinner size={16} /> : <Sparkles />}
          </IconButton>
        )}
        <MuteSwitch parentId={parentId} />
        <IconButton label="닫기" onClick={onClose}>
          <X />
        </IconButton>
      </div>
    </header>
  )
}

function MuteSwitch({ parentId }: { parentId: string }) {
  // A thread not known yet has no entry, and the comparison turns that undefined into false: it
  // shows as not muted until the store learns otherwise.
  const isMuted = useAppStore((state) => state.threadMutedByParent[parentId] === true)
  // muteThread changes the store before the server answers, so the button needs no state of its
  // own. With isMuted true a click asks for false, and the error text names the unmuting that
  // failed.
  const { run: toggle } = useAction(() => muteThread(parentId, !isMuted), {
    overlapping: true,
    errorText: isMuted ? '스레드 음소거 해제 실패: ' : '스레드 음소거 실패: ',
  })
  return (
    <IconButton label={isMuted ? '스레드 음소거 해제' : '스레드 음소거'} active={isMuted} onClick={toggle}>
      {isMuted ? <BellOff /> : <Bell />}
    </IconButton>
  )
}
