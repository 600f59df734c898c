/**
 * A built page starts with the styles of its first screen. Those of all screens wait behind a `rel` that no browser knows: a
 * sheet that is merely `disabled` is fetched at the start by some.
 */
const waitingSheet = () => document.querySelector<HTMLLinkElement>('link[rel="all-styles"]')

let loading: Promise<void> | undefined

function switchOn(sheet: HTMLLinkElement): Promise<void> {
  return new Promise((resolve, reject) => {
    sheet.onload = () => resolve()
    sheet.onerror = () => {
      sheet.rel = 'all-styles'
      reject(new Error(`The style sheet ${sheet.href} is gone`))
    }
    sheet.rel = 'stylesheet'
  })
}

/** Resolves once the page has the styles that code loaded on demand may use. After a failure the next call tries again. */
export function allStyles(): Promise<void> {
  const sheet = loading ? null : waitingSheet()
  if (sheet)
    loading = switchOn(sheet).catch((failure: unknown) => {
      loading = undefined
      throw failure
    })
  return loading ?? Promise.resolve()
}
