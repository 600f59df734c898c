/*
 * Turns a choice of zone, and before it perhaps of a colleague, into one new clock for the caller.
 * A single step drives it: idle shows two buttons, the user step lays a search dialog over them,
 * and the zone step replaces both with the list of zones. A colleague who was picked travels
 * inside the zone step, so the clock is made in one go from both. Nothing is kept here; the clock
 * leaves through onAdd.
 */
import { MapPin, UserPlus, X } from 'lucide-react'
import { useState } from 'react'
import { timeZoneCityName } from '~/foundation/clocks/time-zones'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import { bringIntoView } from '~/foundation/scrolling/bring-into-view'
import type { FoundUser } from '~/platform/bridge/core'
import { makeWorldClockId, type WorldClockEntry } from '../clock-list'
import { timeZoneFlag } from '../zones/catalogue'
import { ClockUserPickerDialog } from './ClockUserPickerDialog'
import { ZonePicker } from './ZonePicker'

/** Without a user the zone is picked for a region. */
type Step = { kind: 'idle' } | { kind: 'user' } | { kind: 'zone'; user?: FoundUser }

/**
 * An empty display name gives way to the tag too, which ?? would not do.
 */
const nameOf = (user: FoundUser) => user.display_name || user.user_tag

/**
 * A colleague's clock is a region's with another label and a userTag. The spread has to come
 * first, or the city's name would win over the person's. The userTag is what groupByZone later
 * tells employees from regions by.
 */
function newClock(timeZone: string, user: FoundUser | undefined): WorldClockEntry {
  // The random tail of the id lets one zone be added again, say for a region and for a colleague
  // who is there.
  const region = { id: makeWorldClockId(timeZone), label: timeZoneCityName(timeZone), timeZone, emoji: timeZoneFlag(timeZone) }
  return user ? { ...region, label: nameOf(user), userTag: user.user_tag } : region
}

/** Adds a region, or a colleague and then where they are. */
export function AddClock({ clocks, onAdd }: { clocks: WorldClockEntry[]; onAdd(clock: WorldClockEntry): void }) {
  const [step, setStep] = useState<Step>({ kind: 'idle' })
  // The picked colleague lives only in the step, so going back to idle forgets them as well.
  const finish = () => setStep({ kind: 'idle' })

  if (step.kind === 'zone') {
    const { user } = step
    return (
      <div ref={bringIntoView} className="rounded-8 border border-line p-2">
        <div className="mb-1.5 flex items-center gap-2 pl-1">
          {user && (
            <ProfileAvatar tag={user.user_tag} display={user.display_name} sizeClass="size-5.5" textClass="text-[9px]" clickable={false} />
          )}
          <h3 className="min-w-0 flex-1 truncate font-semibold text-ink text-small">
            {user ? `${nameOf(user)} — 출장 국가 선택` : '지역(타임존) 선택'}
          </h3>
          <IconButton label="선택 취소" size="small" onClick={finish}>
            <X />
          </IconButton>
        </div>
        <ZonePicker
          onPick={(zone) => {
            onAdd(newClock(zone, user))
            finish()
          }}
        />
      </div>
    )
  }

  // The dialog is mounted only during its own step, so each opening starts with an empty search.
  // Regions have no userTag and add nothing to the excluded tags.
  return (
    <div className="grid grid-cols-2 gap-2">
      <Button icon={<UserPlus size={14} />} onClick={() => setStep({ kind: 'user' })}>
        출장 직원 등록
      </Button>
      <Button icon={<MapPin size={14} />} onClick={() => setStep({ kind: 'zone' })}>
        지역(시계) 추가
      </Button>
      {step.kind === 'user' && (
        <ClockUserPickerDialog
          title="출장 직원 등록"
          description="등록할 직원을 검색해 선택하세요. 다음 단계에서 출장 국가를 지정합니다."
          placeholder="이름·이메일로 직원 검색"
          excludedTags={clocks.flatMap(({ userTag }) => userTag ?? [])}
          onPick={(user) => setStep({ kind: 'zone', user })}
          onClose={finish}
        />
      )}
    </div>
  )
}
