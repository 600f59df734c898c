/*
 * Edits the user's own display name and saves it by button or Enter. The text is local until it is
 * saved; then the names from the answer go through changeOwnProfile into the store and come back
 * in the settings prop. An empty field is a valid choice and returns the user to the base name.
 */
import { type KeyboardEvent, useId, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { TextField } from '~/foundation/kit/fields/TextField'
import { toast } from '~/foundation/toast/toast'
import type { AppSettings } from '~/platform/bridge/records'
import { changeOwnProfile } from './own-profile'

async function saveName(name: string, before: AppSettings): Promise<void> {
  const names = await api.profile.setName(name)
  // Names left out of the answer keep their earlier values, and the custom name falls back to the
  // one sent. These defaults replace undefined only, so a null in the answer is kept.
  const { display_name = before.display_name, base_display_name = before.base_display_name, custom_display_name = name } = names
  changeOwnProfile({ display_name, base_display_name, custom_display_name })
}

/** The name that the user gives themself, in place of the organisation's. */
export function DisplayNameField({ settings }: { settings: AppSettings }) {
  const id = useId()
  const chosenName = settings.custom_display_name ?? ''
  const baseName = settings.base_display_name || settings.user_tag
  const [text, setText] = useState(chosenName)
  const [shownName, setShownName] = useState(chosenName)
  // Setting state during render lets the field take over a name changed elsewhere without painting
  // the old one first. Typed text is lost then, but survives renders in which the stored name
  // stays the same.
  if (shownName !== chosenName) {
    setShownName(chosenName)
    setText(chosenName)
  }
  const name = text.trim()
  const { run, isBusy: isSaving } = useAction(
    async () => {
      await saveName(name, settings)
      toast(name ? '표시 이름을 변경했습니다.' : '기본 이름으로 되돌렸습니다.', 'success')
    },
    { errorText: '이름 변경 실패: ' },
  )
  const canSave = name !== chosenName && !isSaving
  const save = async () => {
    // Enter does not pass through the button, so its disabled state is not enough to stop an
    // unchanged name or a second save.
    if (canSave) await run()
  }
  const saveOnEnter = (event: KeyboardEvent) => {
    if (isEnter(event)) void save()
  }

  return (
    <div>
      <div className="mb-1 flex items-baseline gap-2 text-small">
        <label htmlFor={id} className="font-medium text-soft">
          표시 이름
        </label>
        <span className="text-muted">다른 사람에게 보입니다</span>
      </div>
      <div className="flex gap-2">
        <TextField
          id={id}
          value={text}
          maxLength={64}
          readOnly={isSaving}
          placeholder={baseName}
          aria-describedby={`${id}-hint`}
          onChange={(event) => setText(event.target.value)}
          onKeyDown={saveOnEnter}
          className="flex-1"
        />
        <Button variant="primary" busy={isSaving} disabled={!canSave} onClick={() => void save()}>
          저장
        </Button>
      </div>
      <p id={`${id}-hint`} className="mt-1 text-muted text-small">
        비워두면 기본 이름({baseName})으로 표시됩니다. 상대가 나에게 개인 별칭을 지정한 경우 그 별칭이 우선합니다.
      </p>
    </div>
  )
}
