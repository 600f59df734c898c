/*
 * Loads the channels and hands them to a picker, which can also ask for a new one. A name passed
 * to `onCreateChannel` opens the creation dialog; once the channel exists, the list is read again
 * and the new slug goes to `onChange` like any other choice.
 */
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useLoad } from '~/foundation/async/use-load'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { ChannelPicker, type ChannelPickerProps } from '~/foundation/pickers/ChannelPicker'
import type { PickableChannel } from '~/foundation/pickers/channel-offer'
import type { PluginContext } from '~/foundation/plugins/context'
import { loadChannels } from '~/foundation/store/load-channels'
import { BusyNote } from '../BusyNote'

const CreateChannelDialog = onDemand(async () => (await import('~/channels/create/CreateChannelDialog')).CreateChannelDialog, 'dialog')

async function listChannels(): Promise<PickableChannel[]> {
  // A channel without a name is listed under its slug.
  return (await loadChannels()).map(({ slug, name }) => ({ slug, name: name || slug, kind: 'channel', archived: false }))
}

interface ChannelFieldProps extends Pick<ChannelPickerProps, 'value' | 'onChange' | 'onType'> {
  ctx: PluginContext
}

/** Chooses the channel that receives submissions, or creates it. */
export function ChannelField({ ctx, value, onChange, onType }: ChannelFieldProps) {
  const channels = useLoad('channels', listChannels)
  // Undefined means that the dialog is closed; an empty name still opens it.
  const [newName, setNewName] = useState<string>()

  const selectCreated = (slug: string) =>
    void listChannels().then(
      (listed) => {
        // The fresh list goes in before the choice, so the picker can already find the new slug.
        // If the reading fails, neither list nor choice changes.
        channels.setData(listed)
        onChange(slug)
        ctx.notify(`#${slug} 채널이 생성되고 자동으로 선택되었습니다.`, 'success')
      },
      (failure) => ctx.log.warn('Failed to load channels after creation', failure),
    )

  if (channels.isLoading) return <BusyNote>채널 list 가져오는 중…</BusyNote>
  // No data means that loading failed; an empty list is an answer and gets its own text below.
  if (!channels.data) return <LoadFailure load={channels} />
  if (!channels.data.length) return <p className="py-1.5 text-rose-700">사용 가능한 채널이 없습니다. 운영자에게 문의하세요.</p>
  return (
    <>
      <ChannelPicker
        value={value}
        channels={channels.data}
        placeholder="제출할 메신저 채널을 선택하세요"
        onChange={onChange}
        onCreateChannel={setNewName}
        onType={onType}
      />
      {newName !== undefined && (
        <CreateChannelDialog
          initialName={newName}
          navigateOnCreate={false}
          onCreated={selectCreated}
          onClose={() => setNewName(undefined)}
        />
      )}
    </>
  )
}
