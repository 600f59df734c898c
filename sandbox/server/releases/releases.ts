import { randomBytes } from 'node:crypto'
import { readdir, readFile } from 'node:fs/promises'
import { join, relative, sep } from 'node:path'
import { Refusal } from '../refusal'
import { type BundleFiles, packBundle } from './signed-bundle'

/** A bundle of the page that the hosts load without being installed anew. */
interface ScreenRelease {
  /** When it was published, in seconds since 1970. */
  buildId: number
  notes: string
  bundle: Buffer
}

/** The newest package of the phone app, as its manifest tells it. */
export interface PhoneAppRelease {
  version: string
  min_supported_version?: string
  requires_reinstall?: boolean
  bundle_commit?: string
  files?: { url: string }[]
}

/** The newest version of the desktop application. */
export interface DesktopAppRelease {
  version: string
  releaseNotes?: string
  /** Its installer asks for an administrator. */
  needsPassword?: boolean
}

export type Releases = ReturnType<typeof createReleases>

const installerBytes = 4 * 1024 ** 2
const stampFile = 'ota-build.json'

/** What the maker has published: at first only what the hosts already have. Newer screens are those of the built page, stamped anew. */
export function createReleases(page: string | undefined) {
  let screens: ScreenRelease | undefined
  let phoneApp: PhoneAppRelease = { version: '1.0.0' }
  let desktopApp: DesktopAppRelease = { version: '1.0.0' }
  const listeners: (() => void)[] = []
  const announce = () => {
    for (const listener of listeners) listener()
  }
  return {
    screens: () => screens,
    phoneApp: () => phoneApp,
    desktopApp: () => desktopApp,
    /** Tells desktop hosts, which look for news by themselves. */
    onPublish: (listener: () => void) => void listeners.push(listener),
    async publishScreens(notes: string): Promise<ScreenRelease> {
      if (!page) throw new Refusal(409, 'This sandbox serves no page.')
      const files = await readFolder(page)
      const stamp = JSON.parse(String(files.get(stampFile) ?? '{"buildId":0}'))
      const buildId = Math.max(Math.floor(Date.now() / 1000), stamp.buildId + 1, (screens?.buildId ?? 0) + 1)
      files.set(stampFile, Buffer.from(JSON.stringify({ ...stamp, buildId })))
      screens = { buildId, notes, bundle: packBundle(files) }
      announce()
      return screens
    },
    publishPhoneApp(release: PhoneAppRelease): void {
      phoneApp = release
    },
    publishDesktopApp(release: DesktopAppRelease): void {
      desktopApp = release
      announce()
    },
    /** Nothing in it can be installed; only its size and its signature are those of an installer. */
    desktopInstaller: (): Buffer => packBundle(new Map([['installer', randomBytes(installerBytes)]])),
  }
}

async function readFolder(folder: string): Promise<BundleFiles> {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true })
  const paths = entries.filter((entry) => entry.isFile()).map((entry) => join(entry.parentPath, entry.name))
  return new Map(
    await Promise.all(
      paths.map(async (path): Promise<[string, Buffer]> => [relative(folder, path).replaceAll(sep, '/'), await readFile(path)]),
    ),
  )
}
