/*
 * A searchable list of teams for a single or a multiple choice, where a name not yet known can be
 * registered. The query filters the teams and decides whether registration is offered; a click or
 * Enter then ends in `pick` or `register`, and both reach `onChange` through `add`. The choice
 * itself stays with the caller: `chosen` is worked out from `value` on each render.
 */
import { Plus, Users } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { Chip } from '~/foundation/kit/marks/Chip'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { DropDown } from '~/foundation/pickers/drop-down/DropDown'
import { ChosenDot, DropDownNote, DropDownRow } from '~/foundation/pickers/drop-down/DropDownRow'
import { useDropDownList } from '~/foundation/pickers/drop-down/drop-down-list'
import { storedTeamName } from '../storage/teams'

/**
 * `isMulti` decides the shape of both `value` and `onChange`, so testing `props.isMulti` tells the
 * compiler which one applies. The destructured copy does not narrow `props`.
 */
type TeamPickerProps = {
  teams: readonly string[]
  /** Offers to register a name that is not known yet; it is chosen once this has succeeded. */
  onRegister?(name: string): Promise<void>
  placeholder?: string
  disabled?: boolean
  /** Gets what was typed since the last pick: a team that is left there was not picked. */
  onType?(text: string): void
} & (
  | { isMulti?: false; value: string; onChange(team: string): void }
  | { isMulti: true; value: readonly string[]; onChange(teams: string[]): void }
)

/**
 * For comparing only: `Platform Team` and `PlatformTeam` both become `platformteam`. What is shown
 * and handed on keeps its case.
 */
const comparable = (name: string) => storedTeamName(name).toLowerCase()

/** Chooses one team or several. */
export function TeamPicker(props: TeamPickerProps) {
  const { teams, onRegister, placeholder, disabled, onType, isMulti = false } = props
  // Makes a list of either shape; the empty string of an unset single choice drops out.
  const chosen = [props.value].flat().filter(Boolean)
  const isChosen = (name: string) => chosen.some((team) => comparable(team) === comparable(name))
  // Part of a chosen team's name may mean another one.
  const list = useDropDownList({ onType: (text) => onType?.(isChosen(text) ? '' : text) })
  const sought = comparable(list.query)
  // An empty query is part of every name, so the whole list shows.
  const found = teams.filter((team) => comparable(team).includes(sought))
  // A partial match does not prevent registration: with `고객지원` listed, `고객` can still be
  // registered. An empty query cannot.
  const offersRegistration = onRegister && sought && !found.some((team) => comparable(team) === sought)

  const add = (team: string) => {
    // The set keeps a team from being listed twice and leaves the order of choice as it was. The
    // list stays open for more.
    if (props.isMulti) return props.onChange([...new Set([...chosen, team])])
    props.onChange(team)
    list.close()
  }
  const toggle = (team: string) => {
    // Choosing the chosen team again removes it in a multiple choice; in a single one it is chosen
    // once more and the list closes.
    if (props.isMulti && chosen.includes(team)) props.onChange(chosen.filter((other) => other !== team))
    else add(team)
  }
  const pick = (team: string) => {
    toggle(team)
    // The typed text has served its purpose, so the caller no longer counts it as an unpicked
    // name.
    onType?.('')
  }
  const register = useAction(
    async () => {
      // Taken before the wait and before `search('')` empties the query, so the name registered is
      // also the name chosen.
      const name = storedTeamName(list.query)
      // If this fails, the two steps below are skipped: the query stays for another try and
      // nothing is chosen.
      await onRegister?.(name)
      list.search('')
      add(name)
    },
    { onFailure: (failure) => console.error('Failed to register team:', failure) },
  )
  const onEnter = () => {
    // Undefined when no team matches, and Enter then registers the name. With `고객` typed and
    // `고객지원` highlighted, Enter picks the latter.
    const team = found[list.highlighted]
    if (team) pick(team)
    else if (offersRegistration) void register.run()
  }

  const chips = (
    <span className="pointer-events-none flex min-w-0 flex-1 flex-wrap gap-1">
      {chosen.map((team) => (
        <Chip key={team} text={team} disabled={disabled} onRemove={() => toggle(team)} />
      ))}
    </span>
  )

  return (
    <DropDown
      list={list}
      icon={<Users />}
      label={chosen.join(', ') || placeholder || (isMulti ? '팀(들)을 선택하세요' : '팀을 선택하세요')}
      isEmpty={chosen.length === 0}
      chips={isMulti && chosen.length > 0 && chips}
      searchPlaceholder="팀 이름 검색..."
      count={found.length}
      onEnter={onEnter}
      disabled={disabled}
    >
      {found.map((team, index) => (
        <DropDownRow
          key={team}
          list={list}
          index={index}
          isChosen={chosen.includes(team)}
          icon={isMulti && <input type="checkbox" className="checkbox block" checked={chosen.includes(team)} readOnly tabIndex={-1} />}
          endElement={!isMulti && chosen.includes(team) && <ChosenDot />}
          onChoose={() => pick(team)}
        >
          <span className="block truncate">{team}</span>
        </DropDownRow>
      ))}
      {found.length === 0 && <DropDownNote>{list.query ? '검색 결과가 없습니다.' : <NoTeamsYet />}</DropDownNote>}
      {offersRegistration && (
        <DropDownRow list={list} icon={register.isBusy ? <Spinner /> : <Plus />} onChoose={register.run}>
          {register.isBusy ? '팀 등록 중...' : `"${list.query.trim()}" 팀 등록/추가하기`}
        </DropDownRow>
      )}
      {!list.query && teams.length > 0 && (
        <p className="mt-1 border-line border-t px-2 pt-2 pb-1 text-muted text-small">
          💡 원하는 팀이 없으면 상단 검색창에 직접 입력하여 등록해 보세요.
        </p>
      )}
    </DropDown>
  )
}

/**
 * Appears with an empty query and no rows, which can only mean that `teams` is empty.
 */
function NoTeamsYet() {
  return (
    <>
      등록된 팀이 없습니다.
      <span className="mt-1 block text-small">
        상단 검색창에 등록할 팀명을 직접 입력하고
        <br />
        <b className="font-semibold text-accent-ink">"+ 팀 등록/추가하기"</b> 단추를 클릭해 보세요.
      </span>
    </>
  )
}
