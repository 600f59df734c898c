import type { Context } from '../../context'

/** The roadmap keeps its records on the desktop host. No menu leads to it. */
export function routes({ introduce }: Context): void {
  introduce('Roadmap', (address) => `${address}/desktop/#app-window?kind=plugin&arg=vision`)
}
