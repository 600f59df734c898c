/*
 * Shows the user's photo, name and email, and lets them replace or remove the photo. A picked file
 * is checked by refusalOfPhoto and kept in chosen, which opens the editor; the cropped picture
 * that comes back is uploaded. Upload and removal both end in changeOwnProfile, so the new state
 * reaches the card through the store.
 */
import { Camera } from 'lucide-react'
import { type ChangeEvent, useRef, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import { useProfile } from '~/foundation/people/profiles'
import { toast } from '~/foundation/toast/toast'
import type { AppSettings } from '~/platform/bridge/records'
import { DisplayNameField } from './DisplayNameField'
import { changeOwnProfile, refusalOfPhoto } from './own-profile'
import { ProfilePhotoEditor } from './ProfilePhotoEditor'

/** The user as others see them, with what they can change about that. */
export function ProfileCard({ settings }: { settings: AppSettings }) {
  const { user_tag, display_name, email } = settings
  const profile = useProfile(user_tag)
  // A profile that is present decides alone, even when it has no photo; the settings count only
  // while there is none. Falling back on a null photo could offer to remove one that is already
  // gone.
  const hasPhoto = Boolean(profile ? profile.avatar_url : settings.avatar_url)
  const chooser = useRef<HTMLInputElement>(null)
  const [chosen, setChosen] = useState<File | null>(null)

  const openChooser = () => chooser.current?.click()
  const choosing = useAction(
    (file: File) => {
      const refusal = refusalOfPhoto(file)
      // Throwing skips setChosen, so a refused file never opens the editor, and hands the reason
      // to useAction.
      if (refusal) throw new Error(refusal)
      setChosen(file)
    },
    { keyOf: () => 'photo' },
  )
  const choose = ({ target }: ChangeEvent<HTMLInputElement>) => {
    const file = target.files?.[0]
    // So that the same file can be chosen again.
    target.value = ''
    // The list can be empty when a selection was cleared, and then nothing happens.
    if (file) void choosing.run(file)
  }

  const upload = useAction(
    async (photo: Blob) => {
      // Closes the editor before the upload starts; from here on the spinner over the avatar shows
      // that it is running.
      setChosen(null)
      const answer = await api.profile.setAvatar({ data: await photo.arrayBuffer(), name: 'avatar.jpg', mime: 'image/jpeg' })
      // A missing address becomes null because changeOwnProfile takes undefined as no change and
      // would keep the old photo among the profiles.
      changeOwnProfile({ avatar_url: answer.avatar_url ?? null })
      toast('프로필 사진을 변경했습니다.', 'success')
    },
    { keyOf: () => 'photo', errorText: '프로필 사진 변경 실패: ' },
  )
  const remove = useAction(
    async () => {
      // The store changes only after this call has succeeded, so a failure leaves the old photo
      // showing.
      await api.profile.removeAvatar()
      changeOwnProfile({ avatar_url: null })
      toast('프로필 사진을 제거했습니다.', 'success')
    },
    { errorText: '프로필 사진 제거 실패: ' },
  )
  // Covers both actions, so the buttons cannot start a removal during an upload or the other way
  // round.
  const isBusy = upload.isBusy || remove.isBusy

  return (
    <section className="space-y-4">
      <div className="flex items-center gap-4">
        <button
          type="button"
          aria-label="프로필 사진 변경"
          disabled={isBusy}
          onClick={openChooser}
          className="group relative shrink-0 rounded-full"
        >
          <ProfileAvatar
            tag={user_tag}
            display={display_name}
            clickable={false}
            showPresence={false}
            sizeClass="size-14"
            textClass="text-title"
          />
          <span
            className={`absolute inset-0 grid place-items-center rounded-full bg-ink/45 text-white transition-opacity ${isBusy ? '' : 'opacity-0 group-hover:opacity-100 group-focus-visible:opacity-100'}`}
          >
            {isBusy ? <Spinner size={18} /> : <Camera size={18} />}
          </span>
        </button>
        <div className="min-w-0">
          <p className="truncate text-ink text-title">{display_name || user_tag || '—'}</p>
          <p className="truncate text-small text-soft">
            {email && `${email} · `}@{user_tag}
          </p>
          <div className="mt-0.5 flex gap-3 font-medium text-small">
            <button type="button" disabled={isBusy} onClick={openChooser} className="text-accent-ink enabled:hover:underline">
              {hasPhoto ? '사진 변경' : '사진 등록'}
            </button>
            {hasPhoto && (
              <button type="button" disabled={isBusy} onClick={remove.run} className="text-soft enabled:hover:underline">
                제거
              </button>
            )}
          </div>
        </div>
        <input ref={chooser} type="file" accept="image/png,image/jpeg,image/webp,image/gif" hidden onChange={choose} />
      </div>
      <DisplayNameField settings={settings} />
      {chosen && <ProfilePhotoEditor file={chosen} onCancel={() => setChosen(null)} onDone={upload.run} />}
    </section>
  )
}
