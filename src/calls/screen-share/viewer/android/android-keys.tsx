import { ArrowLeft, CornerDownLeft, House, SquareStack } from 'lucide-react'
import type { ReactNode } from 'react'

export type AndroidKey = 'back' | 'home' | 'recent' | 'enter'

/** The keys that an Android device has below its screen, and the one that confirms. */
export const androidKeys: { key: AndroidKey; label: string; icon: ReactNode }[] = [
  { key: 'back', label: '뒤로', icon: <ArrowLeft size={14} /> },
  { key: 'home', label: '홈', icon: <House size={14} /> },
  { key: 'recent', label: '최근', icon: <SquareStack size={14} /> },
  { key: 'enter', label: '엔터', icon: <CornerDownLeft size={14} /> },
]
