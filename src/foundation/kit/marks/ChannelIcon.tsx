import { Hash, Lock, type LucideProps } from 'lucide-react'
import type { ChannelRecord } from '~/platform/bridge/records'

interface ChannelIconProps extends LucideProps {
  visibility: ChannelRecord['visibility'] | undefined
}

/** Stands before a channel's name and tells private ones from those that everybody can join. */
export function ChannelIcon({ visibility, ...icon }: ChannelIconProps) {
  const Icon = visibility === 'private' ? Lock : Hash
  return <Icon {...icon} />
}
