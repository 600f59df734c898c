/** The models that a desktop host can load, by id, with the size in bytes that their files would have. */
export const deviceModels = new Map([
  ['gemma-2-2b-it-q4f16_1-MLC', 1_490_000_000],
  ['Qwen2.5-0.5B-Instruct-q4f16_1-MLC', 289_406_976],
])
