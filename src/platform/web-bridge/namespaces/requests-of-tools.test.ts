/*
 * Runs calls of the web bridge's namespaces against a stubbed fetch and compares what goes out and
 * what comes back. standInServer records each request as one line of text along with its token
 * header, and answers through server.answer, which a test may replace. The first table pins
 * method, path, query and body; the later tests pin how answers are unwrapped, what failed calls
 * turn into and how long a slow one is waited for. Recorder and answer are reset before each test,
 * while the initSession mock and the assistant's context are not reset there.
 */
import { expect, test, vi } from 'vitest'
import type { AiCandidateDraft } from '~/platform/bridge/tool-records/calendar-candidates'
import { standInServer } from '../testing/wire'
import { ai, webllmModels } from './assistant'
import { calendar, calendarCandidates } from './calendar'
import { feedIntegrations, outgoingWebhooks } from './integrations'
import { mail } from './mail/mail'
import { projects, proposals } from './projects'
import { ackRequests, approvals, docRequests } from './requests'
import { diagnostics, system } from './system'
import { threads } from './threads'
import { restPicks, statusBoard, tasks, weeklyReport } from './work'

/**
 * Vitest moves vi.mock above the imports, so its factory could not rely on an ordinary constant
 * declared here. vi.hoisted moves this mock up as well, and the health test can later ask whether
 * it was called. It resolves at once and sends nothing, so it adds no line to server.requests.
 */
const initSession = vi.hoisted(() => vi.fn(async () => {}))
// The session module is replaced as a whole by these two names. The fixed token 'T' is what shows
// up as client_token in the expected queries and bodies, and as the header value in server.tokens.
vi.mock('~/platform/session/session', () => ({ initSession, getClientToken: () => 'T' }))

/**
 * Called at the top level so that the beforeEach inside it applies to the whole file. Read its
 * fields anew in each test: the hook assigns new arrays, so a reference to server.requests taken
 * earlier would go stale.
 */
const server = standInServer()

/** An id as no path would take it unencoded. */
const id = 'a/b'
const day = '2026-03-12'
/**
 * Key order counts here and in the objects below, because bodies are compared as JSON text and
 * JSON.stringify writes these keys in the order they were set.
 */
const entry = { date: day, today: '', upcoming: '', blockers: '', source: 'manual' } as const
const report = { period: '', from: '', to: '', github_urls: [], include_messages: true, display_name: '' }
/**
 * JSON.stringify keeps null but drops undefined, so the draft rows also pin that open fields are
 * sent as null.
 */
const draft = { title: '회의', start_at: null, end_at: null, all_day: false, location: null, recurrence: null, needs_confirmation: false }
/**
 * Wraps the same draft with attendees and calendar_id, which follow the spread fields in the JSON
 * text.
 */
const aiDraft: AiCandidateDraft = {
  mode: 'auto',
  model_id: 'm',
  confidence: 1,
  parse_warnings: [],
  draft: { ...draft, attendees: [], calendar_id: null },
}
/**
 * Builds the expected body of calls that carry the token inside it. The token goes last because
 * that is where it stands in the sent text: { title: '공지' } becomes
 * {"title":"공지","client_token":"T"}. In another order the comparison would fail, although the JSON
 * means the same.
 */
const withToken = (body: object) => JSON.stringify({ ...body, client_token: 'T' })
/**
 * Both passed to proposals.fromChannel and stringified in the same row, which pins that the null
 * approver_role is sent along.
 */
const fromChannel = { channel_slug: 'jeju', name: '제주', approval_state: 'unconfirmed', approver_role: null } as const

