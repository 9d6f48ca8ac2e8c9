/** The drawn files by the name that the app loads. Only render.mjs looks into them. */
export const assets: Readonly<Record<string, object>>
