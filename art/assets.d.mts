/** The drawn files by the name that the app loads; render.mjs knows what is in them. */
export const assets: Readonly<Record<string, object>>
