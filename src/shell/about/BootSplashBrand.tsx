/**
 * The brand block that stands while a window starts. The page shows the same block before any script has run, and its
 * look (`boot-splash`) stands there, so that the hand-over from one to the other does not show.
 */
export function BootSplashBrand() {
  return (
    <div className="boot-splash">
      <strong>Parlora</strong>
      <span>Brevant Messenger</span>
    </div>
  )
}