// Each row pairs the expected request with the call that should send it. The id 'a/b' must arrive
// as a%2Fb, since a bare slash would address another path. An undefined filter field leaves no
// trace in the query (q in the task list), while an empty list of user tags stays as `user_tags=`.
// A trailing {} means an empty JSON object was sent; a POST without it, such as device-code, has
// no body. Optional methods are called with `?.` in an async arrow to keep the result a promise;
// if one were absent, the row would fail for want of a request.
test.each<[string, () => Promise<unknown>]>([
  ['GET /messages/a%2Fb/replies?limit=50', () => threads.replies(id)],
  ['GET /messages/a%2Fb/replies?before=x&limit=5', () => threads.replies(id, { before: 'x', limit: 5 })],
  ['GET /threads/me?limit=100', async () => threads.inbox?.()],
  ['GET /threads/me/unread-summary', async () => threads.unreadSummary?.()],
  ['POST /threads/a%2Fb/mark-read {}', async () => threads.markRead?.(id)],
  ['POST /threads/a%2Fb/mark-read {"up_to_reply_id":"r"}', async () => threads.markRead?.(id, 'r')],
  ['POST /threads/a%2Fb/ai-reply {"prompt":"요약"}', async () => threads.aiReply?.(id, { prompt: '요약' })],
  ['POST /threads/a%2Fb/follow {}', () => threads.follow(id)],
  ['POST /threads/a%2Fb/unfollow {}', () => threads.unfollow(id)],
  ['POST /threads/a%2Fb/mute {}', () => threads.mute(id)],
  ['POST /threads/a%2Fb/unmute {}', () => threads.unmute(id)],

  ['GET /tasks?scope=mine&limit=5', () => tasks.list({ scope: 'mine', q: undefined, limit: 5 })],
  ['GET /tasks/stats', () => tasks.stats()],
  ['GET /tasks/a%2Fb', () => tasks.get(id)],
  ['POST /tasks {"title":"견적"}', () => tasks.create({ title: '견적' })],
  ['PATCH /tasks/a%2Fb {"status":"done"}', () => tasks.update(id, { status: 'done' })],
  ['DELETE /tasks/a%2Fb {"client_token":"T"}', () => tasks.remove(id)],
  ['POST /tasks/a%2Fb/comments {"text":"네"}', () => tasks.addComment(id, '네')],

  ['GET /status-board?date=2026-03-12', () => statusBoard.get({ date: day })],
  ['GET /status-board/me', () => statusBoard.me()],
  [`PUT /status-board/me ${JSON.stringify(entry)}`, () => statusBoard.saveMe(entry)],
  ['POST /status-board/me/ai-draft {"date":"2026-03-12"}', () => statusBoard.aiDraft(day)],
  ['GET /status-board/highlights?date=2026-03-12', () => statusBoard.highlights(day)],
  ['GET /status-board/history?user_tag=kim&days=14', () => statusBoard.history('kim')],
  ['GET /status-board/aces', () => statusBoard.aces()],
  ['POST /status-board/me/connect {}', () => statusBoard.connect()],
  ['GET /status-board/me/connections', () => statusBoard.connections()],
  ['POST /status-board/me/connections/a%2Fb/revoke {}', () => statusBoard.revoke(id)],
  ['GET /status-board/config', () => statusBoard.getConfig()],
  ['PUT /status-board/config {"excluded_tags":["kim"]}', () => statusBoard.saveConfig(['kim'])],

  ['GET /rest-picks?category=food', () => restPicks.list({ category: 'food' })],
  ['POST /rest-picks {}', () => restPicks.create()],
  ['PATCH /rest-picks/a%2Fb {}', () => restPicks.update(id)],
  ['DELETE /rest-picks/a%2Fb {}', () => restPicks.remove(id)],
  ['POST /rest-picks/a%2Fb/like {}', () => restPicks.like(id)],

  [`POST /weekly-report/summarize ${JSON.stringify(report)}`, () => weeklyReport.summarize(report)],
  ['GET /weekly-report/github/status', () => weeklyReport.githubStatus()],
  ['POST /weekly-report/github/device-code', () => weeklyReport.githubDeviceCode()],
  ['POST /weekly-report/github/device-poll {"device_code":"c"}', () => weeklyReport.githubDevicePoll('c')],
  ['POST /weekly-report/github/disconnect', () => weeklyReport.githubDisconnect()],
  ['GET /weekly-report/github/repos', () => weeklyReport.githubRepos()],

  ['GET /approvals/templates', () => approvals.templates()],
  ['GET /approvals?box=pending', () => approvals.list({ box: 'pending' })],
  ['GET /approvals/stats', () => approvals.stats()],
  ['GET /approvals/a%2Fb', () => approvals.get(id)],
  [
    'POST /approvals {"template_key":"leave","title":"휴가","fields":[],"steps":[],"references":[],"action":"save"}',
    () => approvals.create({ template_key: 'leave', title: '휴가', fields: [], steps: [], references: [], action: 'save' }),
  ],
  ['PATCH /approvals/a%2Fb {"title":"휴가"}', () => approvals.update(id, { title: '휴가' })],
  ['POST /approvals/a%2Fb/submit {}', () => approvals.submit(id)],
  ['POST /approvals/a%2Fb/approve {"comment":"네"}', () => approvals.approve(id, '네')],
  ['POST /approvals/a%2Fb/reject {"comment":"왜"}', () => approvals.reject(id, '왜')],
  ['POST /approvals/a%2Fb/cancel {}', () => approvals.cancel(id)],
  ['DELETE /approvals/a%2Fb {}', () => approvals.remove(id)],
  ['GET /approvals/a%2Fb/audit', () => approvals.audit(id)],
  ['GET /approvals/line-presets', () => approvals.linePresets()],
  ['GET /approvals/line-presets/recent', () => approvals.recentLine()],
  ['POST /approvals/line-presets {"name":"팀","steps":[]}', () => approvals.saveLinePreset('팀', [])],
  ['POST /approvals/line-presets/a%2Fb/touch {}', () => approvals.touchLinePreset(id)],
  ['DELETE /approvals/line-presets/a%2Fb {}', () => approvals.deleteLinePreset(id)],

  ['POST /document-requests {"title":"서류","client_token":"T"}', () => docRequests.create({ title: '서류' })],
  ['GET /document-requests/a%2Fb?client_token=T', () => docRequests.get(id)],
  ['GET /document-requests/a%2Fb/status?client_token=T', () => docRequests.status(id)],
  ['POST /document-requests/a%2Fb/submit {"attachments":[],"client_token":"T"}', () => docRequests.submit(id, { attachments: [] })],
  ['DELETE /document-requests/a%2Fb/submissions/me {"client_token":"T"}', () => docRequests.withdraw(id)],
  [
    'PATCH /document-requests/a%2Fb/submissions/kim%40x/review {"status":"accepted","client_token":"T"}',
    () => docRequests.review(id, 'kim@x', { status: 'accepted' }),
  ],
  ['POST /document-requests/a%2Fb/reopen {"client_token":"T"}', () => docRequests.setStatus(id, 'reopen')],

  ['POST /ack-requests {"title":"공지","client_token":"T"}', () => ackRequests.create({ title: '공지' })],
  ['GET /ack-requests/roster-preview?channel=dev&client_token=T', () => ackRequests.rosterPreview('dev')],
  ['GET /ack-requests/a%2Fb?client_token=T', () => ackRequests.get(id)],
  ['POST /ack-requests/a%2Fb/sign {"pin":"0000","client_token":"T"}', () => ackRequests.sign(id, { pin: '0000' })],
  ['GET /ack-requests/pin/status?client_token=T', () => ackRequests.pinStatus()],
  ['POST /ack-requests/pin {"pin":"0000","client_token":"T"}', () => ackRequests.setPin({ pin: '0000' })],
  ['POST /ack-requests/pin/reset {"client_token":"T"}', () => ackRequests.resetPin()],
  ['POST /ack-requests/a%2Fb/remind {"client_token":"T"}', () => ackRequests.remind(id)],
  ['POST /ack-requests/a%2Fb/close {"client_token":"T"}', () => ackRequests.close(id)],
  ['GET /ack-requests/mine?client_token=T', async () => ackRequests.mine?.()],
  ['GET /ack-requests/a%2Fb/export.csv?client_token=T', () => ackRequests.exportCsv(id)],

  ['GET /calendar/calendars?client_token=T', () => calendar.listCalendars()],
  [
    'POST /calendar/calendars {"name":"팀","color":"","type":"team","visibility":"public","client_token":"T"}',
    () => calendar.createCalendar({ name: '팀', color: '', type: 'team', visibility: 'public' }),
  ],
  ['PATCH /calendar/calendars/a%2Fb {"name":"팀","client_token":"T"}', () => calendar.updateCalendar(id, { name: '팀' })],
  ['DELETE /calendar/calendars/a%2Fb {"client_token":"T"}', () => calendar.deleteCalendar(id)],
  ['GET /calendar/calendars/a%2Fb/export.ics?client_token=T', () => calendar.exportIcs(id)],
  ['GET /calendar/events?start=1&client_token=T', () => calendar.listEvents({ start: '1' })],
  ['POST /calendar/events {"title":"회의","client_token":"T"}', () => calendar.createEvent({ title: '회의' })],
  ['PATCH /calendar/events/a%2Fb {"title":"회의","client_token":"T"}', () => calendar.updateEvent(id, { title: '회의' })],
  ['DELETE /calendar/events/a%2Fb {"client_token":"T"}', () => calendar.deleteEvent(id)],
  [
    'DELETE /calendar/events/a%2Fb?scope=this&occurrence=2026-03-12 {"client_token":"T"}',
    () => calendar.deleteEvent(id, { scope: 'this', occurrence: day }),
  ],
  ['GET /calendar/freebusy?user_tags=&start=1&end=2&client_token=T', () => calendar.freeBusy([], '1', '2')],
  ['GET /calendar/timeline?user_tags=kim%2Clee&start=1&end=2&client_token=T', () => calendar.timeline(['kim', 'lee'], '1', '2')],
  ['POST /calendar/events/a%2Fb/rsvp {"status":"accepted","client_token":"T"}', () => calendar.rsvp(id, 'accepted')],

  ['GET /message-calendar-candidates/by-message/a%2Fb?client_token=T', () => calendarCandidates.byMessage(id)],
  ['POST /message-calendar-candidates/detect/a%2Fb {"mode":"auto","client_token":"T"}', () => calendarCandidates.detect(id, 'auto')],
  [`POST /message-calendar-candidates/ai-draft/a%2Fb ${withToken(aiDraft)}`, () => calendarCandidates.upsertAiDraft(id, aiDraft)],
  [`PATCH /message-calendar-candidates/a%2Fb/draft ${withToken(draft)}`, () => calendarCandidates.updateDraft(id, draft)],
  ['POST /message-calendar-candidates/a%2Fb/save {"client_token":"T"}', () => calendarCandidates.save(id)],
  ['POST /message-calendar-candidates/a%2Fb/dismiss {"client_token":"T"}', () => calendarCandidates.dismiss(id)],

  ['GET /projects', () => projects.list()],
  ['GET /projects?year=2026', () => projects.list({ year: 2026, mine: false })],
  ['GET /projects?mine=1', () => projects.list({ mine: true })],
  ['GET /projects/stats?year=2026', () => projects.stats({ year: 2026 })],
  ['GET /projects/a%2Fb', () => projects.detail(id)],
  ['GET /projects/metrics', () => projects.metrics({})],
  ['GET /projects/metric-field?component=sales&year=2026', () => projects.metricField('sales', 2026)],
  ['POST /projects/metrics/a%2Fb/analyze {"year":null}', () => projects.analyzeMetric(id, { year: null })],
  ['GET /projects/metrics/a%2Fb/analyses', () => projects.metricAnalyses(id)],
  ['GET /projects/meta', () => projects.meta()],
  ['GET /projects/pick-targets', () => projects.pickTargets()],
  ['GET /projects/years', () => projects.years()],
  ['POST /projects/sync {}', () => projects.sync()],
  ['GET /projects/sync/status', () => projects.syncStatus()],
  ['PUT /projects/a%2Fb/membership {"mine":false}', () => projects.setMembership(id, false)],
  ['GET /projects/a%2Fb/notes', () => projects.notes.list(id)],
  ['POST /projects/a%2Fb/notes {"body":"메모"}', () => projects.notes.create(id, '메모')],
  ['PATCH /projects/a%2Fb/notes/n%3F {"body":"메모"}', () => projects.notes.update(id, 'n?', '메모')],
  ['DELETE /projects/a%2Fb/notes/n%3F {}', () => projects.notes.remove(id, 'n?')],

  ['GET /proposals?stage=1', () => proposals.list({ stage: '1' })],
  ['GET /proposals/stats', () => proposals.stats()],
  ['GET /proposals/a%2Fb', () => proposals.get(id)],
  ['POST /proposals {"name":"제주"}', () => proposals.create({ name: '제주' })],
  ['PATCH /proposals/a%2Fb {"name":"제주"}', () => proposals.update(id, { name: '제주' })],
  ['POST /proposals/a%2Fb/promote {"project_code":"B1"}', () => proposals.promote(id, 'B1')],
  [`POST /proposals/from-channel ${JSON.stringify(fromChannel)}`, () => proposals.fromChannel(fromChannel)],
  ['GET /proposals/for-channel/a%2Fb', () => proposals.forChannel(id)],
  ['POST /proposals/a%2Fb/advance {"note":""}', () => proposals.advance(id)],
  ['POST /proposals/a%2Fb/revert {}', () => proposals.revert(id)],
  ['DELETE /proposals/a%2Fb {}', () => proposals.remove(id)],
  ['GET /proposals/a%2Fb/activities', () => proposals.activities.list(id)],
  ['POST /proposals/a%2Fb/activities {"x":1}', () => proposals.activities.create(id, { x: 1 })],
  ['PATCH /proposals/a%2Fb/activities/n%3F {"x":1}', () => proposals.activities.update(id, 'n?', { x: 1 })],
  ['DELETE /proposals/a%2Fb/activities/n%3F {}', () => proposals.activities.remove(id, 'n?')],

  ['GET /outgoing-webhooks', () => outgoingWebhooks.list()],
  ['POST /outgoing-webhooks {"x":1}', () => outgoingWebhooks.create({ x: 1 })],
  ['PATCH /outgoing-webhooks/a%2Fb {"x":1}', () => outgoingWebhooks.update(id, { x: 1 })],
  ['DELETE /outgoing-webhooks/a%2Fb {}', () => outgoingWebhooks.remove(id)],
  ['POST /outgoing-webhooks/a%2Fb/test {}', () => outgoingWebhooks.test(id)],
  ['GET /channel-feeds', () => feedIntegrations.list()],
  ['POST /channel-feeds {"x":1}', () => feedIntegrations.create({ x: 1 })],
  ['PATCH /channel-feeds/a%2Fb {"x":1}', () => feedIntegrations.update(id, { x: 1 })],
  ['DELETE /channel-feeds/a%2Fb {}', () => feedIntegrations.remove(id)],
  ['POST /channel-feeds/a%2Fb/test {}', () => feedIntegrations.test(id)],
  ['POST /channel-feeds/a%2Fb/run {}', () => feedIntegrations.run(id)],
  ['GET /channel-feeds/a%2Fb/runs', async () => feedIntegrations.runs?.(id)],
  ['GET /channel-feeds/a%2Fb/runs?limit=20', async () => feedIntegrations.runs?.(id, 20)],

  ['POST /ai/chat {"messages":[]}', () => ai.chat({ messages: [] })],
  ['POST /channel-ai/context {"slug":"dev","query":"왜"}', () => ai.channelContext('dev', '왜')],
  ['POST /channel-ai/ask {"slug":"dev","query":"왜","history":[]}', () => ai.channelAsk('dev', '왜', [])],
  ['GET /webllm/models/a%2Fb/status', () => webllmModels.status(id)],
  ['GET /system/status', () => system.status()],
  ['POST /diagnostics {"x":1}', () => diagnostics.submit({ x: 1 })],
])('%s', async (request, call) => {
  // The default answer is an empty object, so the result says little and is ignored; a rejection
  // would still fail the row.
  await call()
  // Comparing the whole array also pins the number: a retry or a lookup beforehand would fail the
  // row even if the expected request was sent too.
  expect(server.requests).toEqual([request])
  // The header is checked apart from the text, as rows without client_token must send it as well.
  // GET /tasks/stats, for instance, shows the token nowhere else.
  expect(server.tokens).toEqual(['T'])
})

