import { Bot, DatabaseBackup, HardDrive, type LucideIcon, Server } from 'lucide-react'
import type { StatusArea } from './levels'

/** What the strip and the dialog's tiles tell about, in their order. */
export const statusAreas: { area: StatusArea; label: string; Icon: LucideIcon }[] = [
  { area: 'server', label: '서버', Icon: Server },
  { area: 'ai', label: 'AI', Icon: Bot },
  { area: 'backup', label: '백업', Icon: DatabaseBackup },
  { area: 'disk', label: '디스크', Icon: HardDrive },
]
