/*
 * Explains the ways of sharing a screen before the sender window opens, and lets the user turn the
 * explanation off. Each opening reads the stored choice into the checkbox again and asks for the
 * recording permission. Starting stores the checkbox, calls onStart and closes; cancelling only
 * closes. A refused permission adds a warning with a way to the system settings, but does not hold
 * back the start button.
 */
import { Check, MessagesSquare, MonitorUp, Presentation, Tv } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { checkScreenPermission, openScreenPermissionSettings } from '~/calls/screen-share/screen-capture'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { isScreenShareIntroDismissed, setScreenShareIntroDismissed } from './screen-share-intro'

/**
 * The names serve as React keys in the list below, so each has to be unique.
 */
const screenShareModes = [
  {
    name: '대화에 공유',
    detail: '이 대화에 카드가 올라가고, 카드를 누른 사람만 봅니다. 소수 인원에 적합합니다.',
    icon: <MessagesSquare size={18} />,
  },
  {
    name: '라이브 발표',
    detail: '많은 인원이 동시에 볼 때. 미디어 서버가 시청자에 맞춰 화질을 자동 조절합니다.',
    icon: <Presentation size={18} />,
  },
  {
    name: '회의실 화면',
    detail: '등록된 회의실 디스플레이로 바로 송출합니다. 회의실 쪽 조작이 필요 없습니다.',
    icon: <Tv size={18} />,
  },
]

/**
 * Each text is its own React key, so no two may be alike.
 */
const screenShareNotes = [
  '고른 화면·창 하나만 전송됩니다. 다른 창은 상대에게 보이지 않습니다.',
  '공유를 시작하면 컨트롤 바가 작게 줄어듭니다. 언제든 중지를 누르면 즉시 끝납니다.',
  '공유 중에도 대화는 그대로 이어집니다.',
]

interface ScreenShareIntroDialogProps {
  open: boolean
  onClose(): void
  /**
   * Called after the checkbox was stored and before onClose.
   */
  onStart(): void
  /** Who will see the screen. */
  targetLabel: string
}

/** Explains once how a screen is shared. */
export function ScreenShareIntroDialog({ open, onClose, onStart, targetLabel }: ScreenShareIntroDialogProps) {
  // The function itself is passed, so storage is read once at mounting and not at each render.
  const [isDismissed, setDismissed] = useState(isScreenShareIntroDismissed)
  const [wasOpen, setWasOpen] = useState(open)
  // Sets state during render, which React permits for a component's own state behind a condition.
  // setWasOpen makes the two equal for the next pass; without it the render would repeat without
  // end.
  if (open !== wasOpen) {
    setWasOpen(open)
    // The dialog can stay mounted between openings, so a tick left behind by cancelling is
    // replaced here with what is stored. Closing does not touch the checkbox.
    if (open) setDismissed(isScreenShareIntroDismissed())
  }
  const isForbidden = useIsRecordingForbidden(open)
  const start = () => {
    // The only place where the choice is stored, and it is stored either way: an unticked box is
    // written as false.
    setScreenShareIntroDismissed(isDismissed)
    onStart()
    onClose()
  }
  return (
    <Modal
      open={open}
      onClose={onClose}
      size="lg"
      icon={<MonitorUp size={18} />}
      title="화면 공유"
      description={`내 화면을 ${targetLabel}에 실시간으로 보여줍니다. 시작 전에 어떻게 전달되는지 확인하세요.`}
      footer={
        <>
          <Checkbox checked={isDismissed} onChange={setDismissed} label="다시 보지 않기" className="mr-auto text-soft" />
          <Button onClick={onClose}>취소</Button>
          <Button variant="primary" onClick={start}>
            화면 공유 시작
          </Button>
        </>
      }
    >
      <Heading>공유 방식</Heading>
      <ul className="mt-2 flex flex-col gap-3">
        {screenShareModes.map(({ name, detail, icon }) => (
          <li key={name} className="flex gap-3">
            <span className="grid size-9 shrink-0 place-items-center rounded-8 bg-indigo-50 text-indigo-600">{icon}</span>
            <div>
              <p className="font-semibold text-ink">{name}</p>
              <p className="text-soft text-small">{detail}</p>
            </div>
          </li>
        ))}
      </ul>
      <p className="mt-3 text-muted text-small">다음 화면에서 공유할 화면·창과 방식을 고릅니다.</p>
      <Heading className="mt-5">알아두기</Heading>
      <ul className="mt-2 flex flex-col gap-1.5">
        {screenShareNotes.map((note) => (
          <li key={note} className="flex gap-2 text-soft">
            <Check size={14} strokeWidth={2.5} className="mt-0.75 text-emerald-600" />
            {note}
          </li>
        ))}
      </ul>
      {isForbidden && <PermissionWarning />}
    </Modal>
  )
}

/**
 * Without the default, the template would write the word undefined into the class.
 */
function Heading({ className = '', children }: { className?: string; children: ReactNode }) {
  return <h3 className={`font-medium text-small text-soft ${className}`}>{children}</h3>
}

/** Asks the system anew each time the dialog opens; false until it has answered. */
function useIsRecordingForbidden(open: boolean): boolean {
  const { data: status } = useLoad(open ? 'permission' : null, () => checkScreenPermission().catch(() => ''), { keepPrevious: true })
  // Just these two answers bring the warning. While no answer has come, or if the check failed,
  // the dialog shows none.
  return status === 'denied' || status === 'restricted'
}

function PermissionWarning() {
  // The catch ends a failed attempt like a successful one, so useAction gets no error to deal
  // with.
  const { run: openSettings, isBusy: isOpening } = useAction(() => openScreenPermissionSettings().catch(() => undefined))
  return (
    <NoticeStrip
      level="warn"
      title="화면 기록 권한이 꺼져 있습니다"
      className="mt-5"
      action={
        <Button size="small" busy={isOpening} onClick={openSettings}>
          시스템 설정 열기
        </Button>
      }
    >
      이대로 시작하면 상대에게 검은 화면만 갑니다. 시스템 설정에서 Parlora 의 화면 기록을 허용한 뒤 앱을 다시 시작하세요.
    </NoticeStrip>
  )
}
