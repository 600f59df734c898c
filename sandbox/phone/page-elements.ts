/** An element of the phone's page by its id. */
export function element<Kind extends HTMLElement>(id: string, kind: new () => Kind): Kind {
  const found = document.getElementById(id)
  if (!(found instanceof kind)) throw new Error(`The phone's page lacks "${id}".`)
  return found
}

export function onPress(id: string, act: () => void): void {
  element(id, HTMLButtonElement).addEventListener('click', act)
}
