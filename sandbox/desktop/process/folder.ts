export interface StoredFile {
  mime: string
  bytes: Buffer
}

export type Folder = ReturnType<typeof createFolder>

/** The name itself, or with the first number that is not taken: "견적서 (2).pdf". */
export function freeName(wanted: string, isTaken: (name: string) => boolean): string {
  const [, base = wanted, ending = ''] = wanted.match(/^(.+?)(\.[^.]+)?$/) ?? []
  let name = wanted
  for (let count = 2; isTaken(name); count++) name = `${base} (${count})${ending}`
  return name
}

/** What the user saved, in the one folder of this machine. It is shown at "/desktop/folder/". */
export function createFolder() {
  const files = new Map<string, StoredFile>()
  return {
    names: () => [...files.keys()],
    get: (name: string) => files.get(name),
    remove: (name: string) => files.delete(name),
    /** Answers the name that the file got: one that is taken gets a number. */
    save(wanted: string, file: StoredFile): string {
      const name = freeName(wanted, (name) => files.has(name))
      files.set(name, file)
      return name
    },
  }
}
