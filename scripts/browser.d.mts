import type { Browser, LaunchOptions } from 'playwright-core'

export function findBrowser(): Promise<string>
export function launchBrowser(
  options?: LaunchOptions & { pictures?: number; light?: boolean; hosts?: Record<string, string> },
): Promise<Browser>
