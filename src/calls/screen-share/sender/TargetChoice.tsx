/*
 * Lets the user pick a share mode and the meeting rooms that go with it. Which tabs are offered
 * depends on whether the conversation has somebody in it and whether a room is online. Below the
 * tabs comes the explanation or the room list of the chosen mode: 'display' takes one room by
 * radio button, 'broadcast' several by checkbox. Nothing is stored here; the mode and both room
 * selections live with the parent.
 */
import { MessagesSquare, Presentation, Tv } from 'lucide-react'
import type { ReactNode } from 'react'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { RadioGroup } from '~/foundation/kit/choices/RadioGroup'
import { toggled } from '~/foundation/kit/choices/toggled'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import type { ScreenShareBridge } from '~/platform/bridge/namespaces/desktop/calls'
import { conversationLabel, isWithSomebody, type ShareConversation } from '../sharing/conversation'
import type { ShareMode } from '../sharing/screen-share'

/**
 * Taken from what listDisplays resolves to, one element of its `displays` array, so it follows the
 * bridge without a second declaration.
 */
type Display = Awaited<ReturnType<ScreenShareBridge['listDisplays']>>['displays'][number]

interface TargetChoiceProps {
  conversation: ShareConversation
  /** The meeting rooms whose screens are on. */
  displays: Display[]
  /** Stands in place of them when they could not be read. */
  displaysFailure: ReactNode
  mode: ShareMode
  onMode(mode: ShareMode): void
  /**
   * The device id for 'display' mode; undefined when there is no room to choose.
   */
  castDisplay: string | undefined
  onCastDisplay(id: string): void
  /**
   * The device ids ticked in 'broadcast' mode, kept apart from castDisplay so that the two modes
   * do not disturb each other.
   */
  broadcastDisplays: readonly string[]
  onBroadcastDisplays(ids: readonly string[]): void
}

/** Who is to see the screen. */
export function TargetChoice({ conversation, displays, displaysFailure, mode, onMode, ...rooms }: TargetChoiceProps) {
  // With nobody in the conversation the rooms are the only audience, so 'broadcast' gets another
  // label and the room list another heading.
  const hasConversation = isWithSomebody(conversation)
  const target = conversationLabel(conversation)
  // 'display' is offered even without rooms, so at least one tab remains and its text can tell how
  // to bring a room online. 'broadcast' needs a conversation or a room, as otherwise nobody could
  // watch.
  const modes: { key: ShareMode; label: string; icon: ReactNode; isOffered: boolean }[] = [
    { key: 'conversation', label: `${target} 에 공유`, icon: <MessagesSquare size={14} />, isOffered: hasConversation },
    {
      key: 'broadcast',
      label: hasConversation ? '라이브 발표' : '회의실로 송출',
      icon: <Presentation size={14} />,
      isOffered: hasConversation || displays.length > 0,
    },
    { key: 'display', label: '회의실 화면', icon: <Tv size={14} />, isOffered: true },
  ]
  // The parent passes `false` as displaysFailure when the rooms could be read, so `||` falls
  // through to the text for an empty list. A failure replaces that text, but does not hide rooms
  // that are already listed.
  return (
    <div className="flex flex-col items-start gap-2.5">
      <SegmentedTabs size="md" label="공유 대상" items={modes.filter(({ isOffered }) => isOffered)} selected={mode} onSelect={onMode} />
      {mode === 'conversation' && (
        <Explanation>
          <b>{target}</b> 에 공유 카드를 보냅니다. 받는 사람이 카드의 <b>[보기]</b>를 누르면 새 창에 내 화면이 뜨고, 그 동안 대화는 계속할
          수 있어요.
        </Explanation>
      )}
      {mode === 'broadcast' && hasConversation && (
        <Explanation>
          <b>{target}</b> 에 <b>라이브 발표</b> 카드를 보냅니다. 많은 인원이 동시에 봐도 내 업로드는 1개로 유지돼요(미디어 서버가 중계).
          받는 사람이 <b>[보기]</b>를 누르면 바로 시청합니다.
        </Explanation>
      )}
      {mode === 'broadcast' && (
        <fieldset>
          <legend className="mb-1 font-medium text-small text-soft">
            {hasConversation ? '이 회의실에도 표시 (선택)' : '송출할 회의실'}
          </legend>
          {displays.length === 0 && (displaysFailure || <Explanation>온라인 회의실 화면이 없습니다.</Explanation>)}
          {displays.map((display) => (
            <Checkbox
              key={display.device_id}
              className="flex py-1"
              label={<DisplayName display={display} />}
              checked={rooms.broadcastDisplays.includes(display.device_id)}
              onChange={() => rooms.onBroadcastDisplays(toggled(rooms.broadcastDisplays, display.device_id))}
            />
          ))}
        </fieldset>
      )}
      {mode === 'display' &&
        displays.length === 0 &&
        (displaysFailure || <Explanation>온라인 회의실 화면이 없습니다. 회의실 PC 에서 디스플레이 모드를 켜세요.</Explanation>)}
      {mode === 'display' && displays.length > 0 && (
        <RadioGroup
          aria-label="회의실 화면"
          options={displays.map((display) => ({ value: display.device_id, label: <DisplayName display={display} /> }))}
          value={rooms.castDisplay ?? null}
          onChange={rooms.onCastDisplay}
        />
      )}
    </div>
  )
}

const Explanation = ({ children }: { children: ReactNode }) => <p className="text-muted text-small">{children}</p>

/**
 * `||` also skips an empty label: '' with the name 'Lobby' shows 'Lobby'.
 */
function DisplayName({ display: { room_label, display_name } }: { display: Display }) {
  return (
    <span className="inline-flex items-center gap-2">
      <StatusDot tone="emerald" />
      {room_label || display_name || '회의실 화면'}
    </span>
  )
}
