/** Names a figure in a table that is too narrow to have a head. */
export function NarrowLabel({ children }: { children: string }) {
  return <span className="mr-1 @min-[480px]:hidden font-normal text-muted text-small">{children}</span>
}
