const riskyName = /\.(exe|scr|bat|cmd|com|msi|dll|jar|js|jse|vbs|vbe|ps1|wsf|hta|lnk|reg|sh|app|dmg|pkg|iso|img|docm|xlsm|pptm|dotm)$/i

/** Whether the system would run such a file when it is opened. Windows passes over blanks and dots at the end of a name. */
export const isRiskyAttachmentName = (name: string): boolean => riskyName.test(name.replace(/[\s.]+$/, ''))
