import * as vision from '~/assistant/vision'
import * as androidMirror from '~/calls/android-mirror'
import * as screenShare from '~/calls/screen-share'
import * as voiceCall from '~/calls/voice-call'
import * as cctvAnalysis from '~/devices/cctv-analysis'
import * as ipScanner from '~/devices/ip-scanner'
import * as mdnsBrowser from '~/devices/mdns-browser'
import * as niimbotPrinter from '~/devices/niimbot-printer'
import * as rtspPlayer from '~/devices/rtsp-player'
import type { PluginManifest } from '~/foundation/plugins/manifest'
import * as bookmark from '~/library/bookmark'
import * as businessCard from '~/library/business-card'
import * as contacts from '~/library/contacts'
import * as fileVault from '~/library/file-vault'
import * as imageToPdf from '~/library/image-to-pdf'
import * as sharedInventory from '~/library/shared-inventory'
import * as email from '~/mail/email'
import * as orgAdmin from '~/org/org-admin'
import * as employeePerformance from '~/projects/employee-performance'
import * as ganttChart from '~/projects/gantt-chart'
import * as reportPortalIntegration from '~/projects/report-portal-integration'
import * as reportViewer from '~/projects/report-viewer'
import * as approval from '~/requests/approval'
import * as leaveManagement from '~/requests/leave-management'
import * as receiptManager from '~/requests/receipt-manager'
import * as digitalSignage from '~/signage/digital-signage'
import * as colorPicker from '~/tools/color-picker'
import * as minigame from '~/tools/minigame'
import * as scenarioRunner from '~/tools/scenario-runner'
import * as scratchpad from '~/tools/scratchpad'
import * as screenCapture from '~/tools/screen-capture'
import * as sshTerminal from '~/tools/ssh-terminal'
import * as passwordManager from '~/vault/password-manager'
import * as tasks from '~/work/tasks'
import * as weeklyReport from '~/work/weekly-report'

/** Every built-in plugin, in the order in which lists show them. A new one is added here. */
export const pluginModules = {
  './android-mirror/index': androidMirror,
  './approval/index': approval,
  './bookmark/index': bookmark,
  './business-card/index': businessCard,
  './cctv-analysis/index': cctvAnalysis,
  './color-picker/index': colorPicker,
  './contacts/index': contacts,
  './digital-signage/index': digitalSignage,
  './email/index': email,
  './employee-performance/index': employeePerformance,
  './file-vault/index': fileVault,
  './gantt-chart/index': ganttChart,
  './image-to-pdf/index': imageToPdf,
  './ip-scanner/index': ipScanner,
  './leave-management/index': leaveManagement,
  './mdns-browser/index': mdnsBrowser,
  './minigame/index': minigame,
  './niimbot-printer/index': niimbotPrinter,
  './org-admin/index': orgAdmin,
  './password-manager/index': passwordManager,
  './receipt-manager/index': receiptManager,
  './report-portal-integration/index': reportPortalIntegration,
  './report-viewer/index': reportViewer,
  './rtsp-player/index': rtspPlayer,
  './scenario-runner/index': scenarioRunner,
  './scratchpad/index': scratchpad,
  './screen-capture/index': screenCapture,
  './screen-share/index': screenShare,
  './shared-inventory/index': sharedInventory,
  './ssh-terminal/index': sshTerminal,
  './tasks/index': tasks,
  './vision/index': vision,
  './voice-call/index': voiceCall,
  './weekly-report/index': weeklyReport,
} satisfies Record<string, { manifest: PluginManifest }>
