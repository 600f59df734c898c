/** A built page starts with the styles of its first screen; those of all screens wait in a sheet that is switched off. */
const waitingSheet = () => document.querySelector<HTMLLinkElement>('link[rel="stylesheet"][disabled]')

let loading: Promise<void> | undefined

function switchOn(sheet: HTMLLinkElement): Promise<void> {
  return new Promise((resolve, reject) => {
    // A copy, since a sheet that could not be fetched is not fetched again.
    const copy = sheet.cloneNode()
    if (!(copy instanceof HTMLLinkElement)) return resolve()
    copy.disabled = false
    copy.onload = () => {
      sheet.remove()
      resolve()
    }
    copy.onerror = () => {
      copy.remove()
      reject(new Error(`The style sheet ${copy.href} is gone`))
    }
    sheet.after(copy)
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