test('whether the assistant is there can be asked before anybody has signed in', async () => {
  // One mock serves the whole file and standInServer does not reset it, so calls counted in
  // earlier tests have to go before the check below.
  initSession.mockClear()
  await ai.health()
  expect(server.requests).toEqual(['GET /ai/health'])
  // Headers.get gives null for a header that was not set, so this means no token was sent, not an
  // empty one.
  expect(server.tokens).toEqual([null])
  expect(initSession).not.toHaveBeenCalled()
})

const list = [{ id: 1 }]
const record = { id: 1 }
// A row holds its title, the call, the server's JSON and the expected result. Lists and records
// arrive under a name and are handed on without it: { calendars: [{ id: 1 }] } gives [{ id: 1 }].
// Missing calendars become [], so the caller can loop at once, and an event that comes without its
// envelope is returned as it is. A proposal of null stays null rather than turning into the
// envelope. The webhooks work the other way round: their answer gets wrapped, with the HTTP status
// beside the data.
test.each<[string, () => Promise<unknown>, unknown, unknown]>([
  ['calendars', () => calendar.listCalendars(), { calendars: list }, list],
  ['no calendars', () => calendar.listCalendars(), {}, []],
  ['events', () => calendar.listEvents({}), { events: list }, list],
  ['a saved event', () => calendar.updateEvent('e', {}), { event: record }, record],
  ['a saved event without its envelope', () => calendar.updateEvent('e', {}), record, record],
  ['busy times', () => calendar.freeBusy([], '', ''), { freebusy: record }, record],
  ['a timeline', () => calendar.timeline([], '', ''), { rows: record }, record],
  ['dates of a message', () => calendarCandidates.byMessage('m'), { candidates: list }, list],
  ['no date', () => calendarCandidates.detect('m', 'auto'), { ok: true }, null],
  ['a read-and-sign request', () => ackRequests.get('a'), { request: record }, record],
  ['a closed one', () => ackRequests.close('a'), { request: record }, record],
  ['analyses', () => projects.metricAnalyses('k'), { analyses: list }, list],
  ['an analysis', () => projects.analyzeMetric('k', { year: null }), { analysis: record }, record],
  ['notes', () => projects.notes.list('p'), { notes: list }, list],
  ['a note', () => projects.notes.create('p', ''), { note: record }, record],
  ['a proposal', () => proposals.get('p'), { proposal: record }, record],
  ['a channel without proposal', () => proposals.forChannel('dev'), { proposal: null }, null],
  ['activities', () => proposals.activities.list('p'), { activities: list }, list],
  ['an activity', () => proposals.activities.create('p', {}), { activity: record }, record],
  ['what integrations answer', () => outgoingWebhooks.list(), record, { status: 200, data: record }],
])('the answer is read: %s', async (_what, call, answer, expected) => {
  // Set inside the test because the beforeEach hook has just put the default back. It is a
  // function rather than a finished Response, since the body of a Response can be read only once.
  server.answer = () => Response.json(answer)
  expect(await call()).toEqual(expected)
})

