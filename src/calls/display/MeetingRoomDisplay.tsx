/*
 * Draws the display of a meeting room: a header with room, channel, clock and connection, the
 * messages below it, a footer with hints and an overlay for what is cast. The channel follows from
 * the settings and the channel list in the store. Its slug starts the loading and also tells the
 * wall which messages to pick from the store. The button and the shortcut for leaving run the same
 * action, which asks first.
 */
import { Hash, Megaphone, Tv, Wifi, WifiOff } from 'lucide-react'
import { useEffect } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { showCurrentConversation } from '~/foundation/conversations/shown-conversation'
import { Button } from '~/foundation/kit/buttons/Button'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { useShortcuts } from '~/foundation/kit/layers/keys'
import { useAppStore } from '~/foundation/store/app-store'
import { saveOwnSettings } from '~/foundation/store/own-settings'
import { isDesktopHost } from '~/platform/bridge/host'
import { DisplayClock } from './DisplayClock'
import { loadWall } from './load-wall'
import { MessageWall } from './MessageWall'
import { PresenterOverlay } from './PresenterOverlay'
import { displayChannel, roomLabel } from './wall'

/**
 * Declining ends it here with the setting untouched. A failed save is thrown on to the action that
 * runs this.
 */
async function leaveDisplayMode(): Promise<void> {
  if (!(await askConfirmation({ title: '디스플레이 모드를 종료하고 개인 모드로 돌아갈까요?', confirmLabel: '종료' }))) return
  await saveOwnSettings({ display_mode: 'personal' })
}

/** A screen on a meeting room's wall: one channel to read from afar, and whatever is cast to the room. */
export function MeetingRoomDisplay() {
  const settings = useAppStore((state) => state.settings)
  const channels = useAppStore((state) => state.channels)
  // Selects a boolean instead of the state's name, so a move between two states other than
  // 'connected' doesn't render the display again.
  const isConnected = useAppStore((state) => state.connection === 'connected')
  // Undefined when there is no channel to show; the heading then says so and the wall gets no
  // slug.
  const channel = displayChannel(channels, settings)
  // Always shown in the header. The footer names it as a cast target only when the settings hold a
  // room label that isn't blank, and otherwise asks for one.
  const label = roomLabel(settings, channel)
  const slug = channel?.slug

  // Depends on the slug and not on the channel object, so a new name or description doesn't load
  // the wall again.
  useEffect(() => (slug ? loadWall(slug) : undefined), [slug])
  const { run: leave } = useAction(leaveDisplayMode)
  useShortcuts((event) => {
    // The key gives another letter while the keyboard writes Korean.
    const isD = event.key.toLowerCase() === 'd' || event.code === 'KeyD'
    // D and Shift are needed together with either Ctrl or Cmd, as the button's title says. Any
    // other key goes on untouched.
    if (!isD || !event.shiftKey || !(event.ctrlKey || event.metaKey)) return
    // Stands after the check, so only this combination loses what the browser would do with it.
    event.preventDefault()
    void leave()
  })
  return (
    <div ref={showCurrentConversation} className="relative flex h-full flex-col bg-frame">
      <div aria-hidden="true" className="h-6 shrink-0 [-webkit-app-region:drag]" />
      <header className="flex shrink-0 items-start justify-between gap-10 px-12 pb-6">
        <div className="min-w-0">
          <p className="flex items-center gap-2 font-semibold text-heading text-muted uppercase tracking-[0.06em]">
            <Tv size={18} aria-hidden="true" />
            {label}
          </p>
          <h1 className="mt-2 flex items-center gap-3 font-bold text-[44px] text-ink leading-13 tracking-[-0.02em]">
            <Hash size={36} aria-hidden="true" className="text-faint" />
            <span className="truncate">{channel?.name ?? '표시할 채널이 없습니다'}</span>
          </h1>
          {channel?.description && <p className="mt-2 truncate text-figure text-soft font-normal">{channel.description}</p>}
        </div>
        <div className="shrink-0 text-right">
          <DisplayClock />
          <p
            role="status"
            className={`mt-2 flex items-center justify-end gap-2 font-semibold text-title ${isConnected ? 'text-emerald-700' : 'text-rose-700'}`}
          >
            {isConnected ? <Wifi size={18} /> : <WifiOff size={18} />}
            {isConnected ? '실시간 연결됨' : '연결 끊김'}
          </p>
        </div>
      </header>
      <MessageWall slug={slug} />
      <footer className="flex h-14 shrink-0 items-center gap-6 px-12 text-muted text-reading">
        <p className="mr-auto flex items-center gap-2">
          <Megaphone size={16} aria-hidden="true" />
          읽기 전용 공용 화면 · 자료는 채널에 올리면 자동 표시됩니다
        </p>
        {isDesktopHost && (
          <p className="truncate">
            {settings?.room_label?.trim()
              ? `📡 “${label}” 으로 화면 캐스트 가능`
              : '설정에서 회의실 이름을 입력하면 화면 캐스트 대상에서 구분됩니다'}
          </p>
        )}
        <Button
          variant="plain"
          aria-label="디스플레이 모드 종료"
          title="디스플레이 모드 종료 (⌘/Ctrl+Shift+D)"
          onClick={() => void leave()}
        >
          나가기
        </Button>
      </footer>
      <PresenterOverlay />
    </div>
  )
}
