import { useKitTexts } from '~/foundation/i18n/kit-texts'

/** For a list or page on its way. Shows nothing at first, so that quick answers don't flicker. */
export function Loading({ text }: { text?: string }) {
  const texts = useKitTexts()
  return (
    <div role="status" className="late flex h-full flex-col items-center justify-center gap-3 p-6 text-muted">
      <span aria-hidden="true" className="spinner spinner-page" />
      {text ?? texts.loading}
    </div>
  )
}