/**
 * fetch rejects with a TypeError when the network fails, which this imitates. The rejection is
 * created at the moment of the request; created up front, it could be reported as unhandled before
 * a test catches it.
 */
const offline = () => Promise.reject(new TypeError('offline'))
/**
 * For fetch a refusal is still an answer: the promise resolves with status 403, and the calling
 * code has to notice it. This takes another path than `offline`.
 */
const forbidden = () => Response.json({ error: '권한이 없습니다.' }, { status: 403 })
// These calls resolve instead of rejecting. The webhooks hand on the 403 they got; the feeds, with
// no answer and so no status, report 500, and data is null in both. The two assistant calls give
// ok: false, unavailable: true and a fixed text, so the message in the 403 body does not come
// through.
test.each<[string, () => Promise<unknown>, () => Response | Promise<Response>, unknown]>([
  ['outgoingWebhooks', () => outgoingWebhooks.list(), forbidden, { status: 403, data: null }],
  ['feedIntegrations', () => feedIntegrations.run('f'), offline, { status: 500, data: null }],
  ['ai.channelAsk', () => ai.channelAsk('dev', '', []), forbidden, { ok: false, unavailable: true, error: 'server agent unavailable' }],
  ['weeklyReport', () => weeklyReport.summarize(report), offline, { ok: false, unavailable: true, error: 'server AI unavailable' }],
])('%s answers also when the server refuses or is out of reach', async (_what, call, answer, expected) => {
  server.answer = answer
  expect(await call()).toEqual(expected)
})

