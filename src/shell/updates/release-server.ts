import { serverBaseUrl } from '~/platform/bridge/host'

/** Where releases are published; an address that ends in "/releases". */
export const releaseBase: string = import.meta.env.VITE_RELEASE_BASE || `${serverBaseUrl}/releases`

/** The page people download installers from, unless the host names another one. */
export const defaultReleasePage = `${releaseBase}/`
