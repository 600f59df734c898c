export interface GradeDefinition {
  /** Stays when the label changes. */
  code: string
  label: string
  /** Lower is more junior. */
  rank: number
  /** Further labels that count as this grade. */
  aliases: string[]
  is_executive: boolean
}

export function definitionOf(definitions: GradeDefinition[] | null, grade: string): GradeDefinition | undefined {
  return definitions?.find(({ label }) => label === grade) ?? definitions?.find(({ aliases }) => aliases.includes(grade))
}

/** What a grade is called under new definitions. It follows its code, else its label or an alias; one that none covers stays as it is. */
export function remapGrade(grade: string, before: GradeDefinition[] | null, after: GradeDefinition[]): string {
  const code = definitionOf(before, grade)?.code
  return (after.find((definition) => definition.code === code) ?? definitionOf(after, grade))?.label ?? grade
}
