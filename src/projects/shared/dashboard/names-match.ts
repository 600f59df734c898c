const withoutSpaces = (name: string | undefined) => name?.replace(/\s/g, '') ?? ''

/** The ERP writes names as it pleases: with a space after the surname, or followed by a job title. */
export function projectNamesMatch(one: string | undefined, other: string | undefined): boolean {
  const [a, b] = [withoutSpaces(one), withoutSpaces(other)]
  return a !== '' && b !== '' && (a.includes(b) || b.includes(a))
}
