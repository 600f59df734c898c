/*
 * Draws the signed-in user's avatar beside two lines of text: the name, and the state of the
 * connection. Name, picture and connection come from the app store, so a change there redraws it
 * without help from the caller. It returns a fragment, so the parent has to be the flex row that
 * sets the avatar and the text side by side.
 */
import { UserAvatar } from '~/channels/account/UserAvatar'
import { classes } from '~/foundation/kit/classes'
import { connectionStatusText, useOnlineStatus } from '~/foundation/server/connection-status'
import { useAppStore } from '~/foundation/store/app-store'

interface OwnIdentityProps {
  avatarSize: 'sm' | 'md'
  /** The colour of "online"; trouble has colours of its own. */
  connectedClass: string
}

/** Who is signed in at this device, and whether the server can be reached. */
export function OwnIdentity({ avatarSize, connectedClass }: OwnIdentityProps) {
  const settings = useAppStore((state) => state.settings)
  const connection = useAppStore((state) => state.connection)
  const isOnline = useOnlineStatus()
  // Only used while the connection is not 'connected': amber if the device counts as online, rose
  // if it does not.
  const troubleClass = isOnline ? 'text-amber-700' : 'text-rose-700'
  return (
    <>
      <UserAvatar
        size={avatarSize}
        name={settings?.display_name}
        src={settings?.avatar_url}
        fallback={settings?.user_tag || '?'}
        status={connection}
      />
      <span className="min-w-0 flex-1">
        <span className="block truncate font-semibold text-ink narrow:text-title">
          {settings?.display_name || settings?.user_tag || '—'}
        </span>
        <span className={classes('block truncate text-small', connection === 'connected' ? connectedClass : troubleClass)}>
          {connectionStatusText(connection, isOnline)}
        </span>
      </span>
    </>
  )
}
