/*
 * Fetches all that the campaigns tab needs with parallel requests; if one of them fails, the whole
 * load fails.
 */
import { signageApi } from '../service'

export async function loadCampaigns() {
  const [campaigns, playlists, groups, { items: displays, facets }] = await Promise.all([
    signageApi.listCampaigns(),
    signageApi.listPlaylists(),
    signageApi.listDisplayGroups(),
    signageApi.listDisplays(),
  ])
  return { campaigns, playlists, groups, displays, tags: facets.tags }
}

export type CampaignsData = Awaited<ReturnType<typeof loadCampaigns>>
