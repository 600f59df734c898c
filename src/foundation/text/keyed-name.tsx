/**
 * "디자인 (design-a)" for a line that cuts off what is too long, with the key that `tell-apart` gives for the name: on a phone it
 * has a line of its own there.
 */
export const keyedName = (name: string, key: string) => (
  <>
    {name}
    {key && <span className="narrow:block narrow:text-small"> ({key})</span>}
  </>
)
