/**
 * Gives TypeScript importers the types of the plain JavaScript in prepare.mjs.
 */
export const root: string
export function ensurePackages(): void
export function ensureBrowser(): void
export function ensureOldestBrowser(): string | undefined
export function findBrowser(): string | undefined
