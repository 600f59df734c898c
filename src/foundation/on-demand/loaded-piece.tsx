import { type ComponentType, lazy, Suspense } from 'react'

const Nothing = () => null

/**
 * A piece of a conversation whose code loads when it is first shown. Where it cannot be loaded, the piece stays away and what
 * is around it works on.
 */
export function loadedPiece<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  const Piece = lazy(async () => {
    try {
      return { default: await load() }
    } catch (failure) {
      console.warn('[messaging] a piece could not be loaded', failure)
      return { default: Nothing }
    }
  })
  return (props: Props) => (
    <Suspense fallback={null}>
      <Piece {...props} />
    </Suspense>
  )
}
