import { Hammer } from 'lucide-react'
import { EmptyState } from '../kit/states/EmptyState'

/** Stands where a view will be mounted. Without a title it takes no room, for small pieces inside a row or a bar. */
export function NotYetBuilt({ title }: { title?: string }) {
  if (!title) return null
  return <EmptyState icon={<Hammer size={20} />} title={title} description="아직 준비 중인 화면입니다." />
}

/** Stands in a function that a later screen brings. */
export function notYetBuilt(): void {}
