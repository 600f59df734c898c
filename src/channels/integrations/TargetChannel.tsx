import { useState } from 'react'
import { Tag } from '~/foundation/kit/marks/Tag'
import { ChannelPicker } from '~/foundation/pickers/ChannelPicker'
import { useAppStore } from '~/foundation/store/app-store'

/** The channel a form is about: the first live one until the user chooses. */
export function useTargetChannel() {
  const first = useAppStore((state) => state.channels.find((channel) => !channel.archived)?.slug)
  const [slug, setSlug] = useState('')
  // Kept once it is shown, since the order of the channels may change before the form is sent.
  if (!slug && first) setSlug(first)
  return [slug, setSlug] as const
}

interface TargetChannelFieldProps {
  value: string
  onChange(slug: string): void
}

export function TargetChannelField({ value, onChange }: TargetChannelFieldProps) {
  const channels = useAppStore((state) => state.channels)
  return (
    <fieldset className="min-w-0">
      <legend className="mb-1 font-medium text-small text-soft">대상 채널</legend>
      <ChannelPicker value={value} onChange={onChange} channels={channels.filter((channel) => !channel.archived)} />
    </fieldset>
  )
}

/** "#" and the channel's name, or its slug where the name is not known. */
export function ChannelTag({ slug }: { slug: string }) {
  const name = useAppStore((state) => state.channels.find((channel) => channel.slug === slug)?.name)
  return <Tag>#{name ?? slug}</Tag>
}
