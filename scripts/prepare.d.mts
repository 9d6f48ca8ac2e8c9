export function buildForElsewhere(): Promise<string>
