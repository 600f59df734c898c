import { useState } from 'react'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Tag } from '~/foundation/kit/marks/Tag'
import { ChannelPicker, type ChannelPickerProps } from '~/foundation/pickers/ChannelPicker'
import { useAppStore } from '~/foundation/store/app-store'

/** The channel a form is about: the first live one until the user chooses. A choice is kept with what else the form holds. */
export function useTargetChannel(form: string): [slug: string, choose: (slug: string) => void, endDraft: () => void] {
  const first = useAppStore((state) => state.channels.find((channel) => !channel.archived)?.slug)
  const [chosen, choose, endDraft] = useDraft(`${form}-channel`, '')
  const [usual, setUsual] = useState('')
  // Kept once it is shown, since the order of the channels may change before the form is sent.
  if (!usual && first) setUsual(first)
  const slug = chosen || usual
  const end = () => {
    // The next one most likely goes there too.
    setUsual(slug)
    endDraft()
  }
  return [slug, choose, end]
}

export function TargetChannelField(field: Pick<ChannelPickerProps, 'value' | 'onChange' | 'onType'>) {
  const channels = useAppStore((state) => state.channels)
  return (
    <fieldset className="min-w-0">
      <legend className="mb-1 font-medium text-small text-soft">대상 채널</legend>
      <ChannelPicker {...field} channels={channels.filter((channel) => !channel.archived)} />
    </fieldset>
  )
}

/** "#" and the channel's name, or its slug where the name is not known. */
export function ChannelTag({ slug }: { slug: string }) {
  const name = useAppStore((state) => state.channels.find((channel) => channel.slug === slug)?.name)
  return <Tag>#{name ?? slug}</Tag>
}
