/*
 * Serves the settings on who leads the company and which grades it has, and changes them for those
 * who may manage the organisation. Grades exist in two forms: a plain list of labels, and optional
 * definitions with a code, rank and aliases. Saving definitions rewrites the list and the grade in
 * each personnel file, so the three agree afterwards as far as the definitions reach. What no
 * definition covers is counted and reported as unmapped.
 */
import type { AuditNote } from '../../../company/audit'
import { definitionOf, type GradeDefinition, remapGrade } from '../../../company/grades'
import { currentUnits, organisationOf } from '../../../company/organisation'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, requiredText, textsOf } from '../../../request-fields'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import { currentMemberCalled, nameRecord } from './fields'
import type { IamRouter } from './router'

const noGrades = '직급이 하나 이상 필요합니다.'

function readDefinition(given: unknown): GradeDefinition {
  const fields = fieldsOf(given)
  const code = requiredText(fields, 'code')
  const rank = Number(fields.rank)
  // A code starts with a lowercase letter and has at most 30 characters. The rank may arrive as
  // text, since Number turns '2' into 2, but a missing one becomes NaN and is refused.
  if (!/^[a-z][a-z0-9_-]{0,29}$/.test(code) || !Number.isInteger(rank) || rank < 0)
    throw new Refusal(400, `직급 정의가 올바르지 않습니다: ${code}`)
  return { code, label: requiredText(fields, 'label'), rank, aliases: textsOf(fields.aliases), is_executive: fields.is_executive === true }
}

function readDefinitions(given: unknown): GradeDefinition[] {
  const definitions = Array.isArray(given) ? given.map(readDefinition) : []
  if (definitions.length === 0) throw new Refusal(400, noGrades)
  // A definition is a double when the first one with its code sits at a lower index. For two
  // entries coded staff, the second has index 1 and finds index 0, so it is named in the refusal.
  const double = definitions.find(({ code }, index) => definitions.findIndex((other) => other.code === code) < index)
  if (double) throw new Refusal(409, `직급 코드가 중복됩니다: ${double.code}`)
  return definitions
}

/** The grade of everybody who is here and has one, by whether a definition covers it. */
function gradesHeld(world: World) {
  const { personnel, gradeDefinitions } = organisationOf(world)
  // Returning an empty array makes flatMap drop the person, so people without a grade and those
  // who have left count neither as mapped nor as unmapped.
  const grades = [...personnel].flatMap(([tag, { grade }]) => (grade && !world.people.get(tag)?.departed ? grade : []))
  const unmapped = grades.filter((grade) => !definitionOf(gradeDefinitions, grade))
  return { mappedCount: grades.length - unmapped.length, unmapped }
}

const noteAbout = (setting: string, note: string): AuditNote => ({ action: 'org.update', target_type: 'org', target_id: setting, note })

export function leadershipRoutes({ read, write }: IamRouter, { world }: Context): void {
  read('/leadership', 'console', () => {
    const { ceo, grades, gradeDefinitions } = organisationOf(world)
    const { unmapped } = gradesHeld(world)
    // One line for each distinct label with the number of people holding it, so two people with
    // the same unknown grade give one line with count 2.
    const unmappedGrades = [...new Set(unmapped)].map((label) => ({ label, count: unmapped.filter((grade) => grade === label).length }))
    return {
      ceo: ceo ? nameRecord(world, ceo) : null,
      grades,
      ...(gradeDefinitions ? { grade_defs: gradeDefinitions, unmapped_grades: unmappedGrades } : {}),
      leaders: currentUnits(world).map(({ id, name, kind, color, parentId, lead }) => ({
        ...{ team_id: id, name, kind, color },
        parent_team_id: (kind === 'team' && parentId) || '',
        lead_user_tag: lead ?? '',
        lead_display_name: lead ? nameOf(world, lead) : '',
      })),
    }
  })

  write('PUT', '/leadership/ceo', 'org.settings.manage', ({ body }) => {
    // An empty or missing user_tag clears the post. A tag that is given must belong to somebody
    // who has not left.
    const ceo = body.user_tag ? currentMemberCalled(world, body.user_tag).tag : null
    organisationOf(world).ceo = ceo
    return { audit: noteAbout('ceo', ceo ? `대표: ${nameOf(world, ceo)}` : '대표 해제') }
  })

  write('PUT', '/leadership/grades', 'org.settings.manage', ({ body }) => {
    const grades = [...new Set(textsOf(body.grades))]
    if (grades.length === 0) throw new Refusal(400, noGrades)
    // Replaces the list of labels alone; definitions and the grades people hold stay as they were.
    organisationOf(world).grades = grades
    return { audit: noteAbout('grades', `직급 목록: ${grades.join(', ')}`) }
  })

  write('PUT', '/leadership/grade-defs', 'org.settings.manage', ({ body }) => {
    const organisation = organisationOf(world)
    const definitions = readDefinitions(body.defs)
    // Must run before the new definitions are stored: a held grade is only a label, and the old
    // definitions are what tie it to a code that can be found again under a new label.
    for (const file of organisation.personnel.values()) file.grade = remapGrade(file.grade, organisation.gradeDefinitions, definitions)
    organisation.gradeDefinitions = definitions
    // Sorted from the lowest rank up. toSorted works on a copy, so the stored definitions keep the
    // order they were sent in.
    organisation.grades = definitions.toSorted((one, other) => one.rank - other.rank).map(({ label }) => label)
    // Counted after the change, so the answer tells how many people the new definitions cover.
    const { mappedCount, unmapped } = gradesHeld(world)
    return {
      audit: noteAbout('grades', `직급 체계: ${organisation.grades.join(', ')}`),
      answer: { remap: { mapped: mappedCount, unmapped: unmapped.length } },
    }
  })
}
