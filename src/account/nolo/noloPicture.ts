/** A picture of the log-in or the registration that only the `nolo` edition has. */
export const noloPicture = (name: string): string => `packages/brand_nolo/assets/images/login/${name}`
