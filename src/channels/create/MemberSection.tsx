/*
 * Gathers the members of a new channel, either picked from a search among colleagues or entered by
 * tag. Members and the typed tag live in the parent's draft, while the search text is state of the
 * search itself and is only reported through `onType`. Both ways of adding end in `withMember`,
 * which leaves out the creator and anybody already added. A picked person drops out of the offers
 * on the next render, when `isTaken` reads the new draft.
 */
import { Search, UserPlus } from 'lucide-react'
import { useRef, useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { Button } from '~/foundation/kit/buttons/Button'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { TextField } from '~/foundation/kit/fields/TextField'
import { consumeEscape } from '~/foundation/kit/layers/keys'
import { Chip } from '~/foundation/kit/marks/Chip'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { FoundPersonRow } from '~/foundation/people-search/FoundPersonRow'
import { searchColleagues } from '~/foundation/people-search/search-colleagues'
import { usePeopleSearch } from '~/foundation/people-search/use-people-search'
import { useAppStore } from '~/foundation/store/app-store'
import type { FoundUser } from '~/platform/bridge/core'
import { type ChannelDraft, withMember, withTypedTag } from './channel-draft'
import { FormSection } from './FormSection'
import { useCreateT } from './texts'

const maxOffered = 12

interface MemberSectionProps {
  draft: ChannelDraft
  onChange(draft: ChannelDraft): void
  /** Gets what was typed into the search since the last pick: a name that is left there was not picked. */
  onType(text: string): void
}

/** Who is in the channel from its first day: colleagues, and people who are yet to sign in for the first time. */
export function MemberSection({ draft, onChange, onType }: MemberSectionProps) {
  const t = useCreateT()
  // Undefined as long as there are no settings; the comparisons with it then match nobody, and
  // only the duplicate check is left.
  const me = useAppStore((state) => state.settings?.user_tag)
  const { members, typedTag } = draft
  const isPrivate = draft.visibility === 'private'
  // The same rule as in `withMember`, used here to keep people from being offered. Tags are
  // compared exactly, so a different letter case counts as another person.
  const isTaken = (tag: string) => tag === me || members.some((member) => member.user_tag === tag)
  return (
    <FormSection
      title={
        <>
          <UserPlus size={14} />
          {t(isPrivate ? 'create.sectionMembers' : 'create.sectionMembersOptional')}
          {members.length > 0 && ` · ${members.length}${t('create.memberCountSuffix')}`}
        </>
      }
    >
      <p className="-mt-1 text-muted text-small">
        {t('create.memberHintBase')} {isPrivate && t('create.memberHintPrivate')}
      </p>
      {members.length > 0 && (
        <ul className="flex flex-wrap gap-1.5">
          {members.map((member) => (
            <MemberChip
              key={member.user_tag}
              member={member}
              onRemove={() => onChange({ ...draft, members: members.filter(({ user_tag }) => user_tag !== member.user_tag) })}
            />
          ))}
        </ul>
      )}
      <MemberSearch isTaken={isTaken} onType={onType} onPick={(person) => onChange(withMember(draft, person, me))} />
      <TagEntry
        value={typedTag}
        onChange={(typed) => {
          // Stored as typed, spaces included; `withTypedTag` trims it when it is added. The search
          // note is cleared along with it while the search field keeps its text, so a name left
          // there no longer stops the creation.
          onChange({ ...draft, typedTag: typed })
          // The way to invite whom the search has not found.
          onType('')
        }}
        onAdd={() => onChange(withTypedTag(draft, me))}
      />
    </FormSection>
  )
}

function MemberChip({ member, onRemove }: { member: FoundUser; onRemove(): void }) {
  const t = useCreateT()
  // Somebody added by tag has null as display name, so the chip shows the tag. `||` makes an empty
  // name fall back in the same way.
  const name = member.display_name || member.user_tag
  return (
    <li className="flex max-w-full">
      <Chip text={name} removeLabel={`${name} ${t('common.delete')}`} onRemove={onRemove} />
    </li>
  )
}

/**
 * The search doesn't know the draft: it asks `isTaken` whom to hide and leaves the adding to
 * `onPick`.
 */
interface MemberSearchProps extends Pick<MemberSectionProps, 'onType'> {
  isTaken(tag: string): boolean
  onPick(person: FoundUser): void
}

function MemberSearch({ isTaken, onType, onPick }: MemberSearchProps) {
  const t = useCreateT()
  const [query, setQuery] = useState('')
  const field = useRef<HTMLInputElement>(null)
  // The rest of the result goes to `LoadFailure` as a whole. Its `error` also holds back the "no
  // result" line, which would be wrong after a search that failed.
  const { people, isSearching, ...load } = usePeopleSearch(query, { search: searchColleagues })
  // Filtered before it is cut, so that people already added don't use up places: of 15 found with
  // 2 taken, 13 remain and 12 are shown, where cutting first could leave only 10.
  const offered = people.filter((person) => !isTaken(person.user_tag)).slice(0, maxOffered)
  // Typing and Escape both go through here, so emptying the field with Escape also takes back the
  // note about an unpicked name.
  const search = (text: string) => {
    setQuery(text)
    onType(text)
  }
  // The query stays, so several people can be picked from one search. Since its text has now
  // served its purpose, the note is cleared and the creation isn't stopped by it.
  const pick = (person: FoundUser) => {
    onPick(person)
    onType('')
    // The picked row goes with the focus, and the next Escape is meant for the search, not for the whole form.
    field.current?.focus()
  }
  return (
    <div>
      <TextField
        ref={field}
        aria-label={t('create.memberSearchPlaceholder')}
        placeholder={t('create.memberSearchPlaceholder')}
        value={query}
        onChange={(event) => search(event.target.value)}
        onKeyDown={(event) => query && consumeEscape(event) && search('')}
        startElement={<Search size={16} />}
        endElement={isSearching && <Spinner size={16} />}
      />
      {offered.length > 0 && (
        <div className="-mx-2 mt-1.5 max-h-48 overflow-y-auto">
          {offered.map((person) => (
            <FoundPersonRow key={person.user_tag} person={person} query={query} onPick={() => pick(person)} />
          ))}
        </div>
      )}
      <LoadFailure load={load} />
      {query && !isSearching && !load.error && offered.length === 0 && (
        <p className="mt-2 text-muted text-small">{t('create.memberSearchNoResult')}</p>
      )}
    </div>
  )
}

/** Takes the tag of somebody the search can't know yet. */
function TagEntry({ value, onChange, onAdd }: { value: string; onChange(text: string): void; onAdd(): void }) {
  // Keeps no text of its own: it stands in the draft, which is how the create action can take in a
  // tag that was never added with the button.
  const t = useCreateT()
  return (
    <div className="flex gap-2">
      <TextField
        className="flex-1"
        aria-label={t('create.memberManualPlaceholder')}
        placeholder={t('create.memberManualPlaceholder')}
        autoCapitalize="none"
        autoComplete="off"
        spellCheck={false}
        value={value}
        onChange={(event) => onChange(event.target.value)}
        onKeyDown={(event) => {
          // Enter does what the button does, but isn't held back on a blank field; `withTypedTag`
          // then returns the draft as it is. A tag that is already taken just empties the field.
          if (!isEnter(event)) return
          event.preventDefault()
          onAdd()
        }}
      />
      <Button disabled={!value.trim()} onClick={onAdd}>
        {t('common.add')}
      </Button>
    </div>
  )
}
