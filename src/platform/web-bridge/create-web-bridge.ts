/*
 * Puts the bridge together from member groups and namespaces that are made elsewhere; it sends
 * nothing itself. The core groups are merged into one flat object, whose members then stand beside
 * the namespaces in the result. Only the plugin bridge is built per call, around the given
 * `findPlugin`; the other parts are module-level objects, so two bridges would share them and
 * their state.
 */
import type { SharedBridge } from '~/platform/bridge/bridge'
import type { CoreBridge } from '~/platform/bridge/core'
import { channelMembers } from './core/channels'
import { eventMembers } from './core/events'
import { fileMembers } from './core/files'
import { feedMembers, messageMembers } from './core/messages'
import { desktopOnlyMembers, pageMembers } from './core/page'
import { peopleMembers } from './core/people'
import { preferenceMembers } from './core/preferences'
import { getSettings } from './core/settings'
import { signInMembers } from './core/sign-in'
import { ai, webllm, webllmModels } from './namespaces/assistant'
import { calendar, calendarCandidates } from './namespaces/calendar'
import { feedIntegrations, outgoingWebhooks } from './namespaces/integrations'
import { mail } from './namespaces/mail/mail'
import { createPluginBridge, type FindPlugin, plugins } from './namespaces/plugins'
import { projects, proposals } from './namespaces/projects'
import { ackRequests, approvals, docRequests } from './namespaces/requests'
import { diagnostics, system } from './namespaces/system'
import { threads } from './namespaces/threads'
import { restPicks, statusBoard, tasks, weeklyReport } from './namespaces/work'

/** The bridge of browser and phone: each member becomes a request, a frame of the connection, or something the page can do. */
export function createWebBridge(findPlugin: FindPlugin) {
  // Where two groups hold the same name the later one wins, so the order of the spreads matters.
  // The annotation makes the compiler ask for each required member of `CoreBridge`.
  const core: CoreBridge = {
    __web: true,
    __desktop: false,
    getSettings,
    ...pageMembers,
    ...signInMembers,
    ...channelMembers,
    ...preferenceMembers,
    ...messageMembers,
    ...feedMembers,
    ...peopleMembers,
    ...fileMembers,
    ...desktopOnlyMembers,
    ...eventMembers,
  }
  // `satisfies` demands an entry for each namespace of `SharedBridge`, yet only checks that it is
  // an object. The return type stays the exact one, so callers see just what a namespace really
  // offers here.
  return {
    threads,
    tasks,
    statusBoard,
    restPicks,
    weeklyReport,
    approvals,
    docRequests,
    ackRequests,
    calendar,
    calendarCandidates,
    mail,
    projects,
    proposals,
    outgoingWebhooks,
    feedIntegrations,
    ai,
    webllm,
    webllmModels,
    plugin: createPluginBridge(findPlugin),
    plugins,
    system,
    diagnostics,
    ...core,
  } satisfies Record<Exclude<keyof SharedBridge, keyof CoreBridge>, object>
}
