/*
 * Shows a person beside an avatar, and lets the holder of a post be set, replaced or cleared. With
 * the picker closed, the buttons either send null to clear the post or ask the parent to open the
 * picker. The picker keeps its own choice and sends it through the same `onAppoint`. The parent
 * owns the holder and decides which of the two is on screen.
 */
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import { EmployeePicker } from '~/foundation/pickers/EmployeePicker'
import { createSearches, unpickedWarning } from '~/foundation/pickers/unpicked'
import { keyedName } from '~/foundation/text/keyed-name'
import { toast } from '~/foundation/toast/toast'

interface PersonNameProps {
  tag: string
  name: string
  /** From `tellPeopleApart`. */
  namesakeKey?: string
}

/**
 * `name || tag` also catches an empty name, so a person without one is shown by tag.
 */
export function PersonName({ tag, name, namesakeKey = '' }: PersonNameProps) {
  return (
    <span className="flex min-w-0 items-center gap-2">
      <ProfileAvatar tag={tag} display={name} sizeClass="size-6" textClass="text-micro" />
      <span className="truncate text-ink leading-4.5">{keyedName(name || tag, namesakeKey)}</span>
    </span>
  )
}

interface Appointment {
  /** "대표로 지정할 회원…" */
  placeholder: string
  /** The tag of who holds the post; empty while nobody does. */
  holder: string
  isBusy: boolean
  /** Null clears the post. */
  onAppoint(tag: string | null): Promise<boolean>
}

/** What stands at a post while its picker is closed. */
export function AppointButtons({ holder, isBusy, onAppoint, onEdit }: Omit<Appointment, 'placeholder'> & { onEdit(): void }) {
  return (
    <>
      <Button size="small" onClick={onEdit}>
        {holder ? '변경' : '지정'}
      </Button>
      {holder && (
        <Button variant="plain" size="small" disabled={isBusy} onClick={() => void onAppoint(null)}>
          해제
        </Button>
      )}
    </>
  )
}

/** Stays open, with its choice, when the server refuses. */
export function AppointPicker({ placeholder, holder, isBusy, onAppoint, onClose }: Appointment & { onClose(): void }) {
  // `holder` is read at mount only, so a holder that changes while the picker is open does not
  // replace the choice.
  const [chosen, setChosen] = useState(holder)
  const [searches] = useState(createSearches)
  const appoint = async () => {
    // A warning about typed text stops the request before it is sent, and the picker stays open
    // for a correction.
    const warning = unpickedWarning(searches.unpicked())
    if (warning) toast(warning, 'warn')
    else if (await onAppoint(chosen)) onClose()
  }
  return (
    <div className="flex items-center gap-1.5">
      <EmployeePicker
        className="max-w-96 flex-1"
        placeholder={placeholder}
        value={chosen}
        onChange={setChosen}
        onType={(text) => searches.note('appointee', text)}
      />
      <Button variant="primary" disabled={!chosen || isBusy} onClick={() => void appoint()}>
        지정
      </Button>
      <Button variant="plain" disabled={isBusy} onClick={onClose}>
        취소
      </Button>
    </div>
  )
}
