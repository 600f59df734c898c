/*
 * Sparkles mark a dynamic group; static and not yet known types share boxes.
 */
import { Boxes, Sparkles } from 'lucide-react'
import type { IamGroup } from '../iam/records'

export function GroupIcon({ type }: { type: IamGroup['type'] | undefined }) {
  return type === 'dynamic' ? <Sparkles size={18} /> : <Boxes size={18} />
}
