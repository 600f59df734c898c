/*
 * Drives the identity and access routes over a running sandbox, each test acting as one or more
 * people and checking what they may do. One sandbox serves all tests and is reset before each, so
 * no test builds on another's changes. Requests go through the function that as returns, which
 * signs a person in and then takes lines such as 'GET /whoami'.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { controlSandbox } from '../../../control'
import { type Sandbox, startSandbox } from '../../../start'
import { dropGradeDefinitions, setIamModule } from './switches'

let sandbox: Sandbox
/**
 * A function, because sandbox has no value until beforeAll has run.
 */
const control = () => controlSandbox(sandbox.address)

beforeAll(async () => {
  // Port 0 lets the system pick a free port, so the address has to be read from the started
  // sandbox.
  sandbox = await startSandbox({ port: 0 })
})
beforeEach(() => control().reset())
afterAll(() => sandbox.stop())

async function as(tag: string) {
  const { ask } = await control().actAs(tag)
  return (request: string, body?: unknown) => {
    // Splits at spaces and keeps the first two parts, so a path must not contain a raw space. 'GET
    // /whoami' becomes the method GET and the path /iam/whoami.
    const [method = '', path] = request.split(' ')
    return ask(method, `/iam${path}`, body)
  }
}

test('a role reaches somebody through a team and a dynamic group, and goes with the team', async () => {
  const admin = await as('yerin.shin')
  const tag = 'new hire/1@brevant.example'
  // The tag holds a space, a slash and an @ on purpose: it has to be encoded to stay one path
  // segment, and the routes have to decode it again.
  const member = `/members/${encodeURIComponent(tag)}`
  await admin('POST /members/invite', { user_tag: tag })
  const newcomer = await as(tag)
  await admin('POST /roles', { slug: 'builder', name: '팀 담당', permissions: ['teams.*'] })
  const dynamic_rule = { all_of: [{ field: 'team', op: 'in', value: 'Sales' }] }
  await admin('POST /groups', { slug: 'sellers', name: '영업 전원', type: 'dynamic', dynamic_rule })
  await admin('POST /assignments', { principal_type: 'group', principal_id: 'sellers', role_slug: 'builder' })
  // Refused at first, as the newcomer is in no team that the rule matches. The same kind of
  // request passes once they join unit-sales and fails again after they leave, with no change to
  // the role or the group.
  expect((await newcomer('POST /teams', { slug: 'a', name: 'A' })).status).toBe(403)

  await admin('POST /teams/unit-sales/members', { user_tag: tag })
  expect((await newcomer('POST /teams', { slug: 'a', name: 'A' })).status).toBe(200)
  expect((await admin(`GET ${member}`)).body.effective.sources['teams.*']).toEqual(['팀 담당 (그룹 영업 전원)'])
  expect((await admin('GET /audit?limit=1')).body.logs).toMatchObject([{ actor: tag, action: 'team.create', target_id: 'a' }])

  await admin(`DELETE /teams/unit-sales${member}`)
  expect((await newcomer('POST /teams', { slug: 'b', name: 'B' })).status).toBe(403)
})

test('a denial cuts its keys out of a wildcard, and a grant for one team holds for no other', async () => {
  const admin = await as('yerin.shin')
  await admin('POST /roles', { slug: 'talker', name: '메시징', permissions: ['messaging.*'] })
  await admin('POST /members/donghyun.seo/roles', { role_slug: 'talker' })
  const { permissions, denies } = (await admin('GET /members/donghyun.seo')).body.effective
  // The role grants messaging.*, yet the wildcard itself is gone from the result: only
  // messaging.send is left, and the denied messaging.broadcast is listed apart.
  expect([permissions.filter((key: string) => key.startsWith('messaging')), denies]).toEqual([['messaging.send'], ['messaging.broadcast']])

  const lead = await as('seoyeon.kim')
  expect((await lead('POST /teams/unit-design/members', { user_tag: 'jiwoo.han' })).status).toBe(200)
  expect((await lead('POST /teams/unit-sales/members', { user_tag: 'jiwoo.han' })).status).toBe(403)
})

test('whoever may only invite cannot hand out a role that way', async () => {
  const desk = await as('taekyung.yoon')
  // The invitation itself goes through; only the role is withheld, with a warning in place of a
  // refusal.
  expect((await desk('POST /members/invite', { user_tag: 'friend', role_slug: 'super-admin' })).body.role_warning).toBeTruthy()
  expect((await (await as('friend'))('GET /whoami')).body.is_super).toBe(false)
  expect((await desk('PATCH /members/friend', { status: 'suspended' })).status).toBe(403)
})

