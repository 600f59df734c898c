import type { CoreBridge } from './core'
import type { Subscribe } from './events'
import type { AiBridge, WebllmBridge, WebllmModelsBridge } from './namespaces/assistant'
import type { CalendarBridge, CalendarCandidatesBridge } from './namespaces/calendar'
import type { ScreenShareBridge, VoiceCallBridge } from './namespaces/desktop/calls'
import type { CaptureBridge } from './namespaces/desktop/capture'
import type { BluetoothBridge, NiimbotBridge } from './namespaces/desktop/devices'
import type { InventoryBridge, VaultBridge } from './namespaces/desktop/library'
import type { DesktopMembers } from './namespaces/desktop/members'
import type { PasswordBridge } from './namespaces/desktop/passwords'
import type { SshBridge } from './namespaces/desktop/ssh'
import type { RendererOtaBridge, SkillsBridge, UpdateBridge } from './namespaces/desktop/updates'
import type { FeedIntegrationsBridge, OutgoingWebhooksBridge } from './namespaces/integrations'
import type { MailBridge } from './namespaces/mail'
import type { PluginBridge, PluginsBridge } from './namespaces/plugins'
import type { ProjectsBridge } from './namespaces/projects'
import type { ProposalsBridge } from './namespaces/proposals'
import type { AckRequestsBridge, ApprovalsBridge, DocRequestsBridge } from './namespaces/requests'
import type { DiagnosticsBridge, SystemBridge } from './namespaces/system'
import type { ThreadsBridge } from './namespaces/threads'
import type { RestPicksBridge, StatusBoardBridge, TasksBridge, WeeklyReportBridge } from './namespaces/work'

/** What every host offers. Optional is what an older desktop application may lack: `hostPart` gives it, or fails with a text for the user. */
export interface SharedBridge extends CoreBridge {
  threads: ThreadsBridge
  tasks: TasksBridge
  statusBoard: StatusBoardBridge
  restPicks: RestPicksBridge
  weeklyReport?: Partial<WeeklyReportBridge>
  approvals?: ApprovalsBridge
  docRequests: DocRequestsBridge
  ackRequests: AckRequestsBridge
  calendar: CalendarBridge
  calendarCandidates: CalendarCandidatesBridge
  mail?: MailBridge
  projects: ProjectsBridge
  proposals: ProposalsBridge
  outgoingWebhooks: OutgoingWebhooksBridge
  feedIntegrations: FeedIntegrationsBridge
  ai?: AiBridge
  webllm?: WebllmBridge
  webllmModels: WebllmModelsBridge
  plugin: PluginBridge
  plugins?: PluginsBridge
  system: SystemBridge
  diagnostics: DiagnosticsBridge
}

/**
 * What only the desktop host offers. Elsewhere the members can still be read and called: subscriptions then never fire
 * and everything else fails with `NotImplementedError`, so ask `hostCapabilities` before offering what needs them.
 */
interface DesktopBridge extends DesktopMembers {
  voiceCall?: VoiceCallBridge
  screenShare: ScreenShareBridge
  capture: CaptureBridge
  inventory?: InventoryBridge
  vault?: VaultBridge
  password: PasswordBridge
  ssh?: SshBridge
  bluetooth: BluetoothBridge
  niimbot: NiimbotBridge
  update?: UpdateBridge
  rendererOta?: Partial<RendererOtaBridge>
  skills: SkillsBridge
}

/** Everything the interface asks of its host. The desktop host supplies the object; elsewhere the web adapter does. */
export type Bridge = SharedBridge & DesktopBridge

/** A message notice as the desktop's popup window gets it. */
export interface NotificationToast {
  id: string
  title: string
  body: string
  channel_slug: string | null
  channel_name?: string | null
  peer_tag?: string | null
  reply_to_id?: string | null
  image?: string | null
  sound?: boolean
}

/** The desktop's notification popup; a do-nothing object elsewhere. */
export interface ToastPopup {
  ready(): void
  resize(height: number): void
  activate(notice: { id: string; channel_slug: string | null; peer_tag?: string | null }): void
  closeAll(): void
  onAdd: Subscribe<NotificationToast>
  onDismissIds: Subscribe<string[]>
  onDismissConv?: Subscribe<{ channel_slug?: string | null; peer_tag?: string | null; thread_parent_id?: string | null }>
  onDismissAll?: Subscribe<void>
}

declare global {
  var api: Bridge
  var toast: ToastPopup
}
