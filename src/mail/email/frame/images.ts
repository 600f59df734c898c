import { fileNamePart } from './file-name'
import { fetchPicture } from './proxied-picture'

export interface InlineImageReference {
  cid: string | null
  name: string | null
}

export interface ImageResolvers {
  /** The address of a picture that came with the mail. Without it such pictures are placeholders. */
  resolveCid?(reference: InlineImageReference): Promise<string | null>
  /** The address to fetch a remote picture from, in place of its own. The mail never gets to see it. */
  resolveRemoteUrl?(address: string): Promise<string | null>
}

/** What each picture of one body resolved to; null where that failed. */
export type ImageCache = Map<string, Promise<string | null>>

interface Filling extends ImageResolvers {
  showRemote: boolean
  cache: ImageCache
  /** Ends with this load of the frame. */
  signal: AbortSignal
  /** A picture has got another size. */
  onChange(): void
}

function labelOf({ dataset, alt }: HTMLImageElement): string {
  return fileNamePart(dataset.cidName || dataset.cid || '') || fileNamePart(alt.trim())
}

/** Gives the pictures that the server marked their sources, or makes placeholders of them. */
export function fillImages(page: Document, { showRemote, resolveCid, resolveRemoteUrl, cache, signal, onChange }: Filling): void {
  async function remoteAddress(written: string) {
    if (!resolveRemoteUrl) return written
    const address = await resolveRemoteUrl(written)
    return address && fetchPicture(address, signal)
  }

  function showPlaceholder(image: HTMLImageElement, label: string) {
    for (const attribute of ['src', 'width', 'height']) image.removeAttribute(attribute)
    image.alt = label
    image.classList.add('mail-img-missing', label ? 'mail-img-labeled' : 'mail-img-icononly')
    // A picture that has been drawn without a text does not show one that it gets later.
    if (label) image.replaceWith(image.cloneNode())
    onChange()
  }

  async function fill(image: HTMLImageElement, key: string, resolve: () => Promise<string | null>) {
    image.removeAttribute('src')
    if (!cache.has(key))
      cache.set(
        key,
        (async () => resolve())().catch(() => null),
      )
    const address = await cache.get(key)
    if (signal.aborted) return
    if (!address) return showPlaceholder(image, labelOf(image))
    image.addEventListener('error', () => showPlaceholder(image, labelOf(image)), { signal, once: true })
    image.src = address
  }

  // Neither event bubbles.
  for (const outcome of ['load', 'error']) page.addEventListener(outcome, onChange, { signal, capture: true })

  for (const image of page.querySelectorAll('img')) {
    const { safeSrc, extSrc, cid, cidName } = image.dataset
    if (cid || cidName) {
      const reference = { cid: cid || null, name: cidName || null }
      void fill(image, cid ? `cid:${cid}` : `name:${cidName}`, async () => resolveCid?.(reference) ?? null)
    } else if (extSrc !== undefined && !showRemote) {
      showPlaceholder(image, '')
    } else if (extSrc) {
      void fill(image, `remote:${extSrc}`, () => remoteAddress(extSrc))
    } else if (safeSrc) {
      image.src = safeSrc
    }
  }
}
