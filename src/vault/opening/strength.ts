/** From 0, very weak, to 4, very strong. */
export type StrengthScore = 0 | 1 | 2 | 3 | 4

export const strengthLabels: Record<StrengthScore, string> = { 0: '아주 약함', 1: '약함', 2: '보통', 3: '강함', 4: '매우 강함' }

/** What a master password must reach. */
export const masterStrength = 2
const shortestMasterPassword = 8

const scores: readonly StrengthScore[] = [0, 1, 2, 3, 4]

export function strengthScore(password: string): StrengthScore {
  const points = [
    password.length >= 8,
    password.length >= 12,
    /[a-z]/.test(password) && /[A-Z]/.test(password),
    /\d/.test(password) && /[^A-Za-z0-9]/.test(password),
  ]
  return scores[points.filter(Boolean).length] ?? 0
}

/** Whether a new master password was typed twice and is good enough. */
export const isGoodMasterPassword = (password: string, repeated: string): boolean =>
  password.length >= shortestMasterPassword && password === repeated && strengthScore(password) >= masterStrength
