/**
 * Gives TypeScript callers the types of the installer's exports.
 */
export const root: string;
export function installPackages(): void;
export function findChromium(): string | undefined;
export function installBrowser(): void;
