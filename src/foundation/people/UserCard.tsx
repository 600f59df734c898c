/*
 * Shows a small dialog about one person beside what was clicked, with ways to rename, message and
 * call them. The store's `userCard` decides whether it is there: `UserCard` reads it and mounts
 * `OpenCard`, which closes itself through the store's `closeUserCard`. Profile, presence and alias
 * come from hooks, so an open card follows changes to them. Renaming swaps the heading for
 * `AliasField`, which keeps the draft to itself until it is saved, and the saved alias comes back
 * through the store.
 */
import { AtSign, Check, Clock, Mail, MessageCircle, Pencil, Phone, X } from 'lucide-react'
import { type KeyboardEvent, type ReactNode, useState } from 'react'
import { formatTimeAgo } from '~/foundation/format/time'
import { windowSize } from '~/foundation/geometry/measure'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { useEscape } from '~/foundation/kit/layers/keys'
import { Layer } from '~/foundation/kit/layers/Layer'
import { Tag } from '~/foundation/kit/marks/Tag'
import { useAppStore } from '~/foundation/store/app-store'
import type { ScreenRect } from '~/foundation/store/state'
import { toast } from '~/foundation/toast/toast'
import { isWebBuild } from '~/platform/bridge/host'
import type { PresenceState, UserProfile } from '~/platform/bridge/records'
import { setUserAlias, useUserAlias } from './aliases'
import { cardWidth, placeUserCard } from './card-position'
import { ProfileAvatar } from './ProfileAvatar'
import { rememberPeerName } from './peer-names'
import { usePresence } from './presence'
import { useProfile } from './profiles'
import { startDirectCall } from './start-call'

/** The card of the person in the store's `userCard`, beside what was clicked. */
export function UserCard() {
  const shown = useAppStore((state) => state.userCard)
  if (!shown) return null
  // The key mounts a new card for another person, so a rename in progress and its draft never
  // carry over to somebody else. The same person with another anchor keeps the card's state and
  // only moves it.
  return <OpenCard key={shown.tag} {...shown} />
}

function OpenCard({ tag, anchor }: { tag: string; anchor: ScreenRect }) {
  const profile = useProfile(tag)
  const presence = usePresence(tag)
  const alias = useUserAlias(tag)
  // While no settings are loaded this is false, and the card is treated as somebody else's.
  const isMe = useAppStore((state) => state.settings?.user_tag === tag)
  const close = useAppStore((state) => state.closeUserCard)
  const [isRenaming, setRenaming] = useState(false)
  // An empty display name counts as none and gives way to the tag. This name stays apart from the
  // alias because the rename field's placeholder and the line with the original name need it while
  // an alias is set.
  const profileName = profile?.display_name || tag
  const name = alias || profileName

  // Keeps the profile's own name and not the alias. With no profile it passes an empty text, which
  // `rememberPeerName` ignores, so a name kept earlier is not overwritten.
  const rememberName = () => rememberPeerName(tag, profile?.display_name ?? '')
  const message = () => {
    rememberName()
    // Read from the store at the click, since the card has no need to render again when the panel
    // changes.
    useAppStore.getState().openDmPanel(tag)
    close()
  }
  const call = () => {
    rememberName()
    // Passes the name on display, so an alias goes along where there is one, unlike the name
    // remembered above.
    startDirectCall({ peer_user_tag: tag, peer_display_name: name }).catch((failure) => {
      console.warn('[user-card]', failure)
      // The card is gone by the time a failure arrives, so a toast has to report it. In the web
      // build it is worded as a hint that calls need the desktop app, elsewhere as an error.
      if (isWebBuild) toast('통화는 데스크톱 앱에서 걸 수 있습니다')
      else toast('통화를 시작하지 못했습니다', 'error')
    })
    // Runs at once and does not wait for the call window to open.
    close()
  }

  // Worked out anew on each render from the current window size. The column below already starts 8
  // pixels down through `inset-y-2`, so the spacer is `top - 8` high: a top of 50 gives a spacer
  // of 42. The spacer can shrink and the dialog cannot, which is what lets a tall card slide
  // upwards. Changing the inset means changing that 8 too.
  const { left, top } = placeUserCard(anchor, windowSize())
  return (
    <Layer kind="popup" onClose={close}>
      <div className="pointer-events-none fixed inset-y-2 flex flex-col" style={{ left, width: cardWidth }}>
        {/* Gives way when the card is too tall for its place. */}
        <div style={{ height: top - 8 }} />
        <div
          role="dialog"
          aria-label={name}
          tabIndex={-1}
          className="pointer-events-auto max-h-full shrink-0 animate-menu-in overflow-y-auto rounded-12 bg-sheet p-3 shadow-3 outline-none"
        >
          <ProfileAvatar tag={tag} sizeClass="size-12" textClass="text-reading" clickable={false} showPresence={false} />
          {isRenaming ? (
            <AliasField
              alias={alias ?? ''}
              placeholder={profileName}
              onSave={(text) => {
                // The text goes on untrimmed. `setUserAlias` trims it and drops the alias when
                // nothing is left, so saving an emptied field does the same as the button that
                // clears the alias.
                setUserAlias(tag, text)
                setRenaming(false)
              }}
              onCancel={() => setRenaming(false)}
            />
          ) : (
            <div className="mt-2 flex min-h-6 items-center gap-1.5">
              <h2 className="min-w-0 truncate text-ink text-title">{name}</h2>
              {profile?.departed && <Tag>퇴사</Tag>}
              {!isMe && (
                <IconButton
                  label="이름 바꾸기"
                  data-tooltip="나만 보는 이름으로 바꾸기"
                  size="small"
                  className="text-muted"
                  onClick={() => setRenaming(true)}
                >
                  <Pencil />
                </IconButton>
              )}
            </div>
          )}
          {alias && !isRenaming && <p className="truncate text-muted text-small">원래 이름 · {profileName}</p>}
          <Fact icon={<AtSign size={14} />}>{tag}</Fact>
          <Contact profile={profile} presence={presence} />
          {!isMe && (
            <div className="mt-3 grid grid-cols-2 gap-2">
              <Button variant="primary" onClick={message}>
                <MessageCircle size={14} />
                메시지
              </Button>
              <Button aria-label="통화하기" data-tooltip="통화하기" onClick={call}>
                <Phone size={14} />
                통화
              </Button>
              {alias && !isRenaming && (
                <Button variant="plain" className="col-span-2" onClick={() => setUserAlias(tag, null)}>
                  별칭 지우기
                </Button>
              )}
            </div>
          )}
        </div>
      </div>
    </Layer>
  )
}

