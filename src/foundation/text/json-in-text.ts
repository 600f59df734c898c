import { type Fields, jsonOf } from '~/platform/bridge/json-fields'

const objectOf = (value: unknown): Fields | undefined => (typeof value === 'object' && value !== null ? { ...value } : undefined)

/** The JSON object in a model's answer, which may have prose or a code fence around it. */
export function extractJsonObject(answer: string): Fields | undefined {
  const text = /```(?:json)?\s*([\s\S]*?)```/i.exec(answer)?.[1] ?? answer
  return jsonOf(objectOf)(/\{[\s\S]*\}/.exec(text)?.[0])
}
