/*
 * Lets the sender pick who gets an entry, one by one through a search or all members of the
 * current channel at once. The chosen list and the query belong to the parent; this component
 * reports changes to them and keeps only the people seen in earlier searches. Both ways of adding
 * go through `add`, which hands the parent a function over the latest list, so nobody is added
 * twice even when a member fetch ends late.
 */
import { Users } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { Chip } from '~/foundation/kit/marks/Chip'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { tellPeopleApart } from '~/foundation/people/namesakes'
import { usePeopleSearch } from '~/foundation/people-search/use-people-search'
import { useAppStore } from '~/foundation/store/app-store'
import { withKey } from '~/foundation/text/tell-apart'
import { VaultUserRow } from '../secrets/VaultUserRow'
import { searchVaultUsers } from '../service'
import { newRecipients, type Recipient, recipientName } from './recipients'

interface RecipientChoiceProps {
  channelSlug: string | null
  /** Whether the chosen entry opens only for those with a vault. */
  needsVault: boolean
  recipients: readonly Recipient[]
  query: string
  onQuery(text: string): void
  /** Gets what to do with the list as it is by then. */
  onChange(change: (recipients: readonly Recipient[]) => readonly Recipient[]): void
}

export function RecipientChoice({ channelSlug, needsVault, recipients, query, onQuery, onChange }: RecipientChoiceProps) {
  // With a null slug, or one that no channel in the store has, this is undefined and the button
  // for the whole channel is not drawn.
  const channel = useAppStore((state) => state.channels.find(({ slug }) => slug === channelSlug))
  const me = useAppStore((state) => state.settings?.user_tag)
  /** Among whom recipients were picked. A name that two of them have needs its tag. */
  const [seen, setSeen] = useState<readonly Recipient[]>([])
  const { people, isSearching, ...load } = usePeopleSearch(query, { search: searchVaultUsers })
  // The filter runs inside the change, on the list as it is then. With `ara` chosen and members
  // `ara`, `bom` and the sender fetched, only `bom` is appended.
  const add = (more: readonly Recipient[]) => onChange((list) => [...list, ...newRecipients(more, list, me)])
  const addMembers = useAction(async (slug: string) => add(await api.fetchChannelMembers(slug)), { inline: true })
  // People already chosen disappear from the results, as does the sender.
  const offered = newRecipients(people, recipients, me)
  // Chosen recipients are compared too, since channel members come in without ever having been in
  // a search result.
  const tagOfNamesake = tellPeopleApart([...recipients, ...seen])
  return (
    <div className="flex flex-col gap-2">
      {channel && (
        <Button
          size="small"
          className="max-w-full self-start"
          icon={<Users size={14} />}
          {...tooltip('이 채널의 멤버 전원을 받는 사람으로 추가합니다')}
          busy={addMembers.isBusy}
          onClick={() => void addMembers.run(channel.slug)}
        >
          <span className="truncate">이 채널({channel.name})에 공유</span>
        </Button>
      )}
      {addMembers.error && <ErrorStrip text={addMembers.error} />}
      {recipients.length > 0 && (
        <div className="flex max-h-24 flex-wrap gap-1 overflow-y-auto">
          {recipients.map((recipient) => (
            <Chip
              key={recipient.user_tag}
              text={withKey(recipientName(recipient), tagOfNamesake(recipient))}
              onRemove={() => onChange((list) => list.filter((one) => one !== recipient))}
            />
          ))}
        </div>
      )}
      <SearchField placeholder="사용자 검색 (이름·아이디·이메일)" value={query} onSearch={onQuery} />
      {query.trim() && (
        <div className="max-h-40 overflow-y-auto">
          {offered.map((user) => (
            <VaultUserRow
              key={user.user_tag}
              user={user}
              query={query}
              needsVault={needsVault ? '이 사용자는 금고 미설정이라 공유할 수 없습니다' : undefined}
              onPick={() => {
                add([user])
                // Clearing the query below ends this search, so its people are kept here. If two
                // of them are called Kim and one is picked, the chip can still show which.
                setSeen([...seen, ...people])
                onQuery('')
              }}
            />
          ))}
          <LoadFailure load={load} />
          {people.length === 0 && !isSearching && !load.error && <p className="py-3 text-center text-muted text-small">결과 없음</p>}
        </div>
      )}
    </div>
  )
}
