export const root: string
export function ensurePackages(): void
export function ensureBrowser(): void
export function findBrowser(): string | undefined