/**
 * `alias` only fills the field at the start, and `onSave` gets the text exactly as typed.
 */
interface AliasFieldProps {
  alias: string
  placeholder: string
  onSave(alias: string): void
  onCancel(): void
}

function AliasField({ alias, placeholder, onSave, onCancel }: AliasFieldProps) {
  // Taken once on mounting, so an alias that changes in another window meanwhile does not
  // overwrite what is being typed.
  const [text, setText] = useState(alias)
  // Registered only while the field is mounted, so that Escape ends the renaming and leaves the
  // card open; the next Escape closes the card.
  useEscape(true, onCancel)
  const onKeyDown = (event: KeyboardEvent) => {
    // Enter and the check button save, Escape and the cross cancel. Losing the focus does neither,
    // and the draft stays.
    if (isEnter(event)) onSave(text)
  }
  return (
    <div className="my-2 flex items-center gap-0.5">
      <input
        autoFocus
        aria-label="이름"
        value={text}
        maxLength={40}
        placeholder={placeholder}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={onKeyDown}
        className="field min-w-0 flex-1"
      />
      <IconButton label="저장" onClick={() => onSave(text)}>
        <Check />
      </IconButton>
      <IconButton label="취소" onClick={onCancel}>
        <X />
      </IconButton>
    </div>
  )
}

/** Address and last activity, as far as they are known. */
function Contact({ profile, presence }: { profile: UserProfile | undefined; presence: PresenceState | undefined }) {
  // Presence is preferred to the profile's value, which fills in when presence is missing or has
  // no time of its own.
  const lastSeen = presence?.last_seen_at ?? profile?.last_seen_at
  // Without this a person with nothing known would get a dividing line above an empty block. Being
  // online is enough to show the block, even with no address and no time.
  if (!profile?.email && !presence?.online && !lastSeen) return null
  return (
    <div className="mt-2 border-line border-t pt-1.5">
      {profile?.email && <Fact icon={<Mail size={14} />}>{profile.email}</Fact>}
      {presence?.online ? (
        <Fact icon={<span className="m-0.75 block size-2 rounded-full bg-emerald-500" />}>접속 중</Fact>
      ) : (
        lastSeen && <Fact icon={<Clock size={14} />}>마지막 활동 {formatTimeAgo(lastSeen)}</Fact>
      )}
    </div>
  )
}

/**
 * One row of the card: the icon keeps its size while long text is cut off, so a long address
 * cannot widen the card.
 */
function Fact({ icon, children }: { icon: ReactNode; children: ReactNode }) {
  return (
    <p className="mt-0.5 flex min-w-0 items-center gap-1.5 text-small text-soft">
      <span className="shrink-0 text-faint">{icon}</span>
      <span className="truncate">{children}</span>
    </p>
  )
}
