/** The main page as the user has left it, which the next start shows until the app is there. */
export interface LaunchPicture {
  /** The address of the app's code. The picture fits only this version, since another has other styles. */
  readonly code: string
  /** The settings of the tab, which may choose another look. */
  readonly settings: string
  readonly html: string
}
