/** The main page as the user has left it, to be shown at the next start until the app is there. */
export interface LaunchPicture {
  /** The address of the app's code: another version has other styles. */
  readonly code: string
  /** The settings of the tab, which may choose another look. */
  readonly settings: string
  readonly html: string
}