test('what is taken, built in or doubled is refused, and so is every way to lose the last super user', async () => {
  const admin = await as('yerin.shin')
  // The group gets the role before the direct grants are removed, since the last super user may
  // not be lost on the way. Taking the other three out then leaves yerin.shin holding it through
  // the group alone, so each later request that would break that link must fail.
  await admin('POST /assignments', { principal_type: 'group', principal_id: 'safety-committee', role_slug: 'super-admin' })
  for (const tag of ['hyunwoo.kang', 'yerin.shin']) await admin(`DELETE /assignments/grant-${tag}-super-admin`)
  for (const tag of ['harin.park', 'minjun.choi', 'garam.moon']) await admin(`DELETE /groups/group-safety-committee/members/${tag}`)
  const grade = { code: 'staff', label: '사원', rank: 1 }
  const refused: [string, unknown?][] = [
    ['POST /members/invite', { user_tag: 'Jiwoo.Han' }],
    ['POST /teams', { slug: 'design', name: '디자인 2' }],
    ['PUT /leadership/grade-defs', { defs: [grade, grade] }],
    ['PATCH /roles/role-member', { permissions: [] }],
    ['DELETE /groups/group-everyone'],
    ['DELETE /groups/group-safety-committee'],
    ['DELETE /groups/group-safety-committee/members/yerin.shin'],
    ['PATCH /members/yerin.shin', { status: 'suspended' }],
    ['POST /members/yerin.shin/offboard', {}],
  ]
  // The request is compared along with its status, so a failure shows which one it was.
  for (const [request, body] of refused) expect([request, (await admin(request, body)).status]).toEqual([request, 409])
  expect((await admin('GET /whoami')).body.is_super).toBe(true)
})

test('offboarding ends devices and positions; reinstating brings neither back', async () => {
  // Harin.park signs in before the offboarding, which provides the one device it is expected to
  // disable and the session that must still get 401 after reinstating.
  const [admin, lead] = [await as('yerin.shin'), await as('harin.park')]
  expect((await admin('POST /members/harin.park/offboard', {})).body).toMatchObject({ vacated_leads: ['현장운영'], disabled_devices: 1 })
  await admin('POST /members/harin.park/reinstate', {})
  expect((await lead('GET /whoami')).status).toBe(401)
  expect((await admin('GET /members/harin.park')).body.member).toMatchObject({ status: 'active', position: 'member', departed_at: null })
})

test('a merge moves members, their primary team and the units below', async () => {
  const admin = await as('yerin.shin')
  await admin('POST /teams/unit-planning/members', { user_tag: 'yujin.jung' })
  expect((await admin('POST /teams/unit-sales/merge', { target_team_id: 'unit-office' })).body.moved_members).toBe(2)
  expect((await admin('GET /members?q=yujin')).body.members).toMatchObject([{ primary_team: { name: '총무' } }])
  // Merging a unit that has others below it hands those to the target: 현장운영 now hangs under
  // unit-studio. The length check shows that both merged units have left the list.
  await admin('POST /teams/unit-business/merge', { target_team_id: 'unit-studio' })
  const { leaders } = (await admin('GET /leadership')).body
  expect(leaders).toContainEqual(expect.objectContaining({ name: '현장운영', parent_team_id: 'unit-studio' }))
  expect(leaders).toHaveLength(6)
})

test('grades follow their code through a new label, and an alias maps what was unmapped', async () => {
  const admin = await as('yerin.shin')
  const { grade_defs: defs, unmapped_grades } = (await admin('GET /leadership')).body
  expect(unmapped_grades).toEqual([{ label: '매니저', count: 1 }])
  // Changes the label but not the code, then sends the whole list back. One person follows the
  // code to the new label and the other arrives through the alias.
  Object.assign(defs[1], { label: '프로', aliases: ['매니저'], is_executive: true })
  expect((await admin('PUT /leadership/grade-defs', { defs })).body.remap.unmapped).toBe(0)
  for (const tag of ['yujin.jung', 'jiwoo.han']) expect((await admin(`GET /members/${tag}`)).body.member.grade).toBe('프로')
  expect((await (await as('jiwoo.han'))('GET /whoami')).body.can_view_exec).toBe(true)

  await control().turn(dropGradeDefinitions)
  expect((await admin('GET /leadership')).body).not.toHaveProperty('grade_defs')
})

test('colleagues read the teams and nothing else, and without the module nobody reads anything', async () => {
  const colleague = await as('jiwoo.han')
  const statuses = async () => [(await colleague('GET /teams/unit-design')).status, (await colleague('GET /members')).status]
  expect(await statuses()).toEqual([200, 403])
  // With the module off the answer is 404 for both paths, even the one that was 403 before.
  await control().turn(setIamModule, { enabled: false })
  expect(await statuses()).toEqual([404, 404])
})
