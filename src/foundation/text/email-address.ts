/** Something, an at sign, and a domain with a dot in it. Whether the address exists only its server knows. */
export const isValidEmail = (text: string): boolean => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text.trim())

export const normalizeEmail = (text: string): string => text.trim().toLowerCase()
