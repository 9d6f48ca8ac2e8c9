export const glyphs: Readonly<Record<string, string>>
