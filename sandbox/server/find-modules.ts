import { readdir } from 'node:fs/promises'

/** The modules of a folder, by name: each `<name>.ts` that is no test, and `<name>/index.ts` where one needs several files. */
export async function modulesIn(folder: URL): Promise<URL[]> {
  const entries = await readdir(folder, { withFileTypes: true })
  return entries.flatMap((entry) => {
    if (entry.isDirectory()) return [new URL(`${entry.name}/index.ts`, folder)]
    return entry.name.endsWith('.ts') && !entry.name.endsWith('.test.ts') ? [new URL(entry.name, folder)] : []
  })
}

/** Loads the modules of `<folder>/<subsystem>/`. */
export async function loadBySubsystem<Module>(folder: URL): Promise<Module[]> {
  const modules = await Promise.all((await readdir(folder)).map((subsystem) => modulesIn(new URL(`${subsystem}/`, folder))))
  return Promise.all(modules.flat().map((module): Promise<Module> => import(module.href)))
}
