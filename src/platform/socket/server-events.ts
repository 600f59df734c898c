/** Turns a pushed server frame into the local events of this window. */
export function dispatchServerEvent(_frame: unknown): void {}