/**
 * The contents do not matter: the test below looks at the time waited, not at what is sent.
 */
const outgoingMail = { account_id: 'a', to: [], subject: '', text: '', html: '', in_reply_to: null, draft_id: null, client_send_id: 's' }

// The first column counts seconds and also goes into the title. 190 for the thread reply matches
// timeoutMs 190_000 in threads, and 170 for the weekly report matches 170_000 in work, so a limit
// changed there has to change here too.
test.each<[number, string, () => Promise<unknown>]>([
  [190, 'a reply of the assistant in a thread', async () => threads.aiReply?.('m', {})],
  [170, 'a chat', () => ai.chat({ messages: [] })],
  [170, 'a question about a channel', () => ai.channelAsk('dev', '', [])],
  [170, 'a weekly report', () => weeklyReport.summarize(report)],
  [180, 'a mail on its way', () => mail.message.send(outgoingMail)],
])('waits %i seconds for %s', async (seconds, _what, call) => {
  // Must come before call(), because a timer started on the real clock would not move with
  // advanceTimersByTimeAsync.
  vi.useFakeTimers()
  // Set by the abort event, not by the outcome of the call: weeklyReport.summarize resolves with
  // its fallback even when the request is given up, so its result could not tell.
  let abandoned = false
  // Replaces the recording fetch with one that stays open until its signal aborts, as with a
  // server that does not answer. It need not be undone here, since the beforeEach hook stubs fetch
  // anew for the next test.
  vi.stubGlobal('fetch', (_address: string, { signal }: RequestInit) => {
    return new Promise((_resolve, reject) => {
      // If a request came without a signal, the flag would stay false and the last expectation
      // would fail, rather than the test hanging.
      signal?.addEventListener('abort', () => {
        abandoned = true
        reject(new Error('abandoned'))
      })
    })
  })
  // The catch is attached right away, because a call without a fallback rejects while the clock is
  // being advanced, before `pending` is awaited, and that would count as unhandled. Awaiting the
  // call here would block, as it cannot settle until the clock moves.
  const pending = call().catch(() => undefined)
  // Stops one millisecond short of the limit, at 189,999 ms for 190 seconds. The Async variant
  // also lets pending promises run, so that steps awaited before fetch get done.
  await vi.advanceTimersByTimeAsync(seconds * 1000 - 1)
  expect(abandoned).toBe(false)
  // The step onto the limit itself. With the check before, it pins the limit from both sides: a
  // shorter one fails there, a longer one here.
  await vi.advanceTimersByTimeAsync(1)
  expect(abandoned).toBe(true)
  // Lets the call settle before the real clock returns, so that nothing of it runs on into the
  // next test.
  await pending
  vi.useRealTimers()
})

