/*
 * Types three kinds of request a user can send round: approval documents, requests for files and
 * requests for a signature. Each has its own bridge, and an id links the steps from creation to
 * closing. Many steps answer `unknown`, so a caller that needs the new state has to fetch it again
 * with `get`.
 */
import type { AttachmentRecord } from '../records'
import type {
  ApprovalBox,
  ApprovalCreateRequest,
  ApprovalDocument,
  ApprovalTemplate,
  LinePreset,
  LineStep,
} from '../tool-records/approvals'
import type {
  AckRequestDetail,
  DocRequestDetail,
  DocRequestStatus,
  PendingSignNotice,
  ReviewDecision,
  RosterCandidate,
  Signature,
} from '../tool-records/request-cards'

export interface ApprovalsBridge {
  templates(): Promise<{ templates: ApprovalTemplate[] }>
  list(filter: { box?: ApprovalBox; limit?: number }): Promise<{ items: ApprovalDocument[] }>
  /**
   * A Partial record: a box may have no entry, so a counter reads it with a fallback of 0.
   */
  stats(): Promise<Partial<Record<ApprovalBox, number>>>
  get(id: string): Promise<ApprovalDocument>
  create(document: ApprovalCreateRequest): Promise<unknown>
  update(id: string, patch: object): Promise<unknown>
  submit(id: string): Promise<unknown>
  approve(id: string, comment?: string): Promise<unknown>
  /**
   * A rejection must come with a comment, while `approve` can do without one. The type still
   * accepts an empty text.
   */
  reject(id: string, comment: string): Promise<unknown>
  cancel(id: string): Promise<unknown>
  remove(id: string): Promise<unknown>
  audit(id: string): Promise<unknown>
  linePresets(): Promise<{ items: LinePreset[] }>
  recentLine(): Promise<{ steps: LineStep[] }>
  saveLinePreset(name: string, steps: LineStep[]): Promise<unknown>
  touchLinePreset(id: string): Promise<unknown>
  deleteLinePreset(id: string): Promise<unknown>
}

export interface DocRequestsBridge {
  create(request: object): Promise<{ request: DocRequestDetail }>
  get(id: string): Promise<DocRequestDetail>
  status(id: string): Promise<DocRequestStatus>
  submit(id: string, submission: { attachments: AttachmentRecord[]; note?: string }): Promise<unknown>
  withdraw(id: string): Promise<unknown>
  /**
   * `userTag` picks whose submission is judged, since one request can have several submitters. The
   * answer is the whole request, not just that one submission.
   */
  review(id: string, userTag: string, review: { status: ReviewDecision; note?: string }): Promise<DocRequestDetail>
  setStatus(id: string, action: 'close' | 'reopen'): Promise<DocRequestDetail>
  /** Desktop host only: it asks where to save the archive. */
  downloadZip(
    id: string,
    userTags: string[],
    fileName: string,
  ): Promise<{ saved: boolean; path?: string; canceled?: boolean; error?: string }>
}

export interface AckRequestsBridge {
  create(request: object): Promise<unknown>
  rosterPreview(slug: string): Promise<{ candidates: RosterCandidate[] }>
  /**
   * Can resolve to undefined, as can `close`, so check the detail before reading from it.
   */
  get(id: string): Promise<AckRequestDetail | undefined>
  sign(id: string, signature: Signature): Promise<unknown>
  pinStatus(): Promise<{ has_pin: boolean }>
  /**
   * Takes a bare `object`, so the compiler does not check the field names; `pinStatus` tells only
   * whether a PIN exists.
   */
  setPin(request: object): Promise<unknown>
  resetPin(): Promise<unknown>
  remind(id: string): Promise<{ reminded: number }>
  close(id: string): Promise<AckRequestDetail | undefined>
  /** What the user has yet to sign. */
  mine?(): Promise<{ items: PendingSignNotice[] }>
  /**
   * Hands over the CSV as text and saves nothing itself, unlike `downloadZip` above.
   */
  exportCsv(id: string): Promise<string>
}
