/** Where a browser finds what a phone does with programs of its own. All begin with http or https. */
export interface ServiceAddresses {
  /** Ends in "/". */
  readonly api: string
  /** Ends in "/". Pages of the local service below it play the phone's other apps. */
  readonly web: string
  /** Takes the WebSockets of messages. */
  readonly im: string
  /** Takes the WebSockets of calls. */
  readonly rtc: string
  /** Finds places around a position, or by a word. */
  readonly places: string
}