test('the signatures come as a file that spreadsheets read as Korean', async () => {
  const csv = '\uFEFF이름,서명\n김민수,네\n'
  server.answer = () => new Response(csv)
  expect(await ackRequests.exportCsv('a')).toBe(csv)
  // The answer can change between two calls of one test, since the stub looks up server.answer at
  // each request.
  server.answer = forbidden
  // toThrow with a string asks for a part of the message. Unlike the calls with a fallback above,
  // the export rejects, so an error answer cannot be taken for a file.
  await expect(ackRequests.exportCsv('a')).rejects.toThrow('CSV export 403')
})

test('whoever hears of a new subject of the assistant can read it at once', async () => {
  // Depends on order: the context lives on between tests, so it is null here as long as no earlier
  // test of this file sets one.
  expect(await ai.context.get()).toBeNull()
  const heard: unknown[] = []
  // The read inside the listener is the point: set has to store the value before it tells the
  // listeners, or null would be pushed here.
  const unsubscribe = ai.onContextChanged(async () => heard.push(await ai.context.get()))
  await ai.context.set({ kind: 'channel', slug: 'dev' })
  // Comes before set(null) so that this second change must stay out of `heard`; the null also puts
  // the context back to where it began.
  unsubscribe()
  await ai.context.set(null)
  expect(heard).toEqual([{ kind: 'channel', slug: 'dev' }])
})
